/*
 * Wraps a countdown in a panel that hides itself when there is no end time. Until and Words pass
 * straight through to the countdown, and each frame the clock's colour is chosen anew from the
 * time left.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// A clock and the time left, on a dark field; a small one has only the time.
public sealed class TimeChip : Panel
{
    private readonly Image _clock;

    public TimeChip(bool isSmall = false) : base(Look.Field)
    {
        Height = isSmall ? 30 : 46;
        Components.Add(new HorizontalLayout { Padding = isSmall ? new(10, 0) : new(6, 0, 18, 0), Spacing = 2, Align = Anchor.Left, Stretch = false });
        Children =
        [
            _clock = new Image(Icons.Get("time")) { Size = new(42), Color = Look.Ally, StopsPointer = false, Active = !isSmall },
            Time = new Countdown(Look.Strong with { Size = isSmall ? 18 : 22 }) { Warns = true, Wraps = false },
        ];
    }

    public Countdown Time { get; }

    /// <inheritdoc cref="Countdown.Until"/>
    public DateTime? Until
    {
        get => Time.Until;
        set
        {
            Time.Until = value;
            // Null hides the whole chip, and a later date brings it back.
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
    /// TotalHours counts days too: 25 hours left is 25, not 1, and only 59 minutes or less turn the
    /// clock to the warning colour.
    /// </summary>
    protected override void OnFrame() => _clock.Color = Time.Left.TotalHours < 1 ? Look.Bad : Look.Ally;
}
