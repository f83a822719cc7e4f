using Duskroll.Battle.Net;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A temporary gunner that picks an enemy in range, fires after a second, and picks the next.</summary>
public abstract class GunnerPowerUpController : AttackPowerUpController
{
    private const float SecondsForShot = 1;
    private const short Nobody = -1;

    private static readonly int _fireMask = Layers.Mask(Layers.Default, Layers.Wall, Layers.Tank);

    private float _shootTimer;
    private bool _shot;

    /// <summary>Raised for each shot with its target point, for visuals and sounds.</summary>
    public event Action<Vector3>? Fired;

    public TankController? Target { get; private set; }

    /// <summary>True between arrival and departure.</summary>
    public bool IsAtWork => Timer >= Delay && Timer < WorkEnd;

    /// <summary>Time of the departure, in seconds since the start.</summary>
    protected virtual float WorkEnd => Duration;

    /// <summary>Time at which the shot becomes visible, in seconds since the target was chosen.</summary>
    protected virtual float ShownShot => 0.9f;

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            WriteSetUp(writer);
        writer.Write(Position);
        writer.Write(Target?.UserId ?? Nobody);
        writer.Write(_shootTimer);
        writer.Write(Timer);
        return true;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            ReadSetUp(reader);
        var position = reader.ReadVector3();
        var target = reader.ReadInt16();
        Target = target < 0 ? null : App.NetworkManager.TankControllerFromId(target);
        (_shootTimer, Timer) = (reader.ReadFloat(), reader.ReadFloat());
        Position = position;
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Position = position;
    }

    /// <summary>True when the gunner picks a new target at once if the current one is destroyed. Others waste the shot.</summary>
    protected virtual bool RetargetsAtOnce => false;

    /// <summary>True when the gunner can hit an enemy now.</summary>
    protected abstract bool CanReach(TankController tank);

    protected override void Simulate()
    {
        if (!IsAtWork)
            return;
        if (!Caster.Exists())
        {
            ClearTarget();
            return;
        }
        if (Target is not { Destroyed: false } || (RetargetsAtOnce && !Target.IsAlive))
            Choose();
        if (Target == null || (_shootTimer += Clock.PhysicsDelta) < SecondsForShot)
            return;
        if (Target.IsAlive)
            Hit(Target);
        ClearTarget();
    }

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (!RunSimulation)
            _shootTimer += Target == null ? 0 : Clock.PhysicsDelta;
        ShowShot();
    }

    /// <summary>Finds the first object in a direction.</summary>
    protected bool TraceShot(Vector3 from, Vector3 way, out RayHit hit) =>
        Host.Get<PhysicsWorld>().RayCast(from, Vector3.Normalize(way), out hit, 1000, _fireMask);

    private void Choose()
    {
        (Target, _shootTimer) = (null, 0);
        foreach (var tank in FindLivingEnemies())
        {
            if (tank.Effects.IsCloaked || !CanReach(tank))
                continue;
            Target = tank;
            return;
        }
    }

    private void ClearTarget() => (Target, _shootTimer) = (null, 0);

    private void ShowShot()
    {
        if (_shootTimer < ShownShot)
        {
            _shot = false;
            return;
        }
        if (_shot || Target is not { Destroyed: false, IsAlive: true } || Caster is not { Role.Presents: true })
            return;
        _shot = true;
        Fired?.Invoke(Target.Object.Position + Vector3.UnitY);
    }
}
