/*
 * Shows a name, a number and two gauges lying exactly on each other. The lower one is filled up to
 * the part plus the gain, the upper one to the part alone, so only the gain stays visible: with
 * 0.5 and 0.1 it shows between 0.5 and 0.6.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Garage.Windows;

/// One thing that a tank can do: a bar, in it what the upgrades gained, and the number.
public sealed class TankValueRow : Widget
{
    private Label _name = null!;
    private Label _value = null!;
    private Gauge _gain = null!;
    /// <summary>
    /// Added after the gain and with a clear groove, or it would hide the gain.
    /// </summary>
    private Gauge _bar = null!;

    public void Show(string name, float part, float gain, string value)
    {
        (_name.Text, _value.Text) = (name, value);
        (_bar.Value, _gain.Value) = (part, part + gain);
        _gain.Active = gain > 0;
    }

    protected override void Build()
    {
        Size = new(312, 44);
        Children =
        [
            _name = new Label(Look.Small) { Anchor = Anchor.Left },
            new Panel(Look.Bar) { Anchor = Anchor.Left, Position = new(96, 0), Size = new(150, 12) },
            _gain = new Gauge { Anchor = Anchor.Left, Position = new(96, 0), Size = new(150, 12), Color = Look.Good },
            _bar = new Gauge { Anchor = Anchor.Left, Position = new(96, 0), Size = new(150, 12), Groove = new(Color.Clear) { Radius = 3 } },
            _value = new Label(Look.Small with { Weight = 700, Color = Look.Ink }) { Anchor = Anchor.Right },
        ];
    }
}
