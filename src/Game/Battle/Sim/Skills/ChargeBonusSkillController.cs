using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Active once the tank has stood still long enough, until it drives.</summary>
public sealed class ChargeBonusSkillController : ModifierSkillController
{
    private ChargeStatus _status = ChargeStatus.Charging;

    public enum ChargeStatus
    {
        None = 0,
        Charging = 1,
        Charged = 2,
    }

    /// <summary>Raised in each frame for the local player's tank, with the charge from 0 to 1 and whether the gun can fire.</summary>
    public event Action<float, bool>? ChargeUpdated;

    public event Action? Charging;

    public event Action? Charged;

    /// <summary>Raised when a shot was fired with full charge.</summary>
    public event Action? Discharged;

    public float ChargeTime => Data.Charge.Time;

    /// <summary>Charged seconds, up to <see cref="ChargeTime"/>.</summary>
    public float Charge => Data.Charge.Type == SkillData.ChargeType.IdleTime ? Math.Clamp(Tank.IdleTime, 0, ChargeTime) : 0;

    public float ChargeProgress => Charge / ChargeTime;

    public bool IsActive => Charge >= ChargeTime;

    protected override void OnReady()
    {
        base.OnReady();
        Tank.Fired += _ =>
        {
            if (IsActive)
                Discharged?.Invoke();
        };
    }

    protected override void OnPhysicsStep() => UpdateModifiers(IsActive);

    protected override void OnFrame()
    {
        if (!Tank.IsLocalPlayer)
            return;
        ChargeUpdated?.Invoke(ChargeProgress, Tank.CanFire);
        UpdateStatus(Charge == 0 ? ChargeStatus.None : IsActive ? ChargeStatus.Charged : ChargeStatus.Charging);
    }

    private void UpdateStatus(ChargeStatus status)
    {
        if (status == _status)
            return;
        _status = status;
        if (status == ChargeStatus.Charging)
            Charging?.Invoke();
        else if (status == ChargeStatus.Charged)
            Charged?.Invoke();
    }
}
