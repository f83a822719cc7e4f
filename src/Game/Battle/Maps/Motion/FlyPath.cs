namespace Duskroll.Battle.Maps.Motion;

/// <summary>Moves its object, such as a camera, along a spline through the path's nodes.</summary>
public sealed partial class FlyPath : Component
{
    /// <summary>Minimum length of a segment in metres, so that coinciding points cause no division by zero.</summary>
    private const float MinSegmentLength = 1e-4f;

    /// <summary>Tolerances in metres and degrees at which the target is reached.</summary>
    private const float CloseEnough = 0.01f;
    private const float StraightEnough = 0.1f;

    private Vector3[] _points = [];
    private Vector3[] _forwards = [];
    private Vector3[] _ups = [];
    private float[] _speeds = [];
    private int _currentPoint;
    private int _direction = 1;
    private float _interPoint;
    private bool _running;
    private float _waitingTime;

    /// <summary>Metres per second, before the nodes' factors.</summary>
    public float MoveSpeed { get; private set; } = 2;

    /// <summary>Smoothing: share of the remaining distance covered per second.</summary>
    public float MoveAcceleration { get; init; } = 5;

    public float LookAcceleration { get; init; } = 3;

    public bool MoveOnStart { get; init; } = true;

    public bool StartAtPosition { get; init; } = true;

    /// <summary>True while the object moves or still settles at the end.</summary>
    public bool IsSteered { get; set; }

    public event Action? EventFinishedPath;

    public void SetSpeed(float speed) => MoveSpeed = speed;

    /// <summary>Starts or resumes the movement.</summary>
    public void Enable()
    {
        _running = IsSteered = true;
        if (_currentPoint == 0)
            PlayForward(true);
    }

    public void PlayForward(bool resetPosition) => Play(1, resetPosition);

    [Unused]
    public void PlayReverse(bool resetPosition) => Play(-1, resetPosition);

    protected override void OnStart()
    {
        GeneratePath();
        if (StartAtPosition)
            JumpTo(0);
        if (!MoveOnStart)
            return;
        IsSteered = true;
        PlayForward(true);
    }

    protected override void OnDisabled() => _running = IsSteered = false;

    protected override void OnFrame()
    {
        if (!IsSteered)
            return;
        if (_running && _waitingTime <= 0)
            Advance();
        if (_waitingTime > 0)
            _waitingTime -= Clock.Delta;
        Steer();
    }

    private void Play(int direction, bool resetPosition)
    {
        (_direction, _interPoint, _running) = (direction, 0, true);
        _currentPoint = direction > 0 ? 0 : _points.Length - 1;
        _waitingTime = GetNode(direction > 0 ? 0 : _controlPoints.Count - 1)?.WaitTime ?? 0;
        if (resetPosition)
            JumpTo(_currentPoint);
    }

    private void JumpTo(int point) => Object.SetPose(_points[point], Maths.LookRotation(_forwards[point], _ups[point]));

    private void Advance()
    {
        var way = LengthFrom(_currentPoint);
        _interPoint += MoveSpeed * _speeds[_currentPoint] * Clock.Delta / way;
        while (_interPoint > 1 && _running)
        {
            var next = _currentPoint + _direction;
            if (next == (_direction > 0 ? _points.Length - 1 : 0))
            {
                (_interPoint, _running) = (1, false);
                NodeAt(next)!.Arrive();
                return;
            }
            _currentPoint = next;
            if (NodeAt(next) is { } node)
            {
                _waitingTime = node.WaitTime;
                node.Arrive();
            }
            // The excess distance counts for the next segment, unless there is a pause in between.
            var former = way;
            way = LengthFrom(next);
            _interPoint = _waitingTime > 0 ? 0 : former * (_interPoint - 1) / way;
        }
    }

    private void Steer()
    {
        var (from, to, part) = (_currentPoint, Math.Clamp(_currentPoint + _direction, 0, _points.Length - 1), Maths.Clamp01(_interPoint));
        var place = Maths.Lerp(_points[from], _points[to], part);
        var turn = Maths.LookRotation(Maths.Lerp(_forwards[from], _forwards[to], part), Maths.Lerp(_ups[from], _ups[to], part));
        Object.SetPose(
            Maths.Lerp(Object.Position, place, MoveAcceleration * Clock.Delta),
            Maths.Nlerp(Object.Rotation, turn, LookAcceleration * Clock.Delta));
        if (IsOnItsWay || Vector3.Distance(Object.Position, place) >= CloseEnough || Maths.Angle(Object.Rotation, turn) > StraightEnough)
            return;
        (IsSteered, _waitingTime) = (false, 0);
        EventFinishedPath?.Invoke();
    }

    /// <summary>False at a pause long enough to stop the movement until it is enabled again; a pause before the start doesn't
    /// count.</summary>
    private bool IsOnItsWay =>
        _running && (_waitingTime <= 0 || (_interPoint == 0 && _currentPoint == (_direction > 0 ? 0 : _points.Length - 1)));

    private float LengthFrom(int point) => MathF.Max(MinSegmentLength, Vector3.Distance(_points[point], _points[point + _direction]));

    private PathNode? NodeAt(int point) => point % (Slices + 1) == 0 ? _controlPoints[point / (Slices + 1)] : null;
}
