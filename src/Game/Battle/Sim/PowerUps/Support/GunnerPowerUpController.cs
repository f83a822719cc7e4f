using Duskroll.Battle.Net;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A gunner who comes for a while: he chooses one enemy within reach, fires at him after a second, and chooses anew.</summary>
public abstract class GunnerPowerUpController : AttackPowerUpController
{
    private const float SecondsForShot = 1;
    private const short Nobody = -1;

    private static readonly int _fireMask = Layers.Mask(Layers.Default, Layers.Wall, Layers.Tank);

    private float _shootTimer;
    private bool _shot;

    /// <summary>He fires at a point, to be seen and heard.</summary>
    public event Action<Vector3>? Fired;

    public TankController? Target { get; private set; }

    /// <summary>Where he is.</summary>
    public Vector3 Position { get; protected set; }

    /// <summary>He has arrived, and not begun to leave.</summary>
    public bool IsAtWork => Timer >= Delay && Timer < WorkEnd;

    /// <summary>When he leaves.</summary>
    protected virtual float WorkEnd => Duration;

    /// <summary>At what time of the second his shot is seen to begin.</summary>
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
        Position = reader.ReadVector3();
        var target = reader.ReadInt16();
        Target = target < 0 ? null : App.NetworkManager.TankControllerFromId(target);
        (_shootTimer, Timer) = (reader.ReadFloat(), reader.ReadFloat());
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Position = position;
    }

    /// <summary>He turns to the next at once when his target has fallen. The others waste the shot that they have begun.</summary>
    protected virtual bool SeesFall => false;

    /// <summary>Whether he can fire at an enemy now.</summary>
    protected abstract bool CanReach(TankController tank);

    protected override void Simulate()
    {
        if (!IsAtWork)
            return;
        if (!Caster.Exists())
        {
            Forget();
            return;
        }
        if (Target is not { Destroyed: false } || (SeesFall && !Target.IsAlive))
            Choose();
        if (Target == null || (_shootTimer += Clock.PhysicsDelta) < SecondsForShot)
            return;
        if (Target.IsAlive)
            Hit(Target);
        Forget();
    }

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (!RunSimulation)
            _shootTimer += Target == null ? 0 : Clock.PhysicsDelta;
        ShowShot();
    }

    /// <summary>What his bullet would hit first.</summary>
    protected bool Look(Vector3 from, Vector3 way, out RayHit hit) =>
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

    private void Forget() => (Target, _shootTimer) = (null, 0);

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
