/*
 * Generates a spline through the waypoints and moves a target point along it in each physics step,
 * while the body is pulled after that point by its velocity. On the way, waypoints call back, make
 * the target wait or change its speed. At the end, the mode decides whether to stop, jump back to
 * the start or turn round. A path must have been generated before Enable can start the movement;
 * OnStart or Enable itself sees to that, depending on PrecalculatePath.
 */
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>Moves a body along a spline through its waypoints. The body follows a point that moves along the path.</summary>
public sealed class FollowPath : Component
{
    /// <summary>Distance at which a point counts as reached, in metres per unit of speed.</summary>
    private const float Reach = 0.1f;

    /// <summary>
    /// Wait time given to the last waypoint of a path that is played once.
    /// </summary>
    private const float SecondsAtEnd = 10;

    private RigidBody? _body;
    private Vector3[] _splinePoints = [];
    private Vector3 _startPosition;
    /// <summary>
    /// The moving point that the body is pulled towards; progress is measured by it, not by the
    /// body.
    /// </summary>
    private Vector3 _targetPosition;
    private Vector3 _lookDirection;
    /// <summary>
    /// Waypoint that holds the target at present; null while it moves on.
    /// </summary>
    private Waypoint? _waitingPoint;
    /// <summary>
    /// Last waypoint met. It keeps OnArrive from being called again in each step within reach, and
    /// its multiplier sets the speed.
    /// </summary>
    private Waypoint? _effectWaypoint;
    private float _currentSpeed;
    private float _timer;
    private int _currentPoint;
    private bool _forward = true;
    /// <summary>
    /// Whether the target moves along the path.
    /// </summary>
    private bool _running;
    /// <summary>
    /// Whether the body is pulled to the target. It stays true when a path played once has ended,
    /// so the body is still held at the end.
    /// </summary>
    private bool _enabled;

    public enum PlayMode
    {
        Once = 0,
        Loop = 1,
        PingPong = 2,
    }

    public float MoveSpeed { get; private set; } = 1;

    public float Acceleration { get; init; } = 2;

    public float RotationSpeed { get; init; } = 5;

    public PlayMode Mode { get; init; }

    public bool MoveOnStart { get; init; }

    /// <summary>True to generate the path once; false to do so at each start.</summary>
    public bool PrecalculatePath { get; init; } = true;

    /// <summary>Spaces the path's points evenly.</summary>
    public bool UniformPath { get; init; }

    public List<Waypoint> Waypoints { get; init; } = [];

    /// <summary>Raised at the end of the path, each time.</summary>
    public Action? OnEndPath { get; set; }

    /// <summary>
    /// Changes the reach at once and the target's speed once a waypoint has been met and no wait is
    /// on; the spacing of the points changes only with the next GeneratePath.
    /// </summary>
    public void SetSpeed(float speed) => MoveSpeed = speed;

    /// <summary>Starts the movement and disables other movers of the object.</summary>
    public void Enable()
    {
        if (!PrecalculatePath)
            GeneratePath();
        // Also covers a path with no points or only one, which leaves nowhere to go.
        if (_currentPoint >= _splinePoints.Length - 1)
            return;
        // The loop includes this component, so the flags must be set after it.
        foreach (var mover in Object.Components.OfType<FollowPath>())
            mover.Disable();
        (_enabled, _running) = (true, true);
        if (_body != null)
            _body.Kinematic = false;
    }

    /// <summary>
    /// Keeps the position on the path, so with a precalculated path Enable goes on from there.
    /// </summary>
    public void Disable() => (_running, _enabled) = (false, false);

    /// <summary>Generates the path from the body's current position.</summary>
    public void GeneratePath()
    {
        if (Waypoints.Count == 0)
            return;
        var position = Object.Position;
        // Overwrites the first waypoint, so that the path begins where the body stands and not
        // with a leap.
        Waypoints[0].Point = position;
        // The step grows with the speed: 0.05 at speed 1, 0.1 at speed 15.
        _splinePoints = SplineUtils.GenerateSplinePoints(
            [.. Waypoints.Select(w => w.Point)], 0.05f + ((MoveSpeed - 1) * 0.05f / 14), UniformPath);
        _startPosition = _targetPosition = position;
        (_currentSpeed, _currentPoint, _forward, _lookDirection) = (MoveSpeed, 0, true, Object.Forward);
        // Replaces whatever wait time the last waypoint had.
        if (Mode == PlayMode.Once)
            Waypoints[^1].WaitTime = SecondsAtEnd;
    }

    protected override void OnStart()
    {
        _body = Get<RigidBody>();
        // Must come before Enable, which refuses to start without a path.
        if (PrecalculatePath)
            GeneratePath();
        if (MoveOnStart)
            Enable();
    }

    protected override void OnPhysicsStep()
    {
        if (!_enabled || _splinePoints.Length == 0)
            return;
        if (_running)
        {
            MoveTarget();
            MeetWaypoints();
            // Advances by at most one point per step.
            if (Vector3.Distance(_targetPosition, _splinePoints[_currentPoint]) < MoveSpeed * Reach)
                GoOn();
        }
        if (_body == null)
            return;
        // The pull grows with the gap: with acceleration 2 and a step of 0.02 s the factor is 4,
        // so half a metre gives 2 m/s.
        var pull = (_targetPosition - Object.Position) * (Acceleration * Clock.PhysicsDelta * 100);
        // The vertical velocity is kept, so that gravity still acts on the body.
        _body.Velocity = new Vector3(pull.X, _body.Velocity.Y, pull.Z);
    }

    private void MoveTarget()
    {
        var way = _splinePoints[_currentPoint] - _targetPosition;
        // Normalizing a zero vector would give NaN and spoil the target position for good.
        var step = way.LengthSquared() > 0 ? Vector3.Normalize(way) * (_currentSpeed * Clock.PhysicsDelta) : Vector3.Zero;
        _targetPosition += step;
        // Without horizontal movement the last direction stays, as a zero vector gives no rotation
        // to look along.
        if (step.X != 0 || step.Z != 0)
            _lookDirection = step with { Y = 0 };
        Object.Rotation = Quaternion.Slerp(
            Object.Rotation, Maths.LookRotation(_lookDirection), Maths.Clamp01(RotationSpeed * Clock.PhysicsDelta));
    }

    private void MeetWaypoints()
    {
        foreach (var waypoint in Waypoints)
        {
            if (!IsReached(waypoint))
                continue;
            if (waypoint != _effectWaypoint)
            {
                waypoint.OnArrive?.Invoke();
                // A wait that is already running isn't replaced by another waypoint's.
                if (waypoint.WaitTime > 0 && _waitingPoint == null)
                    (_waitingPoint, _timer) = (waypoint, 0);
            }
            _effectWaypoint = waypoint;
        }
        if (_waitingPoint != null)
        {
            // Stops the target only within reach of the waypoint, though the timer runs on
            // regardless.
            if (IsReached(_waitingPoint))
                _currentSpeed = 0;
            _timer += Clock.PhysicsDelta;
            // The speed is restored in the next step, by the branch below.
            if (_timer > _waitingPoint.WaitTime)
                _waitingPoint = null;
        }
        else if (_effectWaypoint != null)
        {
            _currentSpeed = _effectWaypoint.SpeedMultiplier * MoveSpeed;
        }
    }

    /// <summary>
    /// The reach grows with the speed, so that a fast target doesn't step over a point: 0.5 m at
    /// speed 5.
    /// </summary>
    private bool IsReached(Waypoint waypoint) => Vector3.Distance(waypoint.Point, _targetPosition) < MoveSpeed * Reach;

    private void GoOn()
    {
        _currentPoint += _forward ? 1 : -1;
        if (_currentPoint >= 0 && _currentPoint < _splinePoints.Length)
            return;
        // Brings the index back into range before the mode is handled: with 5 points, 5 becomes 4
        // at the far end and -1 becomes 0 at the start.
        _currentPoint = Math.Clamp(_currentPoint, 0, _splinePoints.Length - 1);
        switch (Mode)
        {
            case PlayMode.PingPong:
                // The target then heads back from the end point just reached.
                _forward = !_forward;
                break;
            case PlayMode.Loop:
                // Resets the target point, too; otherwise the body would be pulled back across the map.
                Object.Position = _targetPosition = _startPosition;
                (_currentPoint, _effectWaypoint) = (0, null);
                break;
            default:
                _running = false;
                if (_body != null)
                    _body.Velocity = Vector3.Zero;
                break;
        }
        // Reached in all modes; with PingPong at both ends of the path.
        OnEndPath?.Invoke();
    }
}
