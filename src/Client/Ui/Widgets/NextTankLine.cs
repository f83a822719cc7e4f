using Duskroll.Engine.Interface;
using Duskroll.Garage;

namespace Duskroll.Ui.Widgets;

/// <summary>Progress towards the next tank that the player can unlock or buy.</summary>
public sealed class NextTankLine : Button
{
    private readonly Image _tank = new() { Anchor = Anchor.Left, Position = new(12, 0), Size = new(92, 56), StopsPointer = false };
    private readonly Label _name = new(Look.Strong with { Size = 22 })
    {
        Anchor = Anchor.TopEdge, Margins = new(116, 10, 210, 0), Height = 32, Align = Anchor.Left, Wraps = false,
    };
    private readonly Amount _way = new(Icons.Get("silver"), size: 20)
    {
        Anchor = Anchor.TopRight, Position = new(-16, -10), Height = 32, Spacing = 6,
    };
    private readonly Meter _meter = new() { Anchor = Anchor.BottomEdge, Margins = new(116, 0, 18, 14), Height = 10 };

    public NextTankLine() : base(new ButtonStyle(Look.Plate, Look.Ink))
    {
        Size = new(500, 76);
        Children = [_tank, _name, _way, _meter];
    }

    /// <summary><paramref name="gain"/> is the part of the progress that was just earned.</summary>
    public void Show(NextTank next, long gain = 0)
    {
        (_tank.Picture, _name.Text) = (next.Tank.Thumbnail, next.Tank.Title);
        (_way.Icon, _way.Text) = (next.Rank?.Sprite ?? Icons.Get("silver"), $"{next.Has:N0} / {next.Needs:N0}");
        var whole = (float)Math.Max(1, next.Needs);
        // A surplus isn't shown as a loss.
        (_meter.Value, _meter.Gain) = ((next.Has - gain) / whole, Math.Clamp(next.Needs - next.Has + gain, 0, Math.Max(0, gain)) / whole);
        _meter.Color = next.Has >= next.Needs ? Look.Good : null;
    }
}
