using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>What was gained flies to where it is kept: to the purse with the same icon, or up and away where there is none. The purse
/// counts up by itself. What is paid flies the other way.</summary>
public sealed class FlyingGain : Widget
{
    private const int CanvasOrder = 150;
    private const float FlightTime = 0.55f;
    private const float SingleFlightTime = 0.25f;
    private const float Delay = 0.05f;
    private const float Spread = 90;

    /// <summary>Each bursts in another direction than those before it.</summary>
    private const float Turn = 2.4f;

    private readonly Image[] _pieces;
    private readonly Vector2[] _burst;
    private readonly Vector2 _from;
    private readonly Vector2 _to;
    private readonly bool _hasPurse;
    private readonly float _time;
    private float _passed;

    private FlyingGain(Picture icon, int count, Vector2 from, Vector2? to)
    {
        Anchor = Anchor.Fill;
        (_from, _to, _hasPurse) = (from, to ?? from + new Vector2(0, 300), to != null);
        // A single thing goes straight to its place.
        (_time, var spread) = count == 1 ? (SingleFlightTime, 0) : (FlightTime, Spread);
        _burst =
        [
            .. Enumerable.Range(0, count)
                .Select(i => new Vector2(MathF.Cos(i * Turn), MathF.Sin(i * Turn)) * spread * MathF.Sqrt((i + 1f) / count)),
        ];
        Children = _pieces = [.. _burst.Select(_ => new Image(icon) { Size = new(64), StopsPointer = false, Alpha = 0 })];
    }

    /// <summary>Lets a few of these pictures leap out of a widget and fly off, to their purse unless another goal is told.</summary>
    public static void Show(Widget from, Picture icon, int count = 7, Widget? to = null)
    {
        var host = from.Host;
        var canvas = new Canvas { Order = CanvasOrder, TakesKeys = false };
        host.Scenes.Current.Add(canvas);
        canvas.Children = [new FlyingGain(icon, count, Middle(from)!.Value, Middle(to ?? FindPurse(host, icon)))];

        Vector2? Middle(Widget? widget) => widget == null ? null : canvas.ToLocal(widget.Placement.GetBounds().Centre);
    }

    /// <summary>The price leaves its purse for what is paid. Where no purse is seen, nothing flies.</summary>
    public static void Pay(Widget to, Picture icon)
    {
        if (FindPurse(to.Host, icon) is { } purse)
            Show(purse, icon, to: to);
    }

    private static Purse? FindPurse(Host host, Picture icon) => host.Scenes.FindAll<Purse>().Find(p => p.Icon == icon);

    protected override void OnFrame()
    {
        _passed += Clock.UnscaledDelta;
        for (var i = 0; i < _pieces.Length; i++)
        {
            var part = Maths.Clamp01((_passed - (i * Delay)) / _time);
            // They burst apart first, and then hurry to their purse.
            var way = part * part * part;
            _pieces[i].Position = Vector2.Lerp(_from + (_burst[i] * MathF.Sqrt(part)), _to, way);
            _pieces[i].Alpha = part is 0 or 1 ? 0 : _hasPurse ? 1 : 1 - way;
        }
        if (_passed > _time + (_pieces.Length * Delay))
            Object.Parent!.Destroy();
    }
}
