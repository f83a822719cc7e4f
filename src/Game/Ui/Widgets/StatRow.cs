using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// One thing that a tank can do: its name, the value, what changes, and a bar that shows the same. What doesn't change is
/// dimmed.
public sealed class StatRow : Widget
{
    private readonly Label _name;
    private readonly Label _value;
    private readonly Label _change;
    private readonly Meter _meter;

    public StatRow(string name)
    {
        Height = 87;
        Children =
        [
            _name = new Label(name, Look.Strong with { Size = 23 }) { Anchor = Anchor.TopEdge, Margins = new(0, 12, 190, 0), Height = 36, Wraps = false },
            _value = new Label(Look.Value) { Anchor = Anchor.TopRight, Position = new(-100, -12), Size = new(130, 36), Align = Anchor.Right, Wraps = false },
            _change = new Label(Look.Value with { Size = 25 }) { Anchor = Anchor.TopRight, Position = new(0, -12), Size = new(94, 36), Align = Anchor.Right, Wraps = false },
            _meter = new Meter { Anchor = Anchor.TopEdge, Margins = new(0, 55, 0, 0), Height = 12 },
        ];
    }

    /// The most that any tank can reach fills the bar.
    public void Show(float value, float change, float most, Func<float, string> format, float mark = -1)
    {
        _value.Text = format(value);
        _change.Text = change == 0 ? "" : (change > 0 ? "+" : "−") + format(MathF.Abs(change));
        _change.Color = change > 0 ? Look.Good : Look.Bad;
        (_meter.Value, _meter.Gain, _meter.Mark) = (value / most, change / most, mark < 0 ? -1 : mark / most);
        _name.Color = _value.Color = change == 0 ? Look.Muted : Look.Ink;
        _meter.Alpha = change == 0 ? 0.55f : 1;
    }
}
