using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

// Choice of targets and ammo, and when to fire.
public partial class AIController
{
    /// <summary>Maximum deviation from the aim at which the bot fires, in degrees.</summary>
    private const float AimTolerance = 15;

    /// <summary>Seconds for which the gun stays where a target was last seen: often that is only behind a tree.</summary>
    private const float AimMemory = 2;

    private const float SightInSmoke = 25;

    private readonly List<TankController> _clients = [];
    private TankController? _trackingTank;
    private readonly BotEyes _eyes = new();
    private readonly BotGunner _gunner = new();
    private float _seeAngle = 0.5f;
    private double _aimUntil;

    /// <summary>The current target, also while the bot holds its fire.</summary>
    public TankController? Target { get; private set; }

    /// <summary>Visibility in metres, reduced by jamming and smoke.</summary>
    protected float Sight => _eyes.IsBlind
        ? SightInSmoke
        : _gameplayParams.VisibilityDistance * (MyTankController.Effects.EMP > 0 ? 0.5f : 1);

    /// <summary>Desired yaw of the turret.</summary>
    public float TurretRotation { get; private set; }

    public bool FireState { get; private set; }

    /// <summary>Blinds the bot for some seconds.</summary>
    public void Blind(float time) => _eyes.Blind(time);

    /// <summary>The nearest enemy in front of the bot, or in all directions, that a shot would reach. A weaker one that is being followed
    /// has priority, unless it is behind a wall.</summary>
    public TankController? FindBestTarget(bool allDirections)
    {
        TankController? best = null;
        var smallestDistance = float.PositiveInfinity;
        var ahead = Steering.Towards(MyTankController.Object.Angles.Y);
        var tanks = GetTankClients();
        for (var i = 0; i < tanks.Count; i++)
        {
            var tank = tanks[i];
            if (!IsEnemy(tank))
                continue;
            var offset = tank.Object.Position - MyTankController.Object.Position;
            var distance = offset.Length();
            if (IsBetterTarget(distance, smallestDistance, best)
                && (allDirections || Vector2.Dot(Steering.Level(offset), ahead) > _seeAngle)
                && CanHit(tank))
                (best, smallestDistance) = (tank, distance);
        }
        var tracked = _trackingTank is { Destroyed: false, IsAlive: true } ? _trackingTank : null;
        if (best == null)
            return tracked != null && CanHit(tracked) ? tracked : null;
        return tracked != null && tracked.Energy < best.Energy && (tracked.IsInvisible || CanHit(tracked)) ? tracked : _trackingTank = best;
    }

    public void ReactToTarget(TankController target)
    {
        var near = _gameplayParams.VisibilityDistance - _gameplayParams.KeepMovingTolerance;
        var position = MyTankController.Object.Position;
        var way = target.Object.Position - position;
        // The bot doesn't stop for enemies far beyond its preferred distance.
        if (!_isMovingOn && StopsForTankTarget() && way.Length() < 2 * FightingDistance)
            _way.IsMoving = _way.IsMoving && way.Length() > near && Vector3.Distance(_target, position) > near;
        _elapsedTarget = TimeWithTarget;
        _lastSight = Clock.Time;
        // A new life begins with the gun ahead.
        _aimUntil = MyTankController.IsAlive ? _lastSight + AimMemory : 0;
        TurretRotation = Steering.YawOf(_eyes.Track(target, _gameplayParams.AimDelay) - position);
        var ammo = GetBestAmmoForTarget(target);
        MyTankController.SelectAmmo(ammo);
        FireState = MathF.Abs(Maths.DeltaAngle(MyTankController.TurretTransform.Angles.Y, TurretRotation)) < AimTolerance
            && !(_gameplayParams.DontKill && target.OfflineLocalPlayer
                && target.CalculateDamage(MyTankController, ammo, TankController.TankArea.Back, 1) >= target.Energy);
    }

    /// <summary>The ammo with the highest estimated damage.</summary>
    public AmmoData GetBestAmmoForTarget(TankController target) =>
        _gunner.ChooseFor(target, MyTankController, NetworkManager.StandardAmmo);

    /// <summary>Limits the rate of fire to a human's; returns true when a shot is due. Behind a teammate, the bot holds its fire and moves
    /// on.</summary>
    public bool ApplyFireDelay(bool state)
    {
        if (!_gunner.Advance(MyTankController) || !state)
            return false;
        var isBlocked = IsMateInWay();
        if (!isBlocked)
            _gunner.Fire(MyTankController, _gameplayParams.FireRateDelay);
        if (!_way.IsMoving && (isBlocked || ++_shotsInPlace >= ShotsInPlace))
            MoveOn(Target);
        return !isBlocked;
    }

    protected virtual bool IsBetterTarget(float distance, float smallestDistance, TankController? bestTank) =>
        distance < Sight && distance < smallestDistance;

    /// <summary>The tanks that the bot may consider as targets.</summary>
    protected virtual List<TankController> GetTankClients()
    {
        _clients.Clear();
        foreach (var client in NetworkManager.SpawnedOnServer.Values)
        {
            if (client.IsValid)
                _clients.Add(client.TankController!);
        }
        return _clients;
    }

    protected virtual bool StopsForTankTarget() => !IsFast;

    private bool IsEnemy(TankController tank) =>
        tank != MyTankController && tank.Exists() && tank.IsAlive && !tank.IsInvisible
        && !(NetworkManager.GameRules is { IsTeams: true } && tank.Team == MyTankController.Team);

    private bool CanHit(TankController tank) => MyTankController.FireHitsTank(tank.Object.Position - MyTankController.Object.Position);

    /// <summary>True when a shot would end at a teammate, where it has no effect.</summary>
    private bool IsMateInWay() => NetworkManager.GameRules is { IsTeams: true }
        && MyTankController.Fire().Target is { } struck && struck.Team == MyTankController.Team;
}
