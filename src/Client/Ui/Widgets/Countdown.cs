using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>Remaining time by the server's clock.</summary>
public sealed class Countdown(TextStyle? style = null) : Label(style)
{
    private long _shown = -1;
    private bool _isOver;

    /// <summary>End time; null shows nothing.</summary>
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

    /// <summary>Format string around the time, such as "{0} left".</summary>
    public string Words
    {
        get;
        set
        {
            field = value;
            ShowAgain();
        }
    } = "{0}";

    /// <summary>Formats the time; by default with up to two units.</summary>
    public Func<TimeSpan, string> Format { get; set; } = Utils.FormatTimeSpanShorter;

    /// <summary>Whether the last hour is shown in red.</summary>
    public bool Warns { get; set; }

    /// <summary>Called once at the end.</summary>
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
            Text = Until == null ? "" : string.Format(Words, Format(TimeSpan.FromSeconds(seconds)).TrimEnd());
            if (Warns)
                Color = left.TotalHours < 1 ? Look.Bad : Style.Color;
        }
        if (Until == null || _isOver || left > default(TimeSpan) || !ActiveInScene)
            return;
        _isOver = true;
        Ended.Raise();
    }
}
