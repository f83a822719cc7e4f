namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A plane that bombs a marked circle after a delay.</summary>
public sealed class AirstrikePowerUpController : AttackPowerUpController
{
    /// <summary>Duration of the visible explosion in seconds.</summary>
    private const float BlastTime = 5;

    /// <summary>Raised on impact, for visuals and sounds.</summary>
    public event Action? Blasted;

    public bool HasHit { get; private set; }

    protected override bool NeedsCaster => false;

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Duration = Delay + BlastTime;
    }

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (HasHit || Timer < Delay)
            return;
        HasHit = true;
        if (RunSimulation)
            HitAround(CastPosition);
        if (Caster is { Role.Presents: true })
            Blasted?.Invoke();
    }
}
