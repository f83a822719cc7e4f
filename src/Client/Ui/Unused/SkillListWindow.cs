using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Ui.Unused;

/// <summary>All skills that a tank can have, and at the end the choice of none.</summary>
public sealed class SkillListWindow : ListWindow<SkillData, SkillListItem>
{
    private UniquelyIdentifiedList<SkillData>? _skills;

    public SkillListWindow() => Title = Texts.Skills;

    protected override UniquelyIdentifiedList<SkillData> GetAll() => _skills ??=
    [
        .. App.NetworkManager.Skills.OrderBy(s => s.Name, StringComparer.CurrentCulture),
        new SkillData { UniqueId = UniqueId.Empty },
    ];
}
