namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A plane that bombs a marked circle. Who has left it by then is spared.</summary>
public sealed class AirstrikePowerUpController : AttackPowerUpController
{
    /// <summary>Seconds for which the explosion is seen.</summary>
    private const float BlastTime = 5;

    /// <summary>The bombs hit the ground, to be seen and heard.</summary>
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
