using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Damages its target at intervals. Only one effect of a kind deals damage at a time; the others wait while their time
/// runs.</summary>
public abstract class TimedAmmoController : SpecialAmmoController
{
    private float _timer;
    private float _duration;
    private DamageOverTimeController? _damageController;

    /// <summary>Duration in seconds.</summary>
    public required float Duration { get => _duration; init => _duration = value; }

    /// <summary>Seconds between two damages.</summary>
    public required float DamageInterval { get; init; }

    /// <summary>Damage per interval, as a share of the target's maximum energy.</summary>
    public required float DamageRatio { get; init; }

    protected override float ShownTime => _duration;

    public override float WorthAgainst(TankController target) => (int)(_duration / DamageInterval) * DamageRatio;

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        base.WriteState(writer, initial);
        if (initial)
            writer.Write(_duration);
        writer.Write(_timer);
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        base.ReadState(reader, initial);
        if (initial)
            _duration = reader.ReadFloat();
        _timer = reader.ReadFloat();
        Show();
    }

    internal void ApplyDamage()
    {
        var target = Target!;
        target.InflictDamage((int)MathF.Ceiling(DamageRatio * target.MaxEnergy), Owner!, Source);
    }

    /// <summary>The component that tracks this kind of damage on the tank.</summary>
    protected abstract DamageOverTimeController FindDamageController(TankController target);

    protected override void AttachTarget(TankController target)
    {
        base.AttachTarget(target);
        if (!RunSimulation)
            return;
        _damageController = FindDamageController(target);
        _damageController.Register(this);
    }

    protected override void OnPhysicsStep()
    {
        if (!RunSimulation)
            return;
        _timer += Clock.PhysicsDelta;
        MarkDirty();
        if (_timer >= _duration || Target is not { Destroyed: false, IsAlive: true })
            Finish();
    }

    protected override void Finish()
    {
        _damageController?.Unregister(this);
        base.Finish();
    }
}
