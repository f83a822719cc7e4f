using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Tracks touches that start beside the controls, or the mouse while its button is held and it isn't captured. A short touch
/// without movement is a tap.</summary>
public sealed class TouchDrag : Component, ITouchDrag
{
    private const double TapTime = 0.2;
    private const int MouseId = -1;

    private readonly List<Finger> _fingers = [];
    private ScreenPoints _points = null!;
    private float _dragMod = 1;
    private bool _isControlUsed;

    public event Action<Vector2>? TapHappened;

    public event Action? PressureHappened;

    /// <summary>Scale of <see cref="Finger.InputDelta"/>, per inch of movement.</summary>
    public float DragFactor { get; init; } = 0.4f;

    /// <summary>Share of <see cref="DragFactor"/> that applies to the mouse, which moves farther than a finger.</summary>
    public float MouseShare { get; init; } = 1;

    /// <summary>Areas in which no drag may start, while they are active.</summary>
    public List<Widget> IgnoreRects { get; } = [];

    /// <summary>Whether to track more than one finger.</summary>
    public bool MultiTouch { get; init; }

    /// <summary>Maximum movement of a tap, in pixels.</summary>
    public float TapTolerance { get; init; } = 0.1f;

    /// <summary>Pressure above which <see cref="PressureHappened"/> is raised.</summary>
    public float MinimumPressureToFire { get; set; } = 5;

    public bool IsDragging => _fingers.Exists(static finger => !finger.IsLifted);

    /// <summary>Tracked fingers, in the order in which they touched the screen, with those that were lifted in this frame.</summary>
    public IReadOnlyList<Finger> Fingers => _fingers;

    public Vector2 InputDelta => _fingers.Count > 0 ? _fingers[0].InputDelta : default;

    /// <summary>Steps of the mouse wheel in this frame; 0 while the pointer is over a control.</summary>
    public float Wheel =>
        Host.Get<Devices>() is { Wheel.Y: not 0 and var notches } devices && !_points.UIClick(devices.MousePosition, checkTag: true)
            ? notches
            : 0;

    public double StartedMovingTime => _fingers.Count > 0 ? _fingers[0].StartedMovingTime : 0;

    protected override void OnCreated() => _points = new ScreenPoints(Host);

    /// <summary>Reads the touches before anything acts on them in this frame.</summary>
    protected override void OnEnabled()
    {
        Host.Get<Display>().Used += OnControlUsed;
        Host.Hook(FramePhase.Input, ReadTouches);
    }

    protected override void OnDisabled()
    {
        Host.Get<Display>().Used -= OnControlUsed;
        Host.Unhook(FramePhase.Input, ReadTouches);
        _fingers.Clear();
    }

    private void ReadTouches()
    {
        var devices = Host.Get<Devices>();
        var dots = Host.Get<Display>().DotsPerInch;
        _dragMod = DragFactor * (devices.Touches.Count > 0 ? 1 : MouseShare) / (dots > 0 ? dots : 160);
        _fingers.RemoveAll(static finger => finger.IsLifted);
        if (devices.Touches.Count > 0)
            TrackTouches(devices.Touches);
        else
            TrackMouse(devices);
        _isControlUsed = false;
    }

    private void OnControlUsed(Control control) => _isControlUsed = true;

    private void TrackTouches(IReadOnlyList<Touch> touches)
    {
        Find(MouseId)?.IsLifted = true;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            // In a slow frame, a touch may also have moved and ended since it began.
            var start = touch.Position - touch.Delta;
            var finger = touch.Began < Clock.UnscaledTime ? Find(touch.Id)
                : !ScreenPoints.InsideRects(IgnoreRects, start) && !_points.UIClick(start, checkTag: true) && (!IsDragging || MultiTouch)
                    ? Begin(start, touch.Id)
                : null;
            if (finger == null)
                continue;
            finger.Pressure = touch.Pressure;
            Move(finger, touch.Position, touch.Delta != default);
            CheckPressure(finger);
            if (touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled))
                continue;
            finger.IsLifted = true;
            if (touch.Phase == TouchPhase.Ended)
                CheckTap(finger);
        }
    }

    /// <summary>A press on a control starts a drag only after the pointer has left it.</summary>
    private void TrackMouse(Devices devices)
    {
        var (isFree, finger) = (!devices.IsMouseCaught, Find(MouseId));
        var isHeld = isFree && devices.IsHeld(MouseButton.Left);
        if (finger != null && isFree)
            Move(finger, devices.MousePosition, moved: true);
        // A click within one frame is already released here, and may have closed the control that it was meant for.
        else if (finger == null && (isHeld || (isFree && devices.IsPressed(MouseButton.Left))) && !_isControlUsed
            && !_points.UIClick(devices.MousePosition, checkTag: true))
            finger = Begin(devices.MousePosition, MouseId);
        if (isHeld || finger == null)
            return;
        finger.IsLifted = true;
        CheckTap(finger);
    }

    private Finger? Find(int id)
    {
        foreach (var finger in _fingers)
        {
            if (finger.TrackId == id && !finger.IsLifted)
                return finger;
        }
        return null;
    }

    private Finger Begin(Vector2 position, int id)
    {
        var finger = new Finger(id, position, Clock.UnscaledTime);
        _fingers.Add(finger);
        return finger;
    }

    private void Move(Finger finger, Vector2 position, bool moved)
    {
        if (moved && finger.StartedMovingTime == 0)
            finger.StartedMovingTime = Clock.UnscaledTime;
        finger.InputDelta = (position - finger.LastPosition) * _dragMod;
        finger.LastPosition = position;
    }

    private void CheckPressure(Finger finger)
    {
        if (finger.Pressure > MinimumPressureToFire && !_points.UIClick(finger.LastPosition))
            PressureHappened?.Invoke();
    }

    private void CheckTap(Finger finger)
    {
        if (Vector2.Distance(finger.LastPosition, finger.StartPosition) < TapTolerance
            && Clock.UnscaledTime - finger.StartTime < TapTime
            && !_points.UIClick(finger.LastPosition))
            TapHappened?.Invoke(finger.LastPosition);
    }

    /// <summary>A tracked finger; the mouse has id -1.</summary>
    public sealed class Finger(int trackId, Vector2 startPosition, double startTime)
    {
        public int TrackId { get; } = trackId;

        public Vector2 StartPosition { get; } = startPosition;

        /// <summary>Times are unscaled game time in seconds.</summary>
        public double StartTime { get; } = startTime;

        /// <summary>0 until the first movement.</summary>
        public double StartedMovingTime { get; internal set; }

        public Vector2 LastPosition { get; internal set; } = startPosition;

        /// <summary>Movement in this frame, independent of the screen's pixel density.</summary>
        public Vector2 InputDelta { get; internal set; }

        public float Pressure { get; internal set; }

        /// <summary>True in the frame in which the finger has left the screen; its last movement still counts.</summary>
        internal bool IsLifted { get; set; }
    }
}
