using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>A stick that comes to the finger: a touch in its zone puts its middle there. It never has to be pushed further than the
/// thumb reaches.</summary>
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

    /// <summary>Without it the stick comes only with the first touch, for screens that mostly see a mouse.</summary>
    public bool StartsVisible
    {
        get => _joystickBg.Active;
        init => _joystickBg.Active = _joystickThumb.Active = value;
    }

    /// <summary>At most 1 long.</summary>
    public Vector2 InputValue { get; private set; }

    public bool IsDragging { get; private set; }

    /// <summary>How far the thumb goes, in centimetres of the real screen.</summary>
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

    /// <summary>The zone is the widget's own rectangle; the stick rests at its middle.</summary>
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

    protected override void OnStart()
    {
        _points = new ScreenPoints(Host);
        Measure();
        Host.Get<Display>().Resized += Measure;
    }

    protected override void OnDestroyed() => Host.Get<Display>().Resized -= Measure;

    protected override void OnDisabled() => (IsDragging, InputValue) = (false, Vector2.Zero);

    protected override void OnFrame()
    {
        var touches = Host.Get<Devices>().Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            switch (touch.Phase)
            {
                case TouchPhase.Began when !IsDragging && ScreenPoints.InsideCorners(this, touch.Position)
                    && !_points.UIClick(touch.Position):
                    (IsDragging, _trackingFinger) = (true, touch.Id);
                    SetStartPos(touch.Position);
                    Show();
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

    /// <summary>On a screen of few dots the stick's picture is larger than a thumb's way.</summary>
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
