using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// <summary>Timer of one kind of boost on one tank.</summary>
public sealed class TankRelatedPowerUp(PowerUpData data, TankController tank, IGameHud hud) : Component
{
    public event Action<PowerUpData>? OnActivated;

    public event Action<PowerUpData>? OnDeactivated;

    public PowerUpData PowerUpData { get; } = data;

    public bool IsActive { get; private set; }

    /// <summary>Seconds left; 0 while inactive.</summary>
    public float TimeLeft { get; private set; }

    private float FullTime => PowerUpData.ActiveTime * tank.Effects.PowerUpTimeModifier.Current;

    /// <summary>Starts or restarts the boost.</summary>
    public void Activate() => Activate(FullTime);

    /// <summary>Starts the boost with the seconds that are left of it.</summary>
    public void Activate(float seconds)
    {
        TimeLeft = seconds;
        var full = MathF.Max(FullTime, seconds);
        if (tank.IsLocalPlayer)
            hud.StartPowerUpPanel(PowerUpData, full, full - seconds);
        IsActive = true;
        OnActivated?.Invoke(PowerUpData);
    }

    public void Deactivate()
    {
        if (tank.IsLocalPlayer)
            hud.FinishPowerUpPanel(PowerUpData);
        IsActive = false;
        TimeLeft = 0;
        OnDeactivated?.Invoke(PowerUpData);
    }

    protected override void OnPhysicsStep()
    {
        if (!IsActive)
            return;
        TimeLeft -= Clock.PhysicsDelta;
        if (TimeLeft <= 0)
            Deactivate();
    }
}
