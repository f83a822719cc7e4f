using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Blindness of a tank's crew. Stays on the tank and restarts with each blinding shell.</summary>
public sealed class BlindnessDebuffController : SkillControllerBase
{
    public static readonly UniqueId SkillId = UniqueId.Parse("86165253-0612-bb34-6a78-dbf9f2c1cfc1");

    private float _curTime;

    /// <summary>Raised when the tank is blinded, with the duration in seconds.</summary>
    public event Action<float>? Blinded;

    public event Action? Finished;

    /// <summary>Ammo whose icon the HUD shows.</summary>
    private static AmmoData? SmokeAmmo => GameData.Current.Ammo.FirstOrDefault(ammo => ammo.Name == "Smoke");

    private float ColdTime => Data.cdTime.ColdTime;

    public void ResetEffectTime()
    {
        if (!Tank.Role.Presents)
            return;
        if (SmokeAmmo is { } ammo)
            Tank.SetLocalPlayerBlind(ammo, ColdTime);
        Blinded?.Invoke(ColdTime);
        _curTime = ColdTime;
    }

    public override void Dispose()
    {
        base.Dispose();
        FinishEffect();
    }

    protected override void OnReady()
    {
        base.OnReady();
        ResetEffectTime();
    }

    protected override void OnPhysicsStep()
    {
        if (_curTime <= 0)
            return;
        _curTime -= Clock.PhysicsDelta;
        if (_curTime <= 0)
            FinishEffect();
    }

    private void FinishEffect()
    {
        _curTime = 0;
        Tank.UnSetLocalPlayerBlind();
        Finished?.Invoke();
    }
}
