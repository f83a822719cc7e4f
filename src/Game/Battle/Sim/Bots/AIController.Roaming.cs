using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Data;
using Duskroll.Engine.Navigation;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Bots;

// A bot's driving: to its next destination, and to loot nearby.
public partial class AIController
{
    private const float LootDistance = 30;

    /// <summary>Seconds until a new destination is chosen, and the value to which the timer is set when a target is seen.</summary>
    private const float RoamingTime = 20;
    private const float TimeWithTarget = 18;

    /// <summary>Seconds after which a new bot chooses its destination again. Online, tanks join one after another, and the first bots know
    /// few enemies or none.</summary>
    private const float TimeToJoin = 0.5f;

    /// <summary>Distance in metres by which a bot leaves its way for another tank.</summary>
    private const float PassingDistance = 6;

    private readonly BotWay _way = new();
    private Vector3 _target;
    private float _elapsedTarget;
    private int _zonesKnown;

    /// <summary>The last path found.</summary>
    public NavigationPath Path => _way.Path;

    /// <summary>Movement input relative to the turret's aim; length 0 or 1.</summary>
    public Vector2 Direction { get; private set; }

    /// <summary>Speed factor of the current path.</summary>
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

    /// <summary>Keeps the current path when no other is found.</summary>
    public void RecalculatePath()
    {
        if (Host.Get<NavigationMap>().FindPath(MyTankController.Object.Position, _target, Path))
            FollowPath(Path.Corners);
    }

    public void FollowPath(IReadOnlyList<Vector3> points) => _way.SetPath(points);

    /// <summary>The nearest landed item in spawner order that helps the tank and isn't within arm's reach already: an item that close which
    /// isn't collected can't be reached.</summary>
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

    /// <summary>A useful item that is still falling; the bot waits next to its landing point.</summary>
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

    /// <summary>Horizontal distance.</summary>
    private float DistanceTo(Item item) => Steering.Level(item.Object.Position - MyTankController.Object.Position).Length();

    /// <summary>Maximum distance of items that the bot collects, in metres.</summary>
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

    /// <summary>Drives around another tank that is in the way, on its own right: two that meet would push each other for seconds. Returns
    /// false when none is in the way, or when there is no room.</summary>
    private bool TryPass(Collider other)
    {
        var position = MyTankController.Object.Position;
        var way = other.Object.Position - position;
        if (!_way.IsMoving || other.Object.Tag != TankController.ChassisTag || Vector3.Dot(way, _way.NextCorner - position) <= 0)
            return false;
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
        // Passing a tank on the right would lead back.
        if (Vector3.Dot(right, Vector3.Normalize(_way.NextCorner - position)) < -0.5f)
            return false;
        MoveToTarget(position + (PassingDistance * right));
        // A path with corners leads around a wall.
        return Path.Corners.Count == 2;
    }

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
            // Bots with a flag or area to take care of make no detours.
            if (StopsForTankTarget() && FindGoodGround(fights: Target != null) is { } ground)
                MoveToTarget(ground);
        }
        if (_way.IsHeldUp(MyTankController))
        {
            // The same path would end at the same obstacle, so the bot first drives elsewhere for a few seconds.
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
        if (_standing > MaxStandTime)
            MoveOn(Target);
        Direction = _way.IsMoving ? Steering.StickTo(MyTankController.Object, TurretRotation, _way.NextCorner) : Vector2.Zero;
    }

    public static Vector2 Rotate2D(Vector2 vector, float radians)
    {
        var (sin, cos) = MathF.SinCos(radians);
        return new Vector2((vector.X * cos) - (vector.Y * sin), (vector.X * sin) + (vector.Y * cos));
    }
}
