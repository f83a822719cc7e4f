using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Animates received currency: icons fly to the matching display in the top bar, or upwards if there is none. For payments they
/// fly the other way.</summary>
public sealed class FlyingGain : Widget
{
    private const int CanvasOrder = 150;
    private const float FlightTime = 0.55f;
    private const float SingleFlightTime = 0.25f;
    private const float Delay = 0.05f;
    private const float Spread = 90;

    /// <summary>Angle in radians between the directions of two icons.</summary>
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
        // A single icon flies straight to its target.
        (_time, var spread) = count == 1 ? (SingleFlightTime, 0) : (FlightTime, Spread);
        _burst =
        [
            .. Enumerable.Range(0, count)
                .Select(i => new Vector2(MathF.Cos(i * Turn), MathF.Sin(i * Turn)) * spread * MathF.Sqrt((i + 1f) / count)),
        ];
        Children = _pieces = [.. _burst.Select(_ => new Image(icon) { Size = new(64), StopsPointer = false, Alpha = 0 })];
    }

    /// <summary>Lets icons fly out of a widget, to <paramref name="to"/> or to the display of their currency.</summary>
    public static void Show(Widget from, Picture icon, int count = 7, Widget? to = null)
    {
        var host = from.Host;
        var canvas = new Canvas { Order = CanvasOrder, TakesKeys = false };
        host.Scenes.Current.Add(canvas);
        canvas.Children = [new FlyingGain(icon, count, Middle(from)!.Value, Middle(to ?? FindPurse(host, icon)))];

        Vector2? Middle(Widget? widget) => widget == null ? null : canvas.ToLocal(widget.Placement.GetBounds().Centre);
    }

    /// <summary>Lets an icon fly from the currency display to what is bought. Does nothing when no display is visible.</summary>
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
            // They spread first and then accelerate towards the target.
            var way = part * part * part;
            _pieces[i].Position = Vector2.Lerp(_from + (_burst[i] * MathF.Sqrt(part)), _to, way);
            _pieces[i].Alpha = part is 0 or 1 ? 0 : _hasPurse ? 1 : 1 - way;
        }
        if (_passed > _time + (_pieces.Length * Delay))
            Object.Parent!.Destroy();
    }
}
