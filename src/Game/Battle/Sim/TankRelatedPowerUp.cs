using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// <summary>Timer of one kind of boost on one tank.</summary>
public sealed class TankRelatedPowerUp(PowerUpData data, TankController tank, IGameHud hud) : Component
{
    private float _timer;

    public event Action<PowerUpData>? OnActivated;

    public event Action<PowerUpData>? OnDeactivated;

    public PowerUpData PowerUpData { get; } = data;

    public bool IsActive { get; private set; }

    /// <summary>Starts or restarts the boost.</summary>
    public void Activate()
    {
        _timer = PowerUpData.ActiveTime * tank.Effects.PowerUpTimeModifier.Current;
        if (tank.IsLocalPlayer)
            hud.StartPowerUpPanel(PowerUpData, _timer);
        IsActive = true;
        OnActivated?.Invoke(PowerUpData);
    }

    public void Deactivate()
    {
        if (tank.IsLocalPlayer)
            hud.FinishPowerUpPanel(PowerUpData);
        IsActive = false;
        _timer = 0;
        OnDeactivated?.Invoke(PowerUpData);
    }

    protected override void OnPhysicsStep()
    {
        if (!IsActive)
            return;
        _timer -= Clock.PhysicsDelta;
        if (_timer <= 0)
            Deactivate();
    }
}
