/*
 * Wraps a Countdown in a panel with an icon and passes Until and Words on to it, so the countdown
 * holds the time. The chip adds its two sizes, hides itself without an end time and colours the
 * icon by the time left.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Remaining time with a clock icon on a dark background; the small version has no icon.</summary>
public sealed class TimeChip : Panel
{
    private readonly Image _clock;
    private readonly HorizontalLayout _layout = new() { Spacing = 2, Align = Anchor.Left, Stretch = false };

    public TimeChip(bool isSmall = false) : base(Look.Field)
    {
        Components.Add(_layout);
        Children =
        [
            _clock = new Image(Icons.Get("time")) { Size = new(42), Color = Look.Ally, StopsPointer = false },
            Time = new Countdown(Look.Strong) { Warns = true, Wraps = false },
        ];
        // Has to follow Children, since the setter uses the icon and the countdown created there.
        IsSmall = isSmall;
    }

    public bool IsSmall
    {
        // The icon's visibility is the only record of the size.
        get => !_clock.Active;
        set
        {
            (_clock.Active, Height) = (!value, value ? 30 : 46);
            _layout.Padding = value ? new(10, 0) : new(6, 0, 18, 0);
            Time.Style = Time.Style with { Size = value ? 18 : 22 };
        }
    }

    public Countdown Time { get; }

    /// <inheritdoc cref="Countdown.Until"/>
    public DateTime? Until
    {
        get => Time.Until;
        set
        {
            Time.Until = value;
            Active = value != null;
        }
    }

    /// <inheritdoc cref="Countdown.Words"/>
    public string Words
    {
        get => Time.Words;
        set => Time.Words = value;
    }

    /// <summary>
    /// The icon changes colour once less than an hour is left.
    /// </summary>
    protected override void OnFrame() => _clock.Color = Time.Left.TotalHours < 1 ? Look.Bad : Look.Ally;
}
