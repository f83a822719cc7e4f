using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>A component that belongs to a skill.</summary>
public interface ISkillController
{
    void SetUp(TankController tank, SkillData data);
}
