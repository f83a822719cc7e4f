using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// Takes part in a skill on a tank.
public interface ISkillController
{
    void SetUp(TankController tank, SkillData data);
}
