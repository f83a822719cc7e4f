using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// A clock and the time left, on a dark field.
public sealed class TimeChip : Panel
{
    private readonly Image _clock;

    public TimeChip() : base(Look.Field)
    {
        Height = 46;
        Components.Add(new HorizontalLayout { Padding = new(6, 0, 18, 0), Spacing = 2, Align = Anchor.Left, Stretch = false });
        Children =
        [
            _clock = new Image(Icons.Get("time")) { Size = new(42), Color = Look.Ally, StopsPointer = false },
            Time = new Countdown(Look.Strong with { Size = 22 }) { Warns = true, Wraps = false },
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
            Active = value != null;
        }
    }

    /// <inheritdoc cref="Countdown.Words"/>
    public string Words
    {
        get => Time.Words;
        set => Time.Words = value;
    }

    protected override void OnFrame() => _clock.Color = Time.Left.TotalHours < 1 ? Look.Bad : Look.Ally;
}
