namespace Duskroll.Battle.Sim.Skills;

/// <summary>Grows with each hit of the tank's gun, until something ends the streak. Only the side that decides counts.</summary>
public sealed class HitBonusSkillController : ModifierSkillController
{
    private const short Nobody = -1;

    private short _targetId = Nobody;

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
        if (hit.Source is not ShotDamageSource)
            return;
        // The first hit on another tank ends the streak, and begins none.
        if (Data.Hit.ResetOnTargetChange && _targetId != Nobody && _targetId != target.UserId)
            Reset();
        else
            Apply(target.UserId);
    }

    private void Apply(short targetId)
    {
        _targetId = targetId;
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
