using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// The skills of all special ammo that a tank has equipped.
public sealed partial class AmmoSkillBaseController : SkillControllerBase
{
    private readonly Dictionary<UniqueId, SkillData> _allAmmoSkillData = [];

    public void AddSkill(AmmoData ammo)
    {
        if (ammo.AmmoSkill is { } skill)
            _allAmmoSkillData.TryAdd(ammo.UniqueId, skill);
    }
}
