using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Cameras;

/// <summary>Circles a target: turns and tilts smoothly, and comes nearer where something stands behind the target. It sits on the
/// object of the camera that it moves.</summary>
public class Orbitable : Component
{
    /// <summary>What can hide the target: neither tanks nor the interface, nor what shells fly over.</summary>
    public const int IgnoreMask = unchecked((int)0xFFD7FADB);

    /// <summary>How many degrees it looks further down the closer it is, so that the target stays in the picture.</summary>
    private const float CloseTilt = 18;

    /// <summary>The room that it needs around itself.</summary>
    private const float Radius = 0.7f;

    /// <summary>Trunks and poles hide little, and nothing for long.</summary>
    public const float Slimmest = 1;

    /// <summary>The part of the way that it goes in a second: nearer to what it only might run into, and back once nothing is
    /// near.</summary>
    private const float ApproachRate = 12;
    private const float ReleaseRate = 2.5f;

    /// <summary>So many seconds it looks ahead of a turn, and at most so many degrees.</summary>
    private const float Foresight = 0.3f;
    private const float MostForeseen = 60;

    /// <summary>From the target to where it would end up if there were no room at all: high above the hatch, where it looks over hedges
    /// and past the turret.</summary>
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

    /// <summary>The lowest pitch in degrees; there the camera is nearest.</summary>
    public float YMinLimit { get; set; } = 10;

    public float YMaxLimit { get; set; } = 45;

    /// <summary>How much of the way to the wanted turn it goes in a second.</summary>
    public float Drag { get; set; } = 4;

    /// <summary>Whether the distance follows the pitch.</summary>
    public bool Zoom { get; set; } = true;

    /// <summary>Added to the place on the orbit, along the world's axes.</summary>
    public Vector3 PosOffset { get; set; }

    /// <summary>From the yaw to an extra lower limit of the pitch.</summary>
    public Curve? YMinCurve { get; set; }

    /// <summary>Shifts the picture without moving the camera.</summary>
    public Vector3 VisualOffset { get; set; }

    [Unused]
    public (float Yaw, float Pitch) InitialRotation => (0, YMinLimit);

    public float Distance { get; private set; }

    /// <summary>How much nearer it is because of walls.</summary>
    protected float DrawnIn { get; private set; }

    protected Camera? Camera => _camera ??= Get<Camera>();

    protected SceneObject? Target { get; private set; }

    /// <summary>The pitch and the yaw that are seen now.</summary>
    protected float CurrentRotationX { get; private set; }

    protected float CurrentRotationY { get; private set; }

    /// <summary>Turns the camera about its own axes after it was placed.</summary>
    protected Vector3 RotationOffset { get; private set; }

    private Vector3 Backwards => Maths.Euler(CurrentRotationX, CurrentRotationY, 0).Rotate(-Vector3.UnitZ);

    public SceneObject? GetTarget() => Target;

    public virtual void SetTarget(SceneObject? target) => SetTarget(target, Vector3.Zero);

    /// <summary>Follows another target from where it is.</summary>
    public virtual void SwitchTarget(SceneObject? target) => Target = target;

    public virtual void SetTarget(SceneObject? target, Vector3 offset)
    {
        Target = target;
        RotationOffset = offset;
        Init();
    }

    public virtual void EnableOrbit() => Enabled = true;

    /// <summary>Leaves the camera where it is, for others to move it.</summary>
    public virtual void DisableOrbit() => Enabled = false;

    /// <summary>Turns smoothly to a yaw and a pitch; answers the pitch within its limits.</summary>
    public float SetRotation(float x, float y)
    {
        if (YMinCurve != null)
            _yMinOffset = YMinCurve.At(x);
        _targetRotationX = ClampAngle(y, YMinLimit + _yMinOffset, YMaxLimit);
        _targetRotationY = x;
        return _targetRotationX;
    }

    /// <summary>Turns at once, unless others move the camera.</summary>
    public float InstantRotation(float x, float y)
    {
        var pitch = SetRotation(x, y);
        (CurrentRotationX, CurrentRotationY) = (_targetRotationX, _targetRotationY);
        if (Enabled)
            Place();
        return pitch;
    }

    /// <summary>From 0, as near as can be, to 1.</summary>
    public void SetDistance(float distanceFactor) => Distance = Maths.Lerp(MinDistance, MaxDistance, distanceFactor);

    /// <summary>Moves to other limits within a second.</summary>
    public void SetNewDistance(float minDistance, float maxDistance, float minYDist, float maxYDist, Vector3 posOffset) =>
        StartRoutine(MoveLimits(minDistance, maxDistance, minYDist, maxYDist, posOffset));

    /// <summary>Takes one full turn off an angle that has more, and keeps it within limits.</summary>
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

    /// <summary>Without a shift the picture follows the camera, whoever moves it.</summary>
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

    /// <summary>It keeps away from the wall behind it, and comes nearer in time for the one that a turn leads to: so no turn throws it
    /// forward.</summary>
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
        return length > 0 ? Host.Get<PhysicsWorld>().MoveSphere(
            target.Position + _nearest, Radius, way / length, length, IgnoreMask, Slimmest) / length * wanted : wanted;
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

    /// <summary>Where the limits cross, a value between them takes the upper one.</summary>
    private static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;
}
