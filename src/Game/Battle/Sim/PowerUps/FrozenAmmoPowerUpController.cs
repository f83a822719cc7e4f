using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Freezes the tank hit by the next shot, which also does more damage. A miss wastes the card. The card's time begins
/// with the hit.</summary>
public sealed class FrozenAmmoPowerUpController : PowerUpControllerBase
{
    private const short Nobody = -1;

    private FrozenPowerUpDamageController? _damageController;

    /// <summary>Raised when the frozen tank becomes known, for visual effects.</summary>
    public event Action<TankController>? Frozen;

    /// <summary>The frozen tank; null until the shot has hit.</summary>
    public TankController? Target { get; private set; }

    /// <summary>Seconds since the hit, up to the duration.</summary>
    public float FrozenTimer => Math.Clamp(Timer, 0, Duration);

    /// <summary>True when the time is over or the tank was cured.</summary>
    public bool Finished => FrozenTimer >= Duration || _damageController?.Contains(this) == false;

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            WriteSetUp(writer);
        writer.Write(Target?.UserId ?? Nobody);
        writer.Write(Duration);
        writer.Write(Timer);
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            ReadSetUp(reader);
        var (target, duration) = (reader.ReadInt16(), reader.ReadFloat());
        (Duration, Timer) = (duration, reader.ReadFloat());
        if (Target == null && target != Nobody && App.NetworkManager.TankControllerFromId(target) is { } tank)
            AttachTarget(tank);
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        var card = (SupportCardData)Card!;
        caster.EventHitInflicted += HitInflicted;
        caster.EventMissedHit += MissedHit;
        caster.Effects.NextShotModifiers.Put(Id, TankData.AttributesChange.One with { BaseDamage = new(1 + card.DamageIncrease, 0) });
    }

    protected override void OnPhysicsStep()
    {
        if (!RunSimulation)
        {
            Timer += Target == null ? 0 : Clock.PhysicsDelta;
            ResolveCaster();
            return;
        }
        if (Target == null)
        {
            // The shot has no time limit, but ends with the caster's death.
            if (Caster is not { Destroyed: false, IsAlive: true })
                Finish();
            return;
        }
        Timer += Clock.PhysicsDelta;
        MarkDirty();
        if (Finished || Target is not { Destroyed: false, IsAlive: true })
            Finish();
    }

    protected override void End()
    {
        _damageController?.Unregister(this);
        RemoveAttribute();
        if (Caster != null)
        {
            Caster.EventHitInflicted -= HitInflicted;
            Caster.EventMissedHit -= MissedHit;
        }
        if (Target.Exists())
            Target.Effects.UnregistFrozenAmmo(Id);
    }

    /// <summary>The hit included the damage bonus, which ends now.</summary>
    private void HitInflicted(TankController target, Hit hit)
    {
        if (hit.Source is not ShotDamageSource || Target != null)
            return;
        AttachTarget(target);
        RemoveAttribute();
    }

    private void MissedHit()
    {
        RemoveAttribute();
        if (Target == null)
            Finish();
    }

    private void AttachTarget(TankController target)
    {
        Target = target;
        if (RunSimulation)
        {
            _damageController = target.Get<FrozenPowerUpDamageController>() ?? target.Object.Add(new FrozenPowerUpDamageController());
            _damageController.Register(this);
        }
        else
        {
            // Clients don't receive the id. A unique one lets overlapping effects end separately.
            while (target.Effects.IsFrozenBy(Id))
                Id++;
        }
        target.Effects.RegistFrozenAmmo(Id);
        if (target.Role.Presents)
            Frozen?.Invoke(target);
    }

    private void RemoveAttribute()
    {
        if (RunSimulation)
            Caster?.Effects.NextShotModifiers.Remove(Id);
    }
}
