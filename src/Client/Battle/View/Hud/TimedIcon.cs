/*
 * Counts up in physics steps from Begin until the given time is reached, showing the rest as a
 * number and as a shrinking overlay. Derived classes start it with Begin, once Build has made the
 * images, and react to the end in OnTimeOver.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>Base of icons that show a remaining time.</summary>
public abstract class TimedIcon : Widget
{
    public const float Side = 84;

    public static readonly TextStyle TimeStyle = Look.Small with { Weight = 700, Color = Look.Ink, Outline = 2, OutlineColor = Look.Night };

    private Image _icon = null!;
    private Image _overlayImage = null!;
    private NumberLabel _timeRest = null!;
    private float _timer;
    private float _maxTimer;
    private bool _startCount;

    /// <summary>
    /// A count can start part of the way through: a time of 10 with 4 passed shows 6 and fills 0.6
    /// of the overlay.
    /// </summary>
    protected void Begin(Picture? icon, float time, float passed = 0)
    {
        _icon.Picture = icon;
        (_timer, _maxTimer) = (passed, time);
        _startCount = Active = true;
        Show();
    }

    protected virtual void OnTimeOver() { }

    protected override void Build()
    {
        Size = new(Side);
        Children =
        [
            new Panel(Look.BattlePlate with { Cut = Look.CutSmall }) { Anchor = Anchor.Fill, StopsPointer = false },
            _overlayImage = new Image
            {
                Anchor = Anchor.Fill, Margins = new(3), Color = Look.Amber.Fade(0.35f), Fill = ImageFill.ToTop, StopsPointer = false,
            },
            _icon = new Image { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false },
            _timeRest = new NumberLabel(TimeStyle) { Anchor = Anchor.BottomRight, Position = new(-8, 2) },
        ];
    }

    protected override void OnPhysicsStep()
    {
        if (!_startCount)
            return;
        _timer += Clock.PhysicsDelta;
        Show();
        if (_timer < _maxTimer)
            return;
        // Reset before OnTimeOver, so that an override may call Begin again without its new count
        // being stopped here.
        _startCount = false;
        OnTimeOver();
    }

    private void Show()
    {
        // The last step usually overshoots the end, which would give a negative rest.
        var left = MathF.Max(0, _maxTimer - _timer);
        _overlayImage.FillAmount = left / _maxTimer;
        // Rounded up, so 0.2 seconds still show as 1, and 0 appears only when the time is over.
        _timeRest.Number = (int)MathF.Ceiling(left);
    }
}
