using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Progress towards a reward: title, numbers and a bar.</summary>
public sealed class ProgressLine : Widget
{
    private readonly Label _title = new(Look.Strong) { Anchor = Anchor.TopEdge, Height = 34, Wraps = false };
    private readonly Label _numbers = new(Look.Strong with { Size = 22 }) { Anchor = Anchor.BottomEdge, Height = 30, Wraps = false };
    private readonly Label _gain = new(Look.Strong with { Size = 22, Color = Look.Good })
    {
        Anchor = Anchor.BottomEdge, Height = 30, Align = Anchor.Right, Wraps = false,
    };

    public ProgressLine(string title = "")
    {
        Size = new(440, 92);
        Children = [_title, Meter = new Meter { Anchor = Anchor.TopEdge, Margins = new(0, 42, 0, 0), Height = 14 }, _numbers, _gain];
        _title.Text = title;
    }

    public Meter Meter { get; }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    /// <summary><paramref name="from"/> is the value at which the bar starts, and <paramref name="end"/> replaces the goal's number after
    /// the last one.</summary>
    public void Show(long value, long goal, long gain = 0, long from = 0, string? end = null)
    {
        var scale = 1f / Math.Max(1, goal - from);
        // A gain from before the start belongs to the previous goal.
        var before = Math.Max(value - gain, from);
        (Meter.Value, Meter.Gain) = ((before - from) * scale, (value - before) * scale);
        Meter.Color = value >= goal ? Look.Good : null;
        // Numbers are relative to the start, like the bar.
        _numbers.Text = $"{value - from:N0} / {end ?? $"{goal - from:N0}"}";
        _gain.Text = gain > 0 ? $"+{gain:N0}" : "";
    }
}
