using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Loads the tank's next shot: it does more damage, and whom it hits can't drive for a while. A miss wastes it.</summary>
public sealed class FrozenAmmoPowerUpController : PowerUpControllerBase
{
    private const short Nobody = -1;

    private FrozenPowerUpDamageController? _damageController;
    private float _frozenTimer;
    private float _duration;

    /// <summary>The ice is to be seen from now on.</summary>
    public event Action<TankController>? Frozen;

    /// <summary>The frozen tank; none until the shot has hit.</summary>
    public TankController? Target { get; private set; }

    public float FrozenTimer => Math.Clamp(_frozenTimer, 0, _duration);

    /// <summary>Its time is over, or the tank was thawed.</summary>
    public bool Finished => FrozenTimer >= _duration || _damageController?.Contains(this) == false;

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            WriteSetUp(writer);
        writer.Write(Target?.UserId ?? Nobody);
        writer.Write(_duration);
        writer.Write(_frozenTimer);
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            ReadSetUp(reader);
        var (target, duration) = (reader.ReadInt16(), reader.ReadFloat());
        (_duration, _frozenTimer) = (duration, reader.ReadFloat());
        if (Target == null && target != Nobody && App.NetworkManager.TankControllerFromId(target) is { } tank)
            AttachTarget(tank);
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        var card = (SupportCardData)Card!;
        _duration = card.Duration;
        caster.EventHitInflicted += HitInflicted;
        caster.EventMissedHit += MissedHit;
        caster.Effects.PowerUpAttributeModifiers.Put(
            Id, TankData.AttributesChange.One with { BaseDamage = new(1 + card.DamageIncrease, 0) });
    }

    protected override void OnPhysicsStep()
    {
        if (!RunSimulation)
        {
            _frozenTimer += Target == null ? 0 : Clock.PhysicsDelta;
            LookForCaster();
            return;
        }
        if (Target == null)
        {
            // The shot waits for as long as the tank lives.
            if (Caster is not { Destroyed: false, IsAlive: true })
                Finish();
            return;
        }
        _frozenTimer += Clock.PhysicsDelta;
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

    /// <summary>The shot that hit was reckoned with the bonus, which ends with it.</summary>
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
            // Clients aren't told the number, and a tank that was frozen twice drives again after the second time.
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
            Caster?.Effects.PowerUpAttributeModifiers.Remove(Id);
    }
}
