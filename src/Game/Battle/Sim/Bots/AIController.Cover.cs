using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

// Movement from cover to cover: when a bot leaves its position and where it goes next.
public partial class AIController
{
    /// <summary>Shots after which a standing bot moves on.</summary>
    private const int ShotsInPlace = 2;

    /// <summary>Seconds after which a standing bot moves on.</summary>
    private const float MaxStandTime = 6;

    /// <summary>Below this share of their energy, bots hide and enemies are pursued.</summary>
    private const float Weak = 0.4f;

    /// <summary>Seconds for which a bot pursues an enemy out of sight, or helps a team-mate under fire.</summary>
    private const float Memory = 5;

    /// <summary>Preferred fighting distance in metres for a tank with <see cref="UsualTurret"/>, in degrees per second. Slower turrets keep
    /// a larger distance.</summary>
    private const float UsualDistance = 18;
    private const float UsualTurret = 115;
    private const float MinDistance = 9;
    private const float MaxDistance = 32;

    /// <summary>Metres added to the distance at which a long-range gun gets its bonus.</summary>
    private const float BeyondLongShot = 5;

    /// <summary>Chance that a roaming bot heads for the nearest enemy instead of a random position.</summary>
    private const float HuntChance = 0.4f;

    /// <summary>Seconds without contact after which it always does.</summary>
    private const float MaxSearchTime = 10;

    private const int Attempts = 3;

    /// <summary>Penalties in metres for positions that are taken or exposed, and the range of the random share.</summary>
    private const float Penalty = 25;
    private const float RandomCost = 22;

    /// <summary>True on the way to the next cover, where the bot doesn't stop for targets.</summary>
    private bool _isMovingOn;
    private int _shotsInPlace;
    private float _standing;
    private double _lastSight = double.NegativeInfinity;

    /// <summary>Preferred distance for this tank's gun and turret.</summary>
    private float FightingDistance => MyTankController.CurrentAttributes is { BaseLongShotDistance: > 1 } gun
        ? gun.BaseLongShotDistance + BeyondLongShot
        : Math.Clamp(
            UsualDistance * UsualTurret / MathF.Max(MyTankController.BaseAttributes.TurretSpeed, 1), MinDistance, MaxDistance);

    /// <summary>Moves to the next cover: closer to the enemy, or out of his sight when the bot is weaker.</summary>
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

    /// <summary>Uses the spawn points on maps without cover.</summary>
    private Vector3 FindNextPlace()
    {
        if (_trackingTank is { Destroyed: false, IsAlive: true } prey && prey.EnergyRatio < Weak && Clock.Time - _lastSight < Memory)
            return prey.Object.Position;
        if (IsFast && Target is { } rival)
            return PlaceBeside(rival);
        if (FindGoodGround(fights: false) is { } ground)
            return ground;
        var place = FindMateUnderFire() is { } mate ? FindCover(mate.Object.Position, FightingDistance / 2, null)
            : (IsScouted || Host.Random.Value < HuntChance || Clock.Time - _lastSight > MaxSearchTime)
                && FindNearestEnemy() is { } enemy ? (IsScouted
                    ? PlaceBehind(enemy)
                    : FindCover(enemy.Object.Position, FightingDistance, enemy))
            : FindLonelyPlace();
        return place ?? FindSpawnPoint(MyTankController.Team);
    }

    /// <summary>Of some random positions, the one farthest from all other tanks, so that bots spread over the map.</summary>
    private Vector3? FindLonelyPlace()
    {
        var places = Host.Get<CoverPlaces>().All;
        var tanks = GetTankClients();
        Vector3? best = null;
        var most = float.NegativeInfinity;
        for (var tries = places.Count > 0 ? Attempts : 0; tries > 0; tries--)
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

    /// <summary>The best cover near the given distance from a point, preferably close to the bot; null on maps without cover.</summary>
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
            var cost = MathF.Abs(Vector3.Distance(place.At, around) - distance) + (way / 2) + Host.Random.Range(0, RandomCost);
            if (enemy != null && !place.Hides(enemy.Object.Position))
                cost += Penalty;
            for (var i = 0; i < tanks.Count && cost < least; i++)
            {
                if (tanks[i] != MyTankController && tanks[i].IsAlive
                    && Vector3.Distance(tanks[i].Object.Position, place.At) < FightingDistance / 2)
                    cost += Penalty;
            }
            if (cost < least)
                (best, least) = (place.At, cost);
        }
        return best;
    }

    /// <summary>A position that circles the enemy, whose aim lags behind fast movement.</summary>
    private Vector3 PlaceBeside(TankController enemy)
    {
        var middle = enemy.Object.Position;
        return middle + (FightingDistance * Vector3.Normalize(Maths.Euler(0, 70, 0).Rotate(MyTankController.Object.Position - middle)));
    }

    private Vector3 PlaceBehind(TankController enemy) => enemy.Object.Position - (enemy.Object.Forward * FightingDistance * 0.7f);

    /// <summary>In modes without respawn, the last bots would never meet. Once half of the tanks are destroyed, a bot without contact hunts
    /// the others wherever they are.</summary>
    private bool IsSeekingTheLast => NetworkManager.StatsController is { } lives && lives.DeathOrder >= NetworkManager.MaxCount / 2
        && Clock.Time - _lastSight > MaxSearchTime;

    /// <summary>Uses the minimap's radar, which shows nothing while jammed.</summary>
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
