using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Cameras;

/// Circles a target: turns and tilts smoothly, and comes nearer where something stands behind the target. It sits on the
/// object of the camera that it moves.
public class Orbitable : Component
{
    /// What can hide the target: neither tanks nor the interface, nor what shells fly over.
    public const int IgnoreMask = unchecked((int)0xFFD7FADB);

    /// How many degrees it looks further down the closer it is, so that the target stays in the picture.
    private const float CloseTilt = 18;

    /// The room that it needs around itself.
    private const float Radius = 0.7f;

    /// Trunks and poles hide little, and nothing for long.
    public const float Slimmest = 1;

    /// The part of the way that it goes in a second: nearer to what it only might run into, and back once nothing is near.
    private const float ApproachRate = 12;
    private const float ReleaseRate = 2.5f;

    /// So many seconds it looks ahead of a turn, and at most so many degrees.
    private const float Foresight = 0.3f;
    private const float MostForeseen = 60;

    /// From the target to where it would end up if there were no room at all: high above the hatch, where it looks over hedges
    /// and past the turret.
    private static readonly Vector3 _nearest = new(0, 2, 0);

    private static readonly Curve _transition = Curve.Ease(0, 1, 1);

    private float _targetRotationX;
    private float _targetRotationY;
    private float _yMinOffset;
    private float _lastYaw;
    private float _turning;

    private Camera? _camera;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Cameras;

    public float MinDistance { get; set; } = 1;

    public float MaxDistance { get; set; } = 5;

    /// The lowest pitch in degrees; there the camera is nearest.
    public float YMinLimit { get; set; } = 10;

    public float YMaxLimit { get; set; } = 45;

    /// How much of the way to the wanted turn it goes in a second.
    public float Drag { get; set; } = 4;

    /// Whether the distance follows the pitch.
    public bool Zoom { get; set; } = true;

    /// Added to the place on the orbit, along the world's axes.
    public Vector3 PosOffset { get; set; }

    /// From the yaw to an extra lower limit of the pitch.
    public Curve? YMinCurve { get; set; }

    /// Shifts the picture without moving the camera.
    public Vector3 VisualOffset { get; set; }

    public (float Yaw, float Pitch) InitialRotation => (0, YMinLimit);

    public float Distance { get; private set; }

    /// How much nearer it is because of walls.
    protected float DrawnIn { get; private set; }

    protected Camera? Camera => _camera ??= Get<Camera>();

    protected SceneObject? Target { get; private set; }

    /// The pitch and the yaw that are seen now.
    protected float CurrentRotationX { get; private set; }

    protected float CurrentRotationY { get; private set; }

    /// Turns the camera about its own axes after it was placed.
    protected Vector3 RotationOffset { get; private set; }

    private Vector3 Backwards => Maths.Euler(CurrentRotationX, CurrentRotationY, 0).Rotate(-Vector3.UnitZ);

    public SceneObject? GetTarget() => Target;

    public virtual void SetTarget(SceneObject? target) => SetTarget(target, Vector3.Zero);

    /// Follows another target from where it is.
    public virtual void SwitchTarget(SceneObject? target) => Target = target;

    public virtual void SetTarget(SceneObject? target, Vector3 offset)
    {
        Target = target;
        RotationOffset = offset;
        Init();
    }

    public virtual void EnableOrbit() => Enabled = true;

    /// Leaves the camera where it is, for others to move it.
    public virtual void DisableOrbit() => Enabled = false;

    /// Turns smoothly to a yaw and a pitch; answers the pitch within its limits.
    public float SetRotation(float x, float y)
    {
        if (YMinCurve != null)
            _yMinOffset = YMinCurve.At(x);
        _targetRotationX = ClampAngle(y, YMinLimit + _yMinOffset, YMaxLimit);
        _targetRotationY = x;
        return _targetRotationX;
    }

    /// Turns at once, unless others move the camera.
    public float InstantRotation(float x, float y)
    {
        var pitch = SetRotation(x, y);
        (CurrentRotationX, CurrentRotationY) = (_targetRotationX, _targetRotationY);
        if (Enabled)
            Place();
        return pitch;
    }

    /// From 0, as near as can be, to 1.
    public void SetDistance(float distanceFactor) => Distance = Maths.Lerp(MinDistance, MaxDistance, distanceFactor);

    /// Moves to other limits within a second.
    public void SetNewDistance(float minDistance, float maxDistance, float minYDist, float maxYDist, Vector3 posOffset) =>
        StartRoutine(MoveLimits(minDistance, maxDistance, minYDist, maxYDist, posOffset));

    /// Takes one full turn off an angle that has more, and keeps it within limits.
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

    /// Without a shift the picture follows the camera, whoever moves it.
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

    /// It keeps away from the wall behind it, and comes nearer in time for the one that a turn leads to: so no turn throws it
    /// forward.
    private void AvoidWalls(SceneObject target)
    {
        if (Clock.Delta > 0)
            _turning = Maths.Lerp(_turning, Maths.DeltaAngle(_lastYaw, CurrentRotationY) / Clock.Delta, Clock.Delta * ApproachRate);
        _lastYaw = CurrentRotationY;
        var wanted = Distance;
        var room = RoomBehind(target, 0, wanted);
        var soft = room;
        for (var part = 0.25f; part <= 1 && MathF.Abs(_turning) > 5; part += 0.25f)
        {
            var aside = Math.Clamp(_turning * Foresight, -MostForeseen, MostForeseen) * part;
            soft = MathF.Min(soft, Maths.Lerp(RoomBehind(target, aside, wanted), wanted, part * 0.8f));
        }
        DrawnIn = Maths.Lerp(DrawnIn, wanted - soft, Clock.Delta * (wanted - soft > DrawnIn ? ApproachRate : ReleaseRate));
        DrawnIn = MathF.Max(DrawnIn, wanted - room);
        Distance = wanted - DrawnIn;
    }

    private float RoomBehind(SceneObject target, float aside, float wanted)
    {
        var way = (Maths.Euler(CurrentRotationX, CurrentRotationY + aside, 0).Rotate(-Vector3.UnitZ) * wanted) + PosOffset - _nearest;
        var length = way.Length();
        return length > 0 ? Host.Get<PhysicsWorld>().MoveSphere(target.Position + _nearest, Radius, way / length, length, IgnoreMask, Slimmest) / length * wanted : wanted;
    }

    private void Place()
    {
        if (!Target.Exists())
            return;
        var share = DrawnIn > 0 ? Distance / (Distance + DrawnIn) : 1;
        var position = Target.Position + (Backwards * Distance) + Vector3.Lerp(_nearest, PosOffset, share);
        Object.SetPose(position, Maths.Euler(CurrentRotationX + ((1 - share) * CloseTilt), CurrentRotationY, 0) * Maths.Euler(RotationOffset));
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

    /// Where the limits cross, a value between them takes the upper one.
    private static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;
}
