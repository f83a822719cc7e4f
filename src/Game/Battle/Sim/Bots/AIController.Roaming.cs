using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Data;
using Duskroll.Engine.Navigation;

namespace Duskroll.Battle.Sim.Bots;

// How a bot drives: to its next place, and to loot that lies near.
public partial class AIController
{
    private const float LootDistance = 30;

    /// <summary>Seconds after which another destination is chosen, and how much of that is over when a target was seen.</summary>
    private const float RoamingTime = 20;
    private const float TimeWithTarget = 18;

    private readonly BotWay _way = new();
    private Vector3 _target;
    private float _elapsedTarget;
    private int _zonesKnown;

    /// <summary>The last way that was found.</summary>
    public NavigationPath Path => _way.Path;

    /// <summary>The stick: one long or nothing, as seen from where the turret aims.</summary>
    public Vector2 Direction { get; private set; }

    /// <summary>The drive factor of this way.</summary>
    public float Speed { get; private set; } = 1;

    public void MoveToRandomTarget()
    {
        MoveToTarget(FindNearLoot()?.Object.Position ?? FindRandomTarget());
        Speed = _gameplayParams.SpeedLimits.RandomValue();
    }

    public void MoveToTarget(Vector3 point)
    {
        _target = point;
        RecalculatePath();
    }

    /// <summary>Without a way to the destination the bot keeps the one it has.</summary>
    public void RecalculatePath()
    {
        if (Host.Get<NavigationMap>().FindPath(MyTankController.Object.Position, _target, Path))
            FollowPath(Path.Corners);
    }

    public void FollowPath(IReadOnlyList<Vector3> points) => _way.Follow(points);

    /// <summary>The first of the match's items that lies near and helps, in the order of their spawners. What a bot stands before
    /// without getting it, it can't get.</summary>
    public Item? FindNearLoot()
    {
        var position = MyTankController.Object.Position;
        var items = NetworkManager.GetAllSpawnedItems();
        for (var i = 0; i < items.Count; i++)
        {
            if (items[i].HasLanded && items[i].Helps(MyTankController)
                && Vector3.Distance(items[i].Object.Position, position) is > BotWay.CornerReach and var distance && distance < LootReach)
                return items[i];
        }
        return null;
    }

    /// <summary>What helps and hangs at its parachute: its bot waits for it beside the place.</summary>
    private Item? FindFallingLoot()
    {
        var items = NetworkManager.GetAllSpawnedItems();
        for (var i = 0; i < items.Count; i++)
        {
            if (!items[i].HasLanded && items[i].Helps(MyTankController) && DistanceTo(items[i]) < LootReach)
                return items[i];
        }
        return null;
    }

    /// <summary>Over the ground.</summary>
    private float DistanceTo(Item item) => Steering.Level(item.Object.Position - MyTankController.Object.Position).Length();

    /// <summary>How far it goes for an item.</summary>
    protected virtual float LootReach => LootDistance;

    protected virtual Vector3 FindRandomTarget() => FindNextPlace();

    protected virtual void OnReceiveShot(TankController attacker, TankController.TankArea area)
    {
        Evade(attacker);
        _seeAngle = 0;
    }

    protected virtual void Evade(TankController attacker) => MoveOn(attacker);

    protected Vector3 FindSpawnPoint(GameTeam team) =>
        NetworkManager.SelectSpawnPoint(team, false)?.Position ?? MyTankController.Object.Position;

    private void Roam()
    {
        _elapsedTarget += Clock.Delta;
        if (_elapsedTarget > RoamingTime)
        {
            _elapsedTarget = 0;
            MoveToRandomTarget();
        }
        if (_zonesKnown != Host.Get<Zones>().Begun)
        {
            _zonesKnown = Host.Get<Zones>().Begun;
            // Whoever has a flag or an area to think of makes no detour.
            if (StopsForTankTarget() && FindGoodGround(fights: Target != null) is { } ground)
                MoveToTarget(ground);
        }
        if (_way.IsHeldUp(MyTankController))
        {
            // Whatever it wanted there, the same way would end in the same place: first a few seconds elsewhere.
            MoveToTarget(FindLonelyPlace() ?? FindSpawnPoint(MyTankController.Team));
            _elapsedTarget = TimeWithTarget - 1;
        }
        if (_way.IsMoving)
        {
            _seeAngle = 0.5f;
            if (_way.Advance(MyTankController.Object.Position))
            {
                _way.IsMoving = _isMovingOn = false;
                MoveToRandomTarget();
            }
        }
        _standing = _way.IsMoving ? 0 : _standing + Clock.Delta;
        if (_standing > LongestStand)
            MoveOn(Target);
        Direction = _way.IsMoving ? Steering.StickTo(MyTankController.Object, TurretRotation, _way.NextCorner) : Vector2.Zero;
    }

    public static Vector2 Rotate2D(Vector2 vector, float radians)
    {
        var (sin, cos) = MathF.SinCos(radians);
        return new Vector2((vector.X * cos) - (vector.Y * sin), (vector.X * sin) + (vector.Y * cos));
    }
}
