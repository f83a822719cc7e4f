using Duskroll.Data;
namespace Duskroll.Battle.Sim.Bots;

// From cover to cover: what makes a bot leave its place, and which one it takes next.
public partial class AIController
{
    /// <summary>A bot that stands stays for so many shots.</summary>
    private const int ShotsInPlace = 2;

    /// <summary>And for not more than so many seconds.</summary>
    private const float LongestStand = 6;

    /// <summary>Whoever has less energy left than this hides; whoever has lost sight of such an enemy goes after him.</summary>
    private const float Weak = 0.4f;

    /// <summary>Seconds for which a bot goes after an enemy that it has lost sight of, or to a team-mate who was hit.</summary>
    private const float Memory = 5;

    /// <summary>The distance from an enemy at which a tank with this turret fights best: whoever turns it slowly stays farther
    /// away.</summary>
    private const float UsualDistance = 18;
    private const float UsualTurret = 115;
    private const float ShortestDistance = 9;
    private const float LongestDistance = 32;

    /// <summary>A gun that is made for long shots keeps so much more than their distance.</summary>
    private const float BeyondLongShot = 5;

    /// <summary>How often a bot that roams looks for the nearest enemy instead of going anywhere.</summary>
    private const float Hunting = 0.4f;

    /// <summary>After so many seconds without an enemy it always does.</summary>
    private const float LongestPeace = 10;

    private const int Glances = 3;

    /// <summary>How much a place that is taken or open to the enemy must be nearer than another, in metres.</summary>
    private const float Drawback = 25;
    private const float Whim = 22;

    /// <summary>It drives to its next cover, and stops for nobody until it is there.</summary>
    private bool _isMovingOn;
    private int _shotsInPlace;
    private float _standing;
    private double _lastSight = double.NegativeInfinity;

    /// <summary>What suits its tank.</summary>
    private float FightingDistance => MyTankController.CurrentAttributes is { BaseLongShotDistance: > 1 } gun
        ? gun.BaseLongShotDistance + BeyondLongShot
        : Math.Clamp(
            UsualDistance * UsualTurret / MathF.Max(MyTankController.BaseAttributes.TurretSpeed, 1), ShortestDistance, LongestDistance);

    /// <summary>Leaves the place where it fights for the next cover: nearer to the enemy, or out of its sight.</summary>
    private void MoveOn(TankController? enemy)
    {
        if (_isMovingOn)
            return;
        var own = MyTankController;
        var position = own.Object.Position;
        var hides = enemy != null && own.EnergyRatio < Weak && own.EnergyRatio < enemy.EnergyRatio;
        var place = FindGoodGround(fights: enemy != null) is { } ground ? ground
            : hides && FindNearLoot() is { Type: ItemType.FixPackItem } kit ? kit.Object.Position
            : enemy == null || hides
            ? FindCover(position, 0, enemy)
            : IsFast ? PlaceBeside(enemy)
            : IsScouted ? PlaceBehind(enemy)
            : FindCover(enemy.Object.Position, FightingDistance, enemy);
        MoveToTarget(place ?? enemy?.Object.Position ?? FindRandomTarget());
        (_isMovingOn, _shotsInPlace, _standing) = (_way.IsMoving, 0, 0);
    }

    /// <summary>Without cover on the map, bots drive to where tanks enter it.</summary>
    private Vector3 FindNextPlace()
    {
        if (_trackingTank is { Destroyed: false, IsAlive: true } prey && prey.EnergyRatio < Weak && Clock.Time - _lastSight < Memory)
            return prey.Object.Position;
        if (IsFast && Target is { } rival)
            return PlaceBeside(rival);
        if (FindGoodGround(fights: false) is { } ground)
            return ground;
        var place = FindMateUnderFire() is { } mate ? FindCover(mate.Object.Position, FightingDistance / 2, null)
            : (IsScouted || Host.Random.Value < Hunting || Clock.Time - _lastSight > LongestPeace)
                && FindNearestEnemy() is { } enemy ? (IsScouted
                    ? PlaceBehind(enemy)
                    : FindCover(enemy.Object.Position, FightingDistance, enemy))
            : FindLonelyPlace();
        return place ?? FindSpawnPoint(MyTankController.Team);
    }

    /// <summary>Of a few places anywhere on the map the one that is farthest from the others: so a team looks everywhere.</summary>
    private Vector3? FindLonelyPlace()
    {
        var places = Host.Get<CoverPlaces>().All;
        var tanks = GetTankClients();
        Vector3? best = null;
        var most = float.NegativeInfinity;
        for (var tries = places.Count > 0 ? Glances : 0; tries > 0; tries--)
        {
            var place = places[Host.Random.Range(0, places.Count)].At;
            var nearest = float.PositiveInfinity;
            for (var i = 0; i < tanks.Count; i++)
            {
                if (tanks[i] != MyTankController && tanks[i].IsAlive)
                    nearest = MathF.Min(nearest, Vector3.DistanceSquared(tanks[i].Object.Position, place));
            }
            if (nearest > most)
                (best, most) = (place, nearest);
        }
        return best;
    }

    /// <summary>The place beside cover that is about so far from a point, and not far to go; none on a map without cover.</summary>
    private Vector3? FindCover(Vector3 around, float distance, TankController? enemy)
    {
        var position = MyTankController.Object.Position;
        var tanks = GetTankClients();
        Vector3? best = null;
        var least = float.PositiveInfinity;
        foreach (var place in Host.Get<CoverPlaces>().All)
        {
            var way = Vector3.Distance(place.At, position);
            if (way < 2 * BotWay.CornerReach)
                continue;
            var cost = MathF.Abs(Vector3.Distance(place.At, around) - distance) + (way / 2) + Host.Random.Range(0, Whim);
            if (enemy != null && !place.Hides(enemy.Object.Position))
                cost += Drawback;
            for (var i = 0; i < tanks.Count && cost < least; i++)
            {
                if (tanks[i] != MyTankController && tanks[i].IsAlive
                    && Vector3.Distance(tanks[i].Object.Position, place.At) < FightingDistance / 2)
                    cost += Drawback;
            }
            if (cost < least)
                (best, least) = (place.At, cost);
        }
        return best;
    }

    /// <summary>On around the enemy: his aim trails behind whoever crosses it fast.</summary>
    private Vector3 PlaceBeside(TankController enemy)
    {
        var middle = enemy.Object.Position;
        return middle + (FightingDistance * Vector3.Normalize(Maths.Euler(0, 70, 0).Rotate(MyTankController.Object.Position - middle)));
    }

    private Vector3 PlaceBehind(TankController enemy) => enemy.Object.Position - (enemy.Object.Forward * FightingDistance * 0.7f);

    /// <summary>Where a life is all one has, the last ones would keep out of each other's way until the time is up. Once half are gone, who
    /// meets nobody looks for the others wherever they are.</summary>
    private bool IsSeekingTheLast => NetworkManager.StatsController is { } lives && lives.DeathOrder >= NetworkManager.MaxCount / 2
        && Clock.Time - _lastSight > LongestPeace;

    /// <summary>On its minimap, which shows none when it is jammed.</summary>
    private TankController? FindNearestEnemy() => MyTankController.Effects.EMP > 0 && !IsScouted ? null
        : FindNearest(static (bot, tank) => bot.IsEnemy(tank)
            && (bot.IsScouted || bot.IsSeekingTheLast || bot.MyTankController.HasSignalToReach(tank)));

    private TankController? FindMateUnderFire() => FindNearest(static (bot, tank) =>
        tank != bot.MyTankController && tank.IsAlive && tank.Team == bot.MyTankController.Team
            && bot.NetworkManager.GameRules is { IsTeams: true }
        && tank.TimeWithoutDamage < Memory && tank.EnergyRatio < 1);

    private TankController? FindNearest(Func<AIController, TankController, bool> fits)
    {
        var position = MyTankController.Object.Position;
        var (nearest, least) = (default(TankController), float.PositiveInfinity);
        foreach (var tank in GetTankClients())
        {
            if (fits(this, tank) && Vector3.DistanceSquared(tank.Object.Position, position) is var distance && distance < least)
                (nearest, least) = (tank, distance);
        }
        return nearest;
    }
}
