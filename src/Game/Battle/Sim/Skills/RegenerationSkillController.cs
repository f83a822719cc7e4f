/*
 * Adds a share of the maximum energy each time the skill has been active for a whole interval. The
 * trigger is either enough time without damage or a full load of shells. Only the deciding side
 * changes energy, while presenting processes raise Updated in each frame from the same condition.
 */
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Restores energy at intervals while the tank takes no damage or doesn't fire.</summary>
public sealed class RegenerationSkillController : SkillControllerBase, ILastingSkill
{
    private float _timer;

    public event Action<bool>? Updated;

    public bool Triggered => Data.Regeneration.Trigger.type switch
    {
        SkillData.RegenerationTriggerType.TimeWithoutDamage => Data.Regeneration.Trigger.time <= Tank.TimeWithoutDamage,
        SkillData.RegenerationTriggerType.IdleReload => Tank.Shells == Tank.MaxShells,
        _ => false,
    };

    public bool IsActive => Triggered && Tank.IsAlive && Tank.EnergyRatio < 1;

    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventRespawn += ResetTimer;
        ResetTimer();
    }

    protected override void OnPhysicsStep()
    {
        if (!Tank.Role.Decides)
            return;
        // Any interruption discards the time gathered so far, so the next interval starts from
        // zero.
        if (!IsActive)
        {
            ResetTimer();
            return;
        }
        _timer += Clock.PhysicsDelta;
        if (_timer < Data.Regeneration.Interval)
            return;
        ResetTimer();
        // Rounded up, so that a small ratio still restores at least one point: 0.01 of 1005 gives
        // 11.
        Tank.Energy += (int)MathF.Ceiling(Data.Regeneration.Ratio * Tank.MaxEnergy);
    }

    protected override void OnFrame()
    {
        if (Tank.Role.Presents)
            Updated?.Invoke(IsActive);
    }

    private void ResetTimer() => _timer = 0;
}
