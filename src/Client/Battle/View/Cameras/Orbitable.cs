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

    /// <summary>Share of the distance that the camera covers per second towards the target when an obstacle is near, and back
    /// again.</summary>
    private const float ApproachRate = 12;
    private const float ReleaseRate = 2.5f;

    /// <summary>How far the camera looks ahead while it turns or its target moves: in seconds, and the maxima in degrees and
    /// metres.</summary>
    private const float ForesightTime = 0.3f;
    private const float MaxForesightAngle = 60;
    private const float MaxForesightWay = 12;

    /// <summary>Offset from the target at which the camera ends up without any room: above the hatch, with a view over hedges and the
    /// turret.</summary>
    private static readonly Vector3 _nearest = new(0, 2, 0);

    private static readonly Curve _transition = Curve.Ease(0, 1, 1);

    private float _targetRotationX;
    private float _targetRotationY;
    private float _yMinOffset;
    private float _lastYaw;
    private float _turning;
    private Vector3 _lastPlace;
    private Vector3 _movement;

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

    /// <summary>Changes the target and moves there smoothly.</summary>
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
        AvoidWalls(Target);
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
        DrawnIn = 0;
        Place();
    }

    /// <summary>Shortens the distance in front of obstacles. Also checks where a turn and the target's movement lead to, so that the
    /// camera doesn't jump.</summary>
    private void AvoidWalls(SceneObject target)
    {
        if (Clock.Delta > 0)
        {
            _turning = Maths.Lerp(_turning, Maths.DeltaAngle(_lastYaw, CurrentRotationY) / Clock.Delta, Clock.Delta * ApproachRate);
            _movement = Maths.Lerp(_movement, (target.Position - _lastPlace) / Clock.Delta, Clock.Delta * ApproachRate);
        }
        (_lastYaw, _lastPlace) = (CurrentRotationY, target.Position);
        var wanted = Distance;
        var room = RoomBehind(target.Position, 0, wanted);
        var soft = room;
        var way = _movement * ForesightTime;
        // Nothing drives that fast: the target was moved to another place.
        if (way.Length() > MaxForesightWay)
            way = _movement = Vector3.Zero;
        // A tank that drives against a wall doesn't get behind it.
        way *= FindFreeShare(target.Position, way);
        for (var part = 0.25f; part <= 1 && (MathF.Abs(_turning) > 5 || way.Length() > 0.3f); part += 0.25f)
        {
            var aside = Math.Clamp(_turning * ForesightTime, -MaxForesightAngle, MaxForesightAngle) * part;
            soft = MathF.Min(soft, Maths.Lerp(RoomBehind(target.Position + (way * part), aside, wanted), wanted, part * 0.8f));
        }
        DrawnIn = Maths.Lerp(DrawnIn, wanted - soft, Clock.Delta * (wanted - soft > DrawnIn ? ApproachRate : ReleaseRate));
        DrawnIn = MathF.Max(DrawnIn, wanted - room);
        Distance = wanted - DrawnIn;
    }

    private float RoomBehind(Vector3 target, float aside, float wanted)
    {
        var way = (Maths.Euler(CurrentRotationX, CurrentRotationY + aside, 0).Rotate(-Vector3.UnitZ) * wanted) + PosOffset - _nearest;
        return FindFreeShare(target, way) * wanted;
    }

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
