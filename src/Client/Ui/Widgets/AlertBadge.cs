using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Red notification dot in a corner, with or without a number.</summary>
public sealed class AlertBadge : Widget
{
    private static readonly PanelStyle _dot = new(Look.Bad) { Radius = 15, Border = 3, BorderColor = Look.Night };

    private readonly Label _number = new(Look.Strong with { Size = 18, Weight = 700 })
    {
        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
    };
    private int _count;

    public AlertBadge()
    {
        (Anchor, Pivot, Position, IgnoresLayout) = (Anchor.TopRight, new(0.5f), new(-8, -8), true);
        Children = [_number];
        IsOn = false;
    }

    /// <summary>Shows the dot without a number.</summary>
    public bool IsOn
    {
        get => Active;
        set
        {
            _count = value ? 1 : 0;
            Show(value, "");
        }
    }

    /// <summary>Number of notifications; 0 hides the dot. Without a number it counts as 1.</summary>
    public int Count
    {
        get => _count;
        set
        {
            _count = value;
            Show(value > 0, value > 99 ? "99+" : $"{value}");
        }
    }

    protected override void Paint(Painter painter) => painter.Panel(Rect, _dot);

    private void Show(bool isOn, string text)
    {
        Active = isOn;
        _number.Text = text;
        Size = text.Length == 0 ? new(26) : new(18 + (12 * text.Length), 32);
    }
}
