/*
 * Counts hits by shots as stacks of the skill's modifiers and drops them all on a miss, a respawn
 * or a change of target, as the skill's data demands. Clients are told only when the number of
 * stacks has really changed.
 */
namespace Duskroll.Battle.Sim.Skills;

/// <summary>Accumulates a bonus with each consecutive hit. Only on the authority.</summary>
public sealed class HitBonusSkillController : ModifierSkillController
{
    private const short Nobody = -1;

    private short _targetId = Nobody;

    public override int Streak => Count;

    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventHitInflicted += InflictedHit;
        Tank.EventMissedHit += Missed;
        Tank.EventRespawn += Respawned;
        ListenActivation();
    }

    private void InflictedHit(TankController target, Hit hit)
    {
        // Damage from other sources neither extends nor ends the streak.
        if (hit.Source is not ShotDamageSource)
            return;
        // The first hit on another tank only ends the streak.
        if (Data.Hit.ResetOnTargetChange && _targetId != Nobody && _targetId != target.UserId)
            Reset();
        else
            Apply(target.UserId);
    }

    private void Apply(short targetId)
    {
        _targetId = targetId;
        // False at the limit, so further hits send no activation.
        if (AccumulateModifiers())
            NotifyActivation(true);
    }

    private void Reset()
    {
        _targetId = Nobody;
        if (UnapplyModifiers())
            NotifyActivation(false);
    }

    private void Missed()
    {
        if (Data.Hit.ResetOnMiss)
            Reset();
    }

    private void Respawned()
    {
        if (Data.Hit.ResetOnRespawn)
            Reset();
    }
}
