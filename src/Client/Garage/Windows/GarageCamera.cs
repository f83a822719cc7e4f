using System.Collections;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>Garage camera: orbits the tank by dragging, zooms by pinch or mouse wheel, and moves slowly when idle. The background turns
/// with it.</summary>
public sealed class GarageCamera : Orbitable
{
    private const float InitialYaw = 236;
    private const float InitialPitch = 4.5f;
    private const float FovMin = 23;
    private const float FovMax = 42;
    private const float TransitionTime = 0.4f;

    /// <summary>Degrees of zoom per step of the mouse wheel, and the time constant of its smoothing in seconds.</summary>
    private const float WheelZoom = 2.5f;
    private const float WheelTime = 0.1f;
    private const float IdleTime = 5;
    private const float StrollWidth = 16;
    private const float StrollSpeed = 5;

    private const float VerticalPitch = 89;

    /// <summary>Height that is kept free for the title, relative to the picture's.</summary>
    private const float TitleHeight = 0.11f;

    /// <summary>Maximum rotation per frame in degrees.</summary>
    private const float MaxTurn = 30;

    private static readonly Curve _transition = Curve.Ease(0, 1, TransitionTime);

    private float _fov = FovMax;
    private float _wheelWay;
    private float _tilt;
    private Vector2 _step;
    private float _usualSteepness = 40;
    private bool _isAbove;
    private double _idleTimer;
    private Framing _framing;
    private Vector3[] _outline = [];
    private Renderer[] _pieces = [];
    private Vector3? _room;
    private Routine? _shift;
    private Routine? _zoom;

    /// <summary>Horizontal angle in degrees.</summary>
    public float Yaw { get; private set; } = InitialYaw;

    public float Pitch { get; private set; } = InitialPitch;

    /// <summary>Background objects that turn with the camera.</summary>
    public required SceneObject Surroundings { get; init; }

    public required TouchDrag TouchDrag { get; init; }

    /// <summary>Position of the tank in the picture; changes are animated.</summary>
    public Framing Framed
    {
        get => _framing;
        set
        {
            if (Display.Current.FromRight)
                value = value.Mirror();
            if (_framing == value)
                return;
            _framing = value;
            ResetFov();
            _shift?.Stop();
            _shift = StartRoutine(Shift(VisualOffset, _tilt, _step));
            LookFromFront();
        }
    }

    /// <summary>Sets the view angles until the player turns the tank.</summary>
    public void LookFrom(float yaw, float pitch)
    {
        // Takes the shorter direction.
        Yaw += Maths.DeltaAngle(Yaw, yaw);
        (Pitch, _idleTimer) = (pitch, 0);
    }

    public void LookFromFront()
    {
        _isAbove = false;
        LookFrom(_framing.Yaw, InitialPitch);
    }

    /// <summary>Vertical view, with the gun pointing to the right.</summary>
    public void LookFromAbove()
    {
        _isAbove = true;
        LookFrom(_framing.Yaw, VerticalPitch);
    }

    /// <summary>Sets the distance for a tank and resets the zoom, since the gun of the next tank might be hidden by panels. The first tank
    /// is shown without a transition.</summary>
    public void StandBefore(TankData.CamDistance tank, TankModel model, bool isFirst)
    {
        var hull = new Vector3(model.Design.Hull.Width / 2, model.Design.Hull.Height, model.Design.Hull.Length / 2);
        _outline =
        [
            hull, hull * new Vector3(-1, 1, 1), hull * new Vector3(1, 1, -1), hull * new Vector3(-1, 1, -1),
            model.Design.TurretPlace + model.Muzzle.LocalPosition,
        ];
        _pieces = model.Renderers;
        _usualSteepness = tank.MaxYDistance;
        if (isFirst)
            (MinDistance, MaxDistance, YMinLimit, YMaxLimit, PosOffset, _room) =
                (tank.MinDistance, tank.MaxDistance, tank.MinYDistance, tank.MaxYDistance, tank.PosOffset, null);
        else
            SetNewDistance(tank.MinDistance, tank.MaxDistance, tank.MinYDistance, tank.MaxYDistance, tank.PosOffset);
        ResetFov();
    }

    public void ResetFov()
    {
        if (Camera is not { ActiveInScene: true, Enabled: true })
            return;
        _wheelWay = 0;
        _zoom?.Stop();
        _zoom = StartRoutine(Widen());
    }

    protected override void OnStart()
    {
        Drag = 8;
        InstantRotation(Yaw = _framing.Yaw, Pitch);
        (VisualOffset, _tilt, _step, _fov) = (_framing.Offset, GetTilt(), _framing.Step, _framing.Width);
    }

    protected override void OnAfterFrame()
    {
        TrackTouches();
        YMaxLimit = _isAbove ? VerticalPitch : MathF.Min(YMaxLimit, _usualSteepness);
        SetRotation(Yaw, Pitch);
        base.OnAfterFrame();
        Camera!.FieldOfView = _fov;
        Object.Position += Maths.Euler(0, CurrentRotationY, 0).Rotate(new Vector3(0, _step.Y, -_step.X) * Distance);
        var offset = VisualOffset * (Distance * (1 + _step.X));
        ShiftPicture(offset, new(_tilt, 0, 0));
        var room = FindRoom();
        _room = _room is { } last ? Maths.Lerp(last, room, Clock.Delta * Drag) : room;
        ShiftPicture(offset + _room.Value, new(_tilt, 0, 0));
        Surroundings.LocalRotation = Maths.Euler(0, CurrentRotationY, 0);
    }

    /// <summary>Horizontal shift and additional distance that keep the whole tank between the panels and below the title.</summary>
    private Vector3 FindRoom()
    {
        if (_framing.Margins is not { } margins || _outline.Length == 0)
            return default;
        var slope = MathF.Tan(_framing.Width * Maths.ToRadians / 2);
        var (left, right) = (slope * ((2 * margins.Left) - Camera!.Breadth), slope * (Camera.Breadth - (2 * margins.Right)));
        var (least, most) = (float.NegativeInfinity, float.PositiveInfinity);
        foreach (var point in _outline)
        {
            var seen = Vector3.Transform(Target!.Position + point, Camera.View);
            least = MathF.Max(least, (left * -seen.Z) - seen.X);
            most = MathF.Min(most, (right * -seen.Z) - seen.X);
        }
        var back = MathF.Max(0, (least - most) / (right - left));
        var ground = Vector3.Transform(Target!.Position, Camera.View);
        var top = slope * ((Camera.Breadth / Camera.Aspect) - (2 * TitleHeight));
        foreach (var piece in _pieces.Where(static piece => piece.ActiveInScene))
        {
            var seen = Vector3.Transform(piece.Bounds.Center with { Y = piece.Bounds.Max.Y }, Camera.View);
            back = MathF.Max(back, (seen.Y + (top * seen.Z)) / (top + (ground.Y / ground.Z)));
        }
        return new(MathF.Min(MathF.Max(0, least + (left * back)), most + (right * back)), -back * ground.Y / ground.Z, -back);
    }

    private void TrackTouches()
    {
        // The view from above is fixed, since the tech tree is aligned with the gun.
        if (_isAbove)
            return;
        _wheelWay -= TouchDrag.Wheel * WheelZoom;
        if (MathF.Abs(_wheelWay) > 0.01f)
        {
            var step = _wheelWay * MathF.Min(1, Clock.Delta / WheelTime);
            (_fov, _wheelWay) = (Math.Clamp(_fov + step, FovMin, FovMax), _wheelWay - step);
        }
        if (TouchDrag is { IsDragging: true, Fingers: [var first, var second, ..] })
        {
            var before = Vector2.Distance(first.LastPosition, second.LastPosition);
            var after = Vector2.Distance(first.LastPosition + first.InputDelta, second.LastPosition + second.InputDelta);
            const float range = FovMax - FovMin;
            _fov = Math.Clamp(_fov + ((before - after) * MathF.Abs(range - _fov) / (2 * range)), FovMin, FovMax);
        }
        else if (TouchDrag is { IsDragging: true, InputDelta: var way } && way != default)
        {
            Yaw += Math.Clamp(way.X * 2, -MaxTurn, MaxTurn);
            Pitch = SetRotation(Yaw, Pitch - Math.Clamp(way.Y, -MaxTurn, MaxTurn));
            _idleTimer = 0;
        }
        _idleTimer += Clock.Delta;
        if (_idleTimer > IdleTime)
            Stroll();
    }

    /// <summary>Idle movement in front of the tank.</summary>
    private void Stroll()
    {
        var goal = _framing.Yaw + (StrollWidth * (float)Math.Sin((_idleTimer - IdleTime) / StrollWidth));
        Yaw += Math.Clamp(Maths.DeltaAngle(Yaw, goal), -StrollSpeed * Clock.Delta, StrollSpeed * Clock.Delta);
    }

    private IEnumerator Widen()
    {
        for (var elapsed = 0f; elapsed < TransitionTime;)
        {
            elapsed += Clock.Delta;
            _fov = Maths.Lerp(_fov, _framing.Width, _transition.At(elapsed));
            yield return null;
        }
        _fov = _framing.Width;
    }

    /// <summary>On taller windows the tilt is larger, to keep the distance from the top edge.</summary>
    private float GetTilt()
    {
        var more = _framing.Tilt > 0 && Camera != null ? (Camera.Breadth / Camera.Aspect) - 1 : 0;
        return _framing.Tilt + (MathF.Atan(more * MathF.Tan(_framing.Width * Maths.ToRadians / 2)) / Maths.ToRadians);
    }

    private IEnumerator Shift(Vector3 offset, float tilt, Vector2 step)
    {
        for (var elapsed = 0f; elapsed < TransitionTime;)
        {
            elapsed += Clock.Delta;
            var part = _transition.At(elapsed);
            VisualOffset = Maths.Lerp(offset, _framing.Offset, part);
            _tilt = Maths.Lerp(tilt, GetTilt(), part);
            _step = Vector2.Lerp(step, _framing.Step, part);
            yield return null;
        }
    }

    /// <summary>Composition of the picture. Offset: position of the tank to the right and up, per metre of distance. Tilt: upward tilt in
    /// degrees. Step: movement of the camera backwards and up, per metre of distance. Yaw: initial angle. Width: field of view. Margins:
    /// what the interface covers on the left and right, relative to the picture's height.</summary>
    public readonly record struct Framing(
        Vector3 Offset, float Tilt, Vector2 Step = default, float Yaw = InitialYaw, float Width = FovMax,
        (float Left, float Right)? Margins = null)
    {
        /// <summary>Mirrors the composition for right-to-left languages, without turning the tank.</summary>
        public Framing Mirror() =>
            this with { Offset = Offset with { X = -Offset.X }, Margins = Margins is { } margins ? (margins.Right, margins.Left) : null };
    }
}
