using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>A floating joystick for touch screens: its centre is where the finger touches the widget's area. Its radius fits a
/// thumb.</summary>
public sealed class VirtualJoystick : Widget, IVirtualJoystick
{
    private const float BaseWidth = 300;
    private const float MaxJoystickRadiusCm = 1.15f;
    private const float CentimetresPerInch = 2.54f;

    private ScreenPoints _points = null!;
    private Panel _joystickBg = null!;
    private Panel _joystickThumb = null!;
    private Widget _origin = null!;
    private int _trackingFinger;
    private Vector2 _startPosition;
    private float _ratio = BaseWidth / 2;
    private float _joystickRadius = BaseWidth / 2;
    private float _screenCmPerPixel;
    private float _inputConversionFactor = 1;

    /// <summary>Whether the joystick is visible before the first touch; off on screens that are mostly used with a mouse.</summary>
    public bool StartsVisible
    {
        get => _joystickBg.Active;
        init => _joystickBg.Active = _joystickThumb.Active = value;
    }

    /// <summary>Direction with a length of up to 1.</summary>
    public Vector2 InputValue { get; private set; }

    public bool IsDragging { get; private set; }

    /// <summary>Radius in centimetres on the physical screen.</summary>
    public float JoystickRadiusCM
    {
        get => _joystickRadius;
        set => (_joystickRadius, _inputConversionFactor) = (value, _screenCmPerPixel);
    }

    public void StopTracking()
    {
        IsDragging = false;
        Rest();
    }

    public void Rest()
    {
        SetStartPos(Middle(_origin));
        InputValue = Vector2.Zero;
    }

    public void Show()
    {
        _joystickBg.Active = _joystickThumb.Active = true;
        InputValue = Vector2.Zero;
    }

    public void SetStartPos(Vector2 position)
    {
        _startPosition = position;
        _joystickBg.Object.Position = new(position, 0);
        UpdateThumbPos(position);
    }

    public void UpdateThumbPos(Vector2 position)
    {
        var way = _inputConversionFactor * (position - _startPosition);
        var length = way.Length();
        if (length > _joystickRadius)
            way *= _joystickRadius / length;
        InputValue = way / _joystickRadius;
        _joystickThumb.Object.Position = new(_startPosition + (InputValue * _ratio), 0);
    }

    /// <summary>The widget's rectangle is the touch area; the joystick rests in its centre.</summary>
    protected override void Build() => Children =
    [
        _origin = new Widget(),
        _joystickBg = new Panel(
            new PanelStyle(Look.Night.Fade(0.4f)) { Radius = BaseWidth / 2, Border = 3, BorderColor = Look.Ink.Fade(0.3f) })
        {
            Size = new(BaseWidth), StopsPointer = false,
        },
        _joystickThumb = new Panel(new PanelStyle(Look.Ink.Fade(0.55f)) { Radius = 62 }) { Size = new(124), StopsPointer = false },
    ];

    protected override void OnCreated() => _points = new ScreenPoints(Host);

    protected override void OnStart()
    {
        Measure();
        Host.Get<Display>().Resized += Measure;
    }

    protected override void OnDestroyed() => Host.Get<Display>().Resized -= Measure;

    /// <summary>Reads the touches before anything acts on them in this frame.</summary>
    protected override void OnEnabled() => Host.Hook(FramePhase.Input, ReadTouches);

    protected override void OnDisabled()
    {
        Host.Unhook(FramePhase.Input, ReadTouches);
        (IsDragging, InputValue) = (false, Vector2.Zero);
    }

    private void ReadTouches()
    {
        var touches = Host.Get<Devices>().Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            switch (touch.Phase)
            {
                case TouchPhase.Began when !IsDragging && touch.Position - touch.Delta is var start
                    && ScreenPoints.InsideCorners(this, start) && !_points.UIClick(start):
                    (IsDragging, _trackingFinger) = (true, touch.Id);
                    SetStartPos(start);
                    Show();
                    UpdateThumbPos(touch.Position);
                    break;
                case TouchPhase.Moved when IsDragging && touch.Id == _trackingFinger:
                    UpdateThumbPos(touch.Position);
                    break;
                case TouchPhase.Ended or TouchPhase.Cancelled when IsDragging && touch.Id == _trackingFinger:
                    StopTracking();
                    break;
            }
        }
    }

    private static Vector2 Middle(Widget widget) => widget.Placement.GetBounds().Centre;

    /// <summary>Limits the radius on screens with large pixels, where the picture is larger than a thumb can reach.</summary>
    private void Measure()
    {
        var display = Host.Get<Display>();
        _screenCmPerPixel = CentimetresPerInch / (display.DotsPerInch > 0 ? display.DotsPerInch : 160);
        _ratio = _joystickRadius = BaseWidth * display.PixelsPerUnit / 2;
        _inputConversionFactor = 1;
        if (MaxJoystickRadiusCm < _ratio * _screenCmPerPixel)
            JoystickRadiusCM = MaxJoystickRadiusCm;
        Rest();
    }
}
