/*
 * Intercepts hits before they cost energy: a fatal one is cut down and uses up a life saving, and
 * those that follow do no damage until the immunity time has run out. Set-up and each respawn
 * restore the full count.
 */
namespace Duskroll.Battle.Sim.Skills;

/// <summary>Lets the tank survive fatal hits, a limited number of times per life, each followed by a short invulnerability.</summary>
public sealed class LifeSavingSkillController : SkillControllerBase
{
    private int _lifeSavings;
    private float _immunityTime;

    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventPostHitInterceptor += InterceptHitLifeSaving;
        Tank.EventRespawn += Reset;
        ListenActivation();
        Reset();
    }

    protected override void OnPhysicsStep()
    {
        if (Tank.Role.Decides)
            _immunityTime = MathF.Max(0, _immunityTime - Clock.PhysicsDelta);
    }

    private void InterceptHitLifeSaving(Hit hit)
    {
        if (_immunityTime > 0)
        {
            hit.Damage = 0;
            return;
        }
        // Damage equal to the remaining energy is already fatal.
        if (hit.Damage < Tank.Energy || _lifeSavings < 1 || Tank.IsDead)
            return;
        _lifeSavings--;
        _immunityTime = Data.LifeSaving.Time;
        // Leaves one point of energy: at 300, a hit of 450 becomes 299.
        hit.Damage = Tank.Energy - 1;
        NotifyActivation(true);
    }

    private void Reset()
    {
        _lifeSavings = Data.LifeSaving.Count;
        _immunityTime = 0;
    }
}
