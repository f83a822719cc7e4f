using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Takes part in a skill on a tank.</summary>
public interface ISkillController
{
    void SetUp(TankController tank, SkillData data);
}
