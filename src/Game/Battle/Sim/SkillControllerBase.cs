using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// A piece of behaviour that rides on a tank for the tank's whole life.
public abstract partial class SkillControllerBase : Component, ISkillController
{
    public TankController Tank { get; private set; } = null!;

    public SkillData Data { get; private set; } = null!;

    public SkillClassify Classify { get; init; }

    public virtual void SetUp(TankController tank, SkillData data)
    {
        Tank = tank;
        Data = data;
        OnReady();
    }

    public virtual void Dispose() { }

    /// The tank and the record are known from here on.
    protected virtual void OnReady() { }
}
