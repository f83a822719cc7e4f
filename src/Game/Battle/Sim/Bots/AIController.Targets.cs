using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

// Whom a bot fights, with what, and when it fires.
public partial class AIController
{
    /// <summary>The turret fires when it is this near to its aim, in degrees.</summary>
    private const float AimTolerance = 15;

    private const float SightInSmoke = 25;

    private readonly List<TankController> _clients = [];
    private TankController? _trackingTank;
    private readonly BotEyes _eyes = new();
    private readonly BotGunner _gunner = new();
    private float _seeAngle = 0.5f;

    /// <summary>Whom it fights now, also while it holds its fire.</summary>
    public TankController? Target { get; private set; }

    /// <summary>Metres; a jammed radio tells nothing about what is further away, and smoke hides it.</summary>
    protected float Sight => _eyes.IsBlind
        ? SightInSmoke
        : _gameplayParams.VisibilityDistance * (MyTankController.Effects.EMP > 0 ? 0.5f : 1);

    /// <summary>The yaw that the turret should have.</summary>
    public float TurretRotation { get; private set; }

    public bool FireState { get; private set; }

    /// <summary>Smoke lies around its tank for so many seconds.</summary>
    public void Blind(float time) => _eyes.Blind(time);

    /// <summary>The nearest enemy in front of the bot, or around it, that a shot would reach; a weaker one that it already follows
    /// goes first.</summary>
    public TankController? FindBestTarget(bool allDirections)
    {
        TurretRotation = MyTankController.Object.Angles.Y;
        FireState = false;
        TankController? best = null;
        var smallestDistance = float.PositiveInfinity;
        var aim = Steering.Towards(TurretRotation);
        var tanks = GetTankClients();
        for (var i = 0; i < tanks.Count; i++)
        {
            var tank = tanks[i];
            if (!IsEnemy(tank))
                continue;
            var offset = tank.Object.Position - MyTankController.Object.Position;
            var distance = offset.Length();
            if (IsBetterTarget(distance, smallestDistance, best)
                && (allDirections || Vector2.Dot(Steering.Level(offset), aim) > _seeAngle)
                && CanHit(tank))
                (best, smallestDistance) = (tank, distance);
        }
        var tracked = _trackingTank is { Destroyed: false, IsAlive: true } ? _trackingTank : null;
        if (best == null)
            return tracked != null && CanHit(tracked) ? tracked : null;
        return tracked != null && tracked.Energy < best.Energy ? tracked : _trackingTank = best;
    }

    public void ReactToTarget(TankController target)
    {
        var near = _gameplayParams.VisibilityDistance - _gameplayParams.KeepMovingTolerance;
        var position = MyTankController.Object.Position;
        var way = target.Object.Position - position;
        // Nobody stops for an enemy who is far beyond the distance that suits the tank.
        if (!_isMovingOn && StopsForTankTarget() && way.Length() < 2 * FightingDistance)
            _way.IsMoving = _way.IsMoving && way.Length() > near && Vector3.Distance(_target, position) > near;
        _elapsedTarget = TimeWithTarget;
        _lastSight = Clock.Time;
        TurretRotation = Steering.YawOf(_eyes.Follow(target, _gameplayParams.AimDelay) - position);
        var ammo = GetBestAmmoForTarget(target);
        MyTankController.SelectAmmo(ammo);
        FireState = MathF.Abs(Maths.DeltaAngle(MyTankController.TurretTransform.Angles.Y, TurretRotation)) < AimTolerance
            && !(_gameplayParams.DontKill && target.OfflineLocalPlayer
                && target.CalculateDamage(MyTankController, ammo, TankController.TankArea.Back, 1) >= target.Energy);
    }

    /// <summary>What hurts the target most.</summary>
    public AmmoData GetBestAmmoForTarget(TankController target) =>
        _gunner.ChooseFor(target, MyTankController, NetworkManager.StandardAmmo);

    /// <summary>Turns the wish to fire into shots that are as far apart as a person's.</summary>
    public bool ApplyFireDelay(bool state)
    {
        if (!_gunner.Fire(state, MyTankController, _gameplayParams.FireRateDelay))
            return false;
        if (!_way.IsMoving && ++_shotsInPlace >= ShotsInPlace)
            MoveOn(Target);
        return true;
    }

    protected virtual bool IsBetterTarget(float distance, float smallestDistance, TankController? bestTank) =>
        distance < Sight && distance < smallestDistance;

    /// <summary>The tanks that it knows of.</summary>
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
}
