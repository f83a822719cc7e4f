/*
 * Shows one text for a limited time: Show starts it, OnFrame counts the rest down and fades it
 * out, and at the end the line clears itself and raises FadeEndEvent. TextFeed answers that event
 * by copying later lines into earlier ones with Continue.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>A line of a feed; invisible when unused.</summary>
public sealed class TextFeedLine : Panel
{
    /// <summary>Fade-out time in seconds.</summary>
    private const float FadeTime = 0.4f;

    private static readonly PanelStyle _plate = new(Look.Night.Fade(0.62f)) { Radius = 4 };

    private readonly Label _label;

    public TextFeedLine(TextStyle style) : base(_plate)
    {
        StopsPointer = Active = false;
        Components.Add(new HorizontalLayout { Padding = new(16, 5) });
        Children = [_label = new Label(style) { Wraps = false, Shrinks = false }];
    }

    public event Action<TextFeedLine>? FadeEndEvent;

    public bool InUse { get; private set; }

    /// <summary>Remaining seconds.</summary>
    public float DisplayTime { get; private set; }

    public string Text => _label.Text;

    public void Show(string text, float time)
    {
        // Continue passes on a time of 0 from an unused line, so copying such a line empties this
        // one without raising the event.
        if (time <= 0)
        {
            Clear();
            return;
        }
        _label.Text = text;
        DisplayTime = time;
        Active = InUse = true;
        Fade();
    }

    /// <summary>Copies the text and remaining time of another line.</summary>
    public void Continue(TextFeedLine other) => Show(other.Text, other.DisplayTime);

    public void Clear()
    {
        _label.Text = "";
        DisplayTime = 0;
        Active = InUse = false;
    }

    protected override void OnFrame()
    {
        if (!InUse)
            return;
        if (DisplayTime < 0)
        {
            // Clears before the event, because TextFeed's handler may refill this very line;
            // clearing afterwards would erase the new text.
            Clear();
            FadeEndEvent?.Invoke(this);
            return;
        }
        DisplayTime -= Clock.Delta;
        Fade();
    }

    /// <summary>
    /// Opaque until 0.4 seconds are left, then linear: 0.2 seconds give an alpha of 0.5.
    /// </summary>
    private void Fade() => Alpha = Maths.Clamp01(DisplayTime / FadeTime);
}
