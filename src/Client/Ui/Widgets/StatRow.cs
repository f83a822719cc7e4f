/*
 * Sets the whole row at once in Show, except for the value's text, which can count up or down over
 * several frames. CountTo picks the start and the target, and OnFrame moves the text between them.
 * They share _from, _to and _passed; the row is at rest once _passed has reached CountTime, which
 * is also its state before the first value.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Row of a tank attribute: name, change, resulting value and a bar. Dimmed when nothing changes.</summary>
public sealed class StatRow : Widget
{
    private const float CountTime = 0.3f;

    /// <summary>Minimum change shown by the bar, so that small ones are visible.</summary>
    private const float MinChange = 0.02f;

    private readonly Label _name;
    private readonly Label _value;
    private readonly Label _change;
    private readonly Image _arrow;
    private readonly Meter _meter;
    private Func<float, string> _format = static value => value.ToString("N0");
    private string _sign = "";
    private float _from;
    /// <summary>
    /// NaN means that no value was shown yet. It differs from every number, so the first value gets
    /// past the comparison in CountTo and then appears without counting.
    /// </summary>
    private float _to = float.NaN;
    private float _passed = CountTime;

    public StatRow(string name)
    {
        Height = 87;
        Children =
        [
            _name = new Label(name, Look.Strong with { Size = 23 })
            {
                Anchor = Anchor.TopEdge, Margins = new(0, 12, 190, 0), Height = 36, Wraps = false,
            },
            new HorizontalLayout
            {
                Anchor = Anchor.TopRight, Position = new(0, -12), Height = 36, Spacing = 3, Align = Anchor.Right, Stretch = false,
                Children =
                [
                    _change = new Label(Look.Value with { Size = 25 }) { Wraps = false },
                    _arrow = new Image(Icons.Get("raise")) { Size = new(30), Angle = -90, StopsPointer = false },
                    _value = new Label(Look.Value) { Wraps = false },
                ],
            },
            _meter = new Meter { Anchor = Anchor.TopEdge, Margins = new(0, 55, 0, 0), Height = 12 },
        ];
    }

    /// <summary><paramref name="most"/> is the maximum of all tanks, which fills the bar; <paramref name="mark"/> is that of this tank.
    /// <paramref name="sign"/> is a prefix of the value.</summary>
    public void Show(float value, float change, float most, Func<float, string> format, float mark = -1, string sign = "")
    {
        // Float subtraction can leave a tiny rest where two tanks are equal; without this the row
        // would show an arrow and a sign for it.
        if (MathF.Abs(change) < 0.00001f)
            change = 0;
        (_format, _sign) = (format, sign);
        // Needs the new format and sign, as it may write the text right away.
        CountTo(value);
        _change.Text = change == 0 ? "" : (change > 0 ? "+" : "−") + format(MathF.Abs(change));
        _change.Color = _arrow.Color = change > 0 ? Look.Good : Look.Bad;
        _arrow.Active = change != 0;
        // The bar shows the old value as its base and the change as a separate piece. For value
        // 120, change 20 and most 200, the base is 0.5 and the gain 0.1.
        var before = (value - change) / most;
        _meter.Value = before;
        // A change of 1 out of 200 would be 0.005 and is raised to 0.02; CopySign gives a loss its
        // minus back.
        _meter.Gain = change == 0 ? 0 : MathF.CopySign(MathF.Max(MathF.Abs(change) / most, MinChange), change);
        _meter.Mark = mark < 0 ? -1 : Maths.Clamp01(mark / most);
        _name.Color = _value.Color = change == 0 ? Look.Muted : Look.Ink;
        _meter.Alpha = change == 0 ? 0.55f : 1;
    }

    protected override void OnFrame()
    {
        if (_passed >= CountTime)
            return;
        _passed += Clock.UnscaledDelta;
        _value.Text = _sign + _format(Maths.Lerp(_from, _to, _passed / CountTime));
    }

    private void CountTo(float value)
    {
        // Showing the same value again lets a running count go on. A new value starts from the
        // previous target, or appears at once if the row isn't active in the scene.
        if (value != _to)
        {
            (_from, _passed) = ActiveInScene && !float.IsNaN(_to) ? (_to, 0) : (value, CountTime);
            _to = value;
        }
        // Runs for an unchanged value too, because the format or the sign may be new.
        if (_passed >= CountTime)
            _value.Text = _sign + _format(value);
    }
}
