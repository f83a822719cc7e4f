using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Follows the fingers that touch the screen beside the controls, or the free mouse while its button is held. A short touch
/// that stays in place is a tap.</summary>
public sealed class TouchDrag : Component, ITouchDrag
{
    private const double TapTime = 0.2;
    private const int MouseId = 0;

    private readonly List<Finger> _fingers = [];
    private ScreenPoints _points = null!;
    private float _dragMod = 1;
    private bool _isControlUsed;

    public event Action<Vector2>? TapHappened;

    public event Action? PressureHappened;

    /// <summary>What an inch of movement counts.</summary>
    public float DragFactor { get; init; } = 0.4f;

    /// <summary>Where no drag may start, as long as they are there.</summary>
    public List<Widget> IgnoreRects { get; } = [];

    /// <summary>Also follows the fingers after the first one.</summary>
    public bool MultiTouch { get; init; }

    /// <summary>Pixels that a tap may move.</summary>
    public float TapTolerance { get; init; } = 0.1f;

    /// <summary>What is pressed harder fires.</summary>
    public float MinimumPressureToFire { get; set; } = 5;

    public bool IsDragging { get; private set; }

    /// <summary>In the order in which they came down.</summary>
    public IReadOnlyList<Finger> Fingers => _fingers;

    public Vector2 InputDelta => _fingers.Count > 0 ? _fingers[0].InputDelta : default;

    /// <summary>Notches that the wheel was turned in this frame, where a drag could begin.</summary>
    public float Wheel =>
        Host.Get<Devices>() is { Wheel.Y: not 0 and var notches } devices && !_points.UIClick(devices.MousePosition, checkTag: true)
            ? notches
            : 0;

    public double StartedMovingTime => _fingers.Count > 0 ? _fingers[0].StartedMovingTime : 0;

    protected override void OnCreated() => _points = new ScreenPoints(Host);

    protected override void OnEnabled() => Host.Get<Display>().Used += NoteUse;

    protected override void OnDisabled()
    {
        Host.Get<Display>().Used -= NoteUse;
        IsDragging = false;
        _fingers.Clear();
    }

    protected override void OnFrame()
    {
        var devices = Host.Get<Devices>();
        _dragMod = DragFactor / (Host.Get<Display>().DotsPerInch is > 0 and var dots ? dots : 160);
        if (devices.Touches.Count > 0)
            FollowTouches(devices.Touches);
        else
            FollowMouse(devices);
        _isControlUsed = false;
    }

    private void NoteUse(Control control) => _isControlUsed = true;

    private void FollowTouches(IReadOnlyList<Touch> touches)
    {
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.Phase == TouchPhase.Began)
            {
                if (!ScreenPoints.InsideRects(IgnoreRects, touch.Position) && !_points.UIClick(touch.Position, checkTag: true)
                    && (!IsDragging || MultiTouch))
                    CheckPressure(Begin(touch.Position, touch.Id, touch.Pressure));
                continue;
            }
            if (!IsDragging || Find(touch.Id) is not { } finger)
                continue;
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled)
            {
                IsDragging = _fingers.Count > 1;
                CheckTap(finger);
                _fingers.Remove(finger);
                continue;
            }
            finger.Pressure = touch.Pressure;
            Move(finger, touch.Position, touch.Phase == TouchPhase.Moved);
            CheckPressure(finger);
        }
    }

    /// <summary>A press on a control begins a drag only once the pointer has left it.</summary>
    private void FollowMouse(Devices devices)
    {
        var (isFree, finger) = (!devices.IsMouseCaught, Find(MouseId));
        var isHeld = isFree && devices.IsHeld(MouseButton.Left);
        if (finger != null && isHeld)
            Move(finger, devices.MousePosition, moved: true);
        // A click between two frames is over when it is first seen. The control that it was meant for may be gone, too.
        else if (finger == null && (isHeld || (isFree && devices.IsPressed(MouseButton.Left))) && !_isControlUsed
            && !_points.UIClick(devices.MousePosition, checkTag: true))
            finger = Begin(devices.MousePosition, MouseId, 0);
        if (isHeld)
            return;
        IsDragging = false;
        if (finger != null)
            CheckTap(finger);
        _fingers.Clear();
    }

    private Finger? Find(int id)
    {
        foreach (var finger in _fingers)
        {
            if (finger.TrackId == id)
                return finger;
        }
        return null;
    }

    private Finger Begin(Vector2 position, int id, float pressure)
    {
        IsDragging = true;
        var finger = new Finger(id, position, Clock.UnscaledTime) { Pressure = pressure };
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

    /// <summary>A finger that is followed; the mouse counts as number 0.</summary>
    public sealed class Finger(int trackId, Vector2 startPosition, double startTime)
    {
        public int TrackId { get; } = trackId;

        public Vector2 StartPosition { get; } = startPosition;

        /// <summary>Times are seconds of the game's unscaled time.</summary>
        public double StartTime { get; } = startTime;

        /// <summary>0 until it first moves.</summary>
        public double StartedMovingTime { get; internal set; }

        public Vector2 LastPosition { get; internal set; } = startPosition;

        /// <summary>What it moved in this frame, by the screen's density.</summary>
        public Vector2 InputDelta { get; internal set; }

        public float Pressure { get; internal set; }
    }
}
