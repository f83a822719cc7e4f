using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Cameras;

/// <summary>Orbit camera: turns smoothly around a target and avoids obstacles behind it. Belongs on the object of the camera.</summary>
public class Orbitable : Component
{
    /// <summary>Mask of the layers that can hide the target: not tanks, the interface, and what shells fly over.</summary>
    public const int IgnoreMask = unchecked((int)0xFFD7FADB);

    /// <summary>Degrees that the camera looks further down when it is closest, to keep the target in the picture.</summary>
    private const float CloseTilt = 18;

    /// <summary>Collision radius of the camera in metres.</summary>
    private const float Radius = 0.7f;

    /// <summary>Minimum width in metres of obstacles that the camera avoids: trunks and poles hide little.</summary>
    public const float Slimmest = 1;

    /// <summary>Share of the way back that the camera covers per second when an obstacle has gone.</summary>
    private const float ReleaseRate = 2.5f;

    /// <summary>How far ahead the camera looks for obstacles, in seconds, and in how many steps.</summary>
    private const float ForesightTime = 0.4f;
    private const int ForesightSteps = 8;

    /// <summary>Share of the target's new speed that the camera adopts per second.</summary>
    private const float SpeedRate = 12;

    /// <summary>Degrees per second up to which a turn is foreseen.</summary>
    private const float MaxTurn = 200;

    /// <summary>Metres in a frame that no target drives: it was moved to another place.</summary>
    protected const float Leap = 6;

    /// <summary>Offset from the target at which the camera ends up without any room: above the hatch, with a view over hedges and the
    /// turret.</summary>
    private static readonly Vector3 _nearest = new(0, 2, 0);

    private static readonly Curve _transition = Curve.Ease(0, 1, 1);

    private float _targetRotationX;
    private float _targetRotationY;
    private float _yMinOffset;

    /// <summary>The target's position and the yaw in the last frame, null for a new target; and their change per second.</summary>
    private (Vector3 Place, float Yaw)? _last;
    private (Vector3 Way, float Turn) _speed;

    private Camera? _camera;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Cameras;

    public float MinDistance { get; set; } = 1;

    public float MaxDistance { get; set; } = 5;

    /// <summary>Minimum pitch in degrees, at which the camera is closest.</summary>
    public float YMinLimit { get; set; } = 10;

    public float YMaxLimit { get; set; } = 45;

    /// <summary>Share of the remaining turn that the camera covers per second.</summary>
    public float Drag { get; set; } = 4;

    /// <summary>Whether the distance depends on the pitch.</summary>
    public bool Zoom { get; set; } = true;

    /// <summary>Offset of the camera in world space.</summary>
    public Vector3 PosOffset { get; set; }

    /// <summary>Additional minimum pitch, by yaw.</summary>
    public Curve? YMinCurve { get; set; }

    /// <summary>Shifts the picture without moving the camera.</summary>
    public Vector3 VisualOffset { get; set; }

    [Unused]
    public (float Yaw, float Pitch) InitialRotation => (0, YMinLimit);

    public float Distance { get; private set; }

    /// <summary>Metres that obstacles take from the distance.</summary>
    protected float DrawnIn { get; private set; }

    protected Camera? Camera => _camera ??= Get<Camera>();

    protected SceneObject? Target { get; private set; }

    /// <summary>Current pitch in degrees, and below it the yaw.</summary>
    protected float CurrentRotationX { get; private set; }

    protected float CurrentRotationY { get; private set; }

    /// <summary>Additional rotation around the camera's own axes.</summary>
    protected Vector3 RotationOffset { get; private set; }

    private Vector3 Backwards => Maths.Euler(CurrentRotationX, CurrentRotationY, 0).Rotate(-Vector3.UnitZ);

    public SceneObject? GetTarget() => Target;

    public virtual void SetTarget(SceneObject? target) => SetTarget(target, Vector3.Zero);

    /// <summary>Changes the target and keeps the rotation.</summary>
    public virtual void SwitchTarget(SceneObject? target) => Target = target;

    public virtual void SetTarget(SceneObject? target, Vector3 offset)
    {
        Target = target;
        RotationOffset = offset;
        Init();
    }

    public virtual void EnableOrbit() => Enabled = true;

    /// <summary>Stops moving the camera, so that other components can.</summary>
    public virtual void DisableOrbit() => Enabled = false;

    /// <summary>Turns smoothly to a yaw (x) and a pitch (y) in degrees; returns the pitch after clamping.</summary>
    public float SetRotation(float x, float y)
    {
        if (YMinCurve != null)
            _yMinOffset = YMinCurve.At(x);
        _targetRotationX = ClampAngle(y, YMinLimit + _yMinOffset, YMaxLimit);
        _targetRotationY = x;
        return _targetRotationX;
    }

    /// <summary>Turns at once; does not move the camera while the orbit is disabled.</summary>
    public float InstantRotation(float x, float y)
    {
        var pitch = SetRotation(x, y);
        (CurrentRotationX, CurrentRotationY) = (_targetRotationX, _targetRotationY);
        if (Enabled)
            Place();
        return pitch;
    }

    public void TurnWithAim(float yaw)
    {
        CurrentRotationY += yaw - _targetRotationY;
        _targetRotationY = yaw;
    }

    /// <summary>Sets the distance, from 0 (minimum) to 1 (maximum).</summary>
    public void SetDistance(float distanceFactor) => Distance = Maths.Lerp(MinDistance, MaxDistance, distanceFactor);

    /// <summary>Changes the limits with a transition of one second.</summary>
    public void SetNewDistance(float minDistance, float maxDistance, float minYDist, float maxYDist, Vector3 posOffset) =>
        StartRoutine(MoveLimits(minDistance, maxDistance, minYDist, maxYDist, posOffset));

    /// <summary>Clamps an angle after removing one full turn from values beyond 360 degrees.</summary>
    public static float ClampAngle(float angle, float min, float max)
    {
        if (angle < -360)
            angle += 360;
        if (angle > 360)
            angle -= 360;
        return Clamp(angle, min, max);
    }

    protected override void OnDisabled() => Camera?.ResetView();

    protected override void OnAfterFrame()
    {
        if (!Target.Exists())
            return;
        var part = Clock.Delta * Drag;
        CurrentRotationX = Maths.LerpAngle(CurrentRotationX, _targetRotationX, part);
        CurrentRotationY = Maths.LerpAngle(CurrentRotationY, _targetRotationY, part);
        if (Zoom)
            SetDistance((CurrentRotationX - YMinLimit + _yMinOffset) / (YMaxLimit - YMinLimit));
        Distance = Clamp(Distance, MinDistance, MaxDistance);
        AvoidWalls(Target.Position);
        Place();
        ShiftPicture(VisualOffset, Vector3.Zero);
    }

    /// <summary>Without offsets the view follows the camera object again.</summary>
    protected void ShiftPicture(Vector3 offset, Vector3 angles)
    {
        if (offset == Vector3.Zero && angles == Vector3.Zero)
            Camera?.ResetView();
        else
            Camera?.ShiftView(offset, angles);
    }

    private void Init()
    {
        SetRotation(0, YMinLimit);
        (CurrentRotationX, CurrentRotationY) = (_targetRotationX, _targetRotationY);
        SetDistance((CurrentRotationX - YMinLimit + _yMinOffset) / (YMaxLimit - YMinLimit));
        (_last, DrawnIn) = (null, 0);
        Place();
    }

    /// <summary>Shortens the distance in front of obstacles. The camera foresees those that a turn or the target's movement will bring, and
    /// comes closer evenly until they are there.</summary>
    private void AvoidWalls(Vector3 target)
    {
        UpdateSpeed(target);
        // A tank that drives against a wall doesn't get behind it.
        var way = _speed.Way * FindFreeShare(target, _speed.Way * ForesightTime);
        var (wanted, approach) = (Distance, 0f);
        var taken = wanted - FindFreeDistance(target, CurrentRotationY, wanted);
        var most = taken;
        for (var step = 1; step <= ForesightSteps; step++)
        {
            var time = ForesightTime * step / ForesightSteps;
            var then = wanted - FindFreeDistance(target + (way * time), CurrentRotationY + (_speed.Turn * time), wanted);
            (most, approach) = (MathF.Max(most, then), MathF.Max(approach, (then - DrawnIn) * MathF.Min(Clock.Delta / time, 1)));
        }
        // Begins slowly to leave a near tank, which would seem to shrink suddenly.
        DrawnIn += most > DrawnIn ? approach : MathF.Max(most - DrawnIn, DrawnIn - wanted - 1) * Clock.Delta * ReleaseRate;
        DrawnIn = MathF.Max(MathF.Min(DrawnIn, wanted), taken);
        Distance = wanted - DrawnIn;
    }

    private void UpdateSpeed(Vector3 target)
    {
        var (place, yaw) = _last ?? (target, CurrentRotationY);
        var (way, turn) = (target - place, Maths.DeltaAngle(yaw, CurrentRotationY));
        if (_last == null || way.Length() > Leap)
            (_speed, DrawnIn) = (default, 0);
        else if (Clock.Delta > 0)
            _speed = (
                Maths.Lerp(_speed.Way, way / Clock.Delta, Clock.Delta * SpeedRate),
                Maths.Lerp(_speed.Turn, Math.Clamp(turn / Clock.Delta, -MaxTurn, MaxTurn), Clock.Delta * SpeedRate));
        _last = (target, CurrentRotationY);
    }

    /// <summary>Returns the distance at which the camera would be in front of all obstacles.</summary>
    private float FindFreeDistance(Vector3 target, float yaw, float wanted) =>
        wanted * FindFreeShare(target, (Maths.Euler(CurrentRotationX, yaw, 0).Rotate(-Vector3.UnitZ) * wanted) + PosOffset - _nearest);

    /// <summary>Returns the share of a way above the tank that is free of obstacles, from 0 to 1.</summary>
    private float FindFreeShare(Vector3 target, Vector3 way)
    {
        var length = way.Length();
        return length > 0 ? Host.Get<PhysicsWorld>().MoveSphere(
            target + _nearest, Radius, way / length, length, IgnoreMask, Slimmest) / length : 1;
    }

    private void Place()
    {
        if (!Target.Exists())
            return;
        var share = DrawnIn > 0 ? Distance / (Distance + DrawnIn) : 1;
        var position = Target.Position + (Backwards * Distance) + Vector3.Lerp(_nearest, PosOffset, share);
        Object.SetPose(
            position, Maths.Euler(CurrentRotationX + ((1 - share) * CloseTilt), CurrentRotationY, 0) * Maths.Euler(RotationOffset));
    }

    private IEnumerator MoveLimits(float minDistance, float maxDistance, float minYDist, float maxYDist, Vector3 posOffset)
    {
        var from = (MinDistance, MaxDistance, YMinLimit, YMaxLimit, PosOffset);
        for (var elapsed = 0f; elapsed < 1;)
        {
            elapsed += Clock.Delta;
            var part = _transition.At(elapsed);
            MinDistance = Maths.Lerp(from.MinDistance, minDistance, part);
            MaxDistance = Maths.Lerp(from.MaxDistance, maxDistance, part);
            YMinLimit = Maths.Lerp(from.YMinLimit, minYDist, part);
            YMaxLimit = Maths.Lerp(from.YMaxLimit, maxYDist, part);
            PosOffset = Maths.Lerp(from.PosOffset, posOffset, part);
            yield return Wait.EndOfFrame;
        }
        (MinDistance, MaxDistance, YMinLimit, YMaxLimit, PosOffset) = (minDistance, maxDistance, minYDist, maxYDist, posOffset);
    }

    /// <summary>Unlike Math.Clamp it accepts min > max, and then returns one of them.</summary>
    private static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;
}
