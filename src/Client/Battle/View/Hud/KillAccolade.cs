/*
 * Shows an optional icon beside a text, pops it in and counts its time down. Enabling the widget
 * starts a run: OnEnabled loads the timer, and OnFrame lowers it, fades the last 0.3 seconds, then
 * deactivates the widget and raises EventAccoladeFinished. Enabling it again replays it.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>Display of one accolade type. Starts when it is enabled, and fades out at the end.</summary>
public sealed class KillAccolade(Picture? icon, LocalizationKey? key, Color color, float size = 42) : Widget
{
    private static readonly TextStyle _letters =
        Look.Title with { Size = 42, Weight = 900, Spacing = 3, Outline = 2, OutlineColor = Look.Night, Align = TextAlign.Centre };

    private const float FadeTime = 0.3f;

    private Label _text = null!;
    private Widget _beginning = null!;
    private float _timer;
    private bool _startCounting;

    public event Action<KillAccolade>? EventAccoladeFinished;

    /// <summary>Duration in seconds.</summary>
    public float ShowTime { get; init; } = 2;

    /// <summary>Halves the duration, because others are waiting.</summary>
    public bool IsBrief { get; set; }

    [Unused]
    public string Text => _text.Text;

    /// <summary>Area on the screen.</summary>
    public Rect Covered => _beginning.Placement.GetBounds().Union(_text.Placement.GetBounds());

    /// <summary>Sets the text; with a localisation key it is inserted into the placeholder.</summary>
    public void SetText(string text) => _text.Text = key?.GetLocalized(text) ?? text;

    protected override void Build()
    {
        _text = new Label(key ?? "", _letters with { Size = size, Color = color }) { Shrinks = false, Wraps = false };
        Components.Add(new HorizontalLayout { Spacing = 16, Align = Anchor.Centre, Stretch = false });
        // Without an icon the text is also the beginning, so Covered gets a valid area in both
        // cases.
        _beginning = icon == null ? _text : new Image(icon) { Size = new(size * 1.4f), StopsPointer = false };
        Children = icon == null ? [_text] : [_beginning, _text];
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips = { new("Pop") { { Curve.Smooth((0, 1.5f), (0.12f, 0.96f), (0.2f, 1)), zoom => Placement.Zoom = zoom } } },
        });
    }

    /// <summary>
    /// IsBrief is read only here, so it must be set before the widget is enabled; a ShowTime of 2
    /// then gives 1 second.
    /// </summary>
    protected override void OnEnabled()
    {
        (_startCounting, _timer) = (true, IsBrief ? ShowTime / 2 : ShowTime);
        Alpha = 1;
    }

    protected override void OnFrame()
    {
        if (!_startCounting)
            return;
        _timer -= Clock.Delta;
        if (_timer <= 0)
        {
            // Deactivated before the event, so handlers find the count already stopped and the
            // widget inactive.
            _startCounting = Active = false;
            EventAccoladeFinished?.Invoke(this);
        }
        // Stays at 1 until 0.3 seconds remain; at 0.15 it is 0.5.
        Alpha = Maths.Clamp01(_timer / FadeTime);
    }
}
