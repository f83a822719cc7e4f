/*
 * Steers a tank along waypoints by feeding its controls once a frame. MoveToWaypoint picks a
 * destination and schedules SetOff, which asks the navigation map for a route and copies its
 * corners. OnFrame then lets Drive follow those corners; at the last one Drive reports the arrival
 * and either schedules the next waypoint or calls OnEndPath. Turret and trigger are independent of
 * the driving: the public methods only store what is wanted, and OnFrame passes it on.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Engine.Navigation;

namespace Duskroll.Battle.Unused;

/// <summary>Drives a tank along waypoints, with scripted aiming and firing.</summary>
public sealed class FollowPathTankController : Controller
{
    /// <summary>
    /// A corner counts as reached within this distance, so the tank needn't hit the point exactly.
    /// </summary>
    private const float CornerReach = 3;

    private readonly NavigationPath _path = new();
    /// <summary>
    /// Filled only after a successful search, so a failed one leaves the corners in use untouched.
    /// </summary>
    private readonly List<Vector3> _points = [];
    private TankController _controller = null!;
    /// <summary>
    /// Together with the flag below this makes three modes: flag set, the turret follows the hull;
    /// target set, it follows the target; neither, it holds a fixed angle.
    /// </summary>
    private SceneObject? _turretLookTransform;
    private bool _turretLookForward = true;
    /// <summary>
    /// Measured like the hull's own yaw, not relative to it; OnFrame does the subtraction.
    /// </summary>
    private float _turretRotation;
    private float _speedMultiplier = 1;
    private DelayedCall? _departure;
    private int _currentWayPoint;
    private int _current;
    private bool _moving;
    private bool _paused;
    private bool _fireState;

    public bool MoveOnStart { get; init; }

    public List<Waypoint> Waypoints { get; init; } = [];

    public Action? OnEndPath { get; set; }

    public void StartMove() => MoveToWaypoint(0);

    public void MoveToNextWaypoint() => MoveToWaypoint(_currentWayPoint + 1);

    /// <summary>Departs after the waypoint's waiting time.</summary>
    public void MoveToWaypoint(int index)
    {
        // An index outside the list is ignored, so asking for the next waypoint at the last one,
        // or starting with an empty list, changes nothing.
        if (index < 0 || index >= Waypoints.Count)
            return;
        _currentWayPoint = index;
        _speedMultiplier = Waypoints[index].SpeedMultiplier;
        // Only the latest request may set off. Until it does, a tank already under way keeps to
        // its old corners, but at the new waypoint's speed.
        _departure?.Cancel();
        _departure = After(Waypoints[index].WaitTime, SetOff);
    }

    /// <summary>
    /// Pauses the driving alone: route and corner are kept for ResumeMove, while a pending
    /// departure, the turret and the trigger carry on.
    /// </summary>
    public void StopMove() => _paused = true;

    public void ResumeMove() => _paused = false;

    public void Fire(bool state) => _fireState = state;

    public void TurretToAngle(float degrees) => (_turretRotation, _turretLookTransform, _turretLookForward) = (degrees, null, false);

    public void TurretToDirection(Vector2 direction) => TurretToAngle(Steering.YawOf(new Vector3(direction.X, 0, direction.Y)));

    /// <summary>Aims once at the target's current position.</summary>
    public void TurretToTransform(SceneObject target) => TurretToAngle(Steering.YawOf(target.Position - _controller.Object.Position));

    public void TurretFollow(SceneObject target) => (_turretLookTransform, _turretLookForward) = (target, false);

    public void TurretLookForward() => (_turretLookTransform, _turretLookForward) = (null, true);

    // Registering enables the controller.
    protected override void OnCreated()
    {
        _controller = Get<TankController>() ?? throw new InvalidOperationException($"{this} drives no tank");
        RegisterControlable(_controller);
    }

    protected override void OnStart()
    {
        if (MoveOnStart)
            StartMove();
    }

    protected override void OnFrame()
    {
        // A standing or paused tank is still sent a zero direction.
        var direction = _moving && !_paused ? Drive() : Vector2.Zero;
        // When a followed target is destroyed, neither branch applies and the turret keeps its
        // last yaw.
        if (_turretLookForward)
            _turretRotation = _controller.Object.Angles.Y;
        else if (_turretLookTransform is { Destroyed: false } target)
            _turretRotation = Steering.YawOf(target.Position - _controller.Object.Position);
        _controller.MoveDirection(_speedMultiplier * direction);
        // The tank takes the angle relative to its hull: a wanted yaw of 90 with the hull at 30
        // gives 60, and looking forward gives 0.
        _controller.TurretAngle(_turretRotation - _controller.Object.Angles.Y);
        _controller.FireButtonState(_fireState);
    }

    private void SetOff()
    {
        // Without a route the tank gets no new corners, and this waypoint's OnArrive isn't called
        // for it.
        if (!Host.Get<NavigationMap>().FindPath(_controller.Object.Position, Waypoints[_currentWayPoint].Point, _path)
            || _path.Corners.Count == 0)
            return;
        _points.Clear();
        _points.AddRange(_path.Corners);
        (_current, _moving) = (0, true);
    }

    private Vector2 Drive()
    {
        // The index moves on only when the corner is near, by one corner a frame at most. With
        // four corners, reaching the one at index 3 makes it 4, which ends the route.
        if (Vector3.Distance(_controller.Object.Position, _points[_current]) < CornerReach && ++_current >= _points.Count)
        {
            // Cleared before the callback, so that finding it set afterwards means a new route has
            // begun meanwhile.
            _moving = false;
            var reached = _currentWayPoint;
            Waypoints[reached].OnArrive?.Invoke();
            // A callback on arrival may have changed the destination.
            if (_moving || reached != _currentWayPoint)
                return Vector2.Zero;
            if (reached + 1 < Waypoints.Count)
                MoveToNextWaypoint();
            else
                OnEndPath?.Invoke();
            // The corner index is past the end here, so the steering below must not be reached.
            return Vector2.Zero;
        }
        return Steering.StickTo(_controller.Object, _turretRotation, _points[_current]);
    }
}
