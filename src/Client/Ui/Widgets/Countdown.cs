using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>The time left on the server's clock.</summary>
public sealed class Countdown(TextStyle? style = null) : Label(style)
{
    private long _shown = -1;
    private bool _isOver;

    /// <summary>When it is over; without one nothing is shown.</summary>
    public DateTime? Until
    {
        get;
        set
        {
            if (field == value)
                return;
            (field, _isOver) = (value, false);
            ShowAgain();
        }
    }

    /// <summary>The words around the time: "{0} left".</summary>
    public string Words
    {
        get;
        set
        {
            field = value;
            ShowAgain();
        }
    } = "{0}";

    /// <summary>How a time is written; up to two units unless told otherwise.</summary>
    public Func<TimeSpan, string> Format { get; set; } = Utils.FormatTimeSpanShorter;

    /// <summary>The last hour is red.</summary>
    public bool Warns { get; set; }

    /// <summary>Told once, when the time is over.</summary>
    public Action? Ended { get; set; }

    public TimeSpan Left => Until is { } end && end - App.ServerTime is { Ticks: > 0 } left ? left : default;

    protected override void OnCreated() => Show();

    protected override void OnFrame() => Show();

    private void ShowAgain()
    {
        _shown = -1;
        Show();
    }

    private void Show()
    {
        var left = Left;
        var seconds = (long)Math.Ceiling(left.TotalSeconds);
        if (seconds != _shown)
        {
            _shown = seconds;
            Text = Until == null ? "" : string.Format(Words, Format(left).TrimEnd());
            if (Warns)
                Color = left.TotalHours < 1 ? Look.Bad : Style.Color;
        }
        if (Until == null || _isOver || left > default(TimeSpan) || !ActiveInScene)
            return;
        _isOver = true;
        Ended.Raise();
    }
}
