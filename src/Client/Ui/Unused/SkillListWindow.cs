/*
 * Supplies the rows with the skills sorted by name in the current culture's order, followed by an
 * entry with an empty id.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Ui.Unused;

/// <summary>List of all tank skills; the last entry selects none.</summary>
public sealed class SkillListWindow : ListWindow<SkillData, SkillListItem>
{
    private UniquelyIdentifiedList<SkillData>? _skills;

    public SkillListWindow() => Title = Texts.Skills;

    /// <summary>
    /// Built on the first request and then kept, so skills added to the network manager later do
    /// not appear in this window.
    /// </summary>
    protected override UniquelyIdentifiedList<SkillData> GetAll() => _skills ??=
    [
        .. App.NetworkManager.Skills.OrderBy(s => s.Name, StringComparer.CurrentCulture),
        new SkillData { UniqueId = UniqueId.Empty },
    ];
}
