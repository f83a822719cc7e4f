/*
 * Paints a cloth that grows downwards to a point, and lays its child widgets over it. Two clocks
 * drive it, both advanced in OnFrame: _unrolled sets the length of the cloth and then the opacity
 * of the content, _swung sets the angle. Unroll and RollUp set the first clock and Swing restarts
 * the second. Paint derives the shape from the first clock alone, so each change to it has to be
 * followed by Show, which updates the content and repaints.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A pointed banner with a flag or a clan's colours, and the name below. Unrolls when it appears, and swings when its content
/// changes.</summary>
public sealed class Banner : Widget
{
    private const float UnrollTime = 0.45f;

    /// <summary>Fade-in time of the content, after most of the cloth has unrolled.</summary>
    private const float NameTime = 0.2f;
    private const float SwingTime = 1.6f;
    private const float SwingWidth = 1.3f;
    private const float SwingsASecond = 1.1f;
    private const float RimWidth = 6;

    /// <summary>Height of the point below the sides, relative to the width.</summary>
    private const float Point = 0.155f;

    private static readonly Picture _folds = new("dusk/folds");
    private static readonly Color _steel = new(0x232A30);
    private static readonly PanelStyle _shadow = new(Color.Clear) { Shadow = 34, ShadowDrop = 12 };

    private readonly Widget _content;
    /// <summary>
    /// Seconds since the cloth began to unroll: below 0 it waits, up to 0.45 the cloth grows, and
    /// up to 0.65 the content fades in. It starts at the end, so a banner that isn't told to unroll
    /// is shown in full.
    /// </summary>
    private float _unrolled = UnrollTime + NameTime;
    private float _swung = SwingTime;

    public Banner(params Widget[] content)
    {
        (Anchor, Size) = (Anchor.Top, new(236, 496));
        Children = [_content = new Widget { Anchor = Anchor.Fill, Children = content }];
    }

    /// <summary>Picture on the upper part, cropped at both sides if necessary.</summary>
    public Picture? Flag { get; set => SetPainted(ref field, value); }

    public float FlagHeight { get; set => SetPainted(ref field, value); } = 270;

    /// <summary>Colours of the left and right half; null for the default grey.</summary>
    public (Color Left, Color Right)? Colors { get; set => SetPainted(ref field, value); }

    public Color Rim { get; set => SetPainted(ref field, value); } = Look.Gold;

    /// <summary>Unrolls after a delay in seconds.</summary>
    public void Unroll(float delay = 0)
    {
        // The delay is a negative start: with 0.3 nothing is painted for 0.3 seconds, and all is
        // visible after 0.95.
        _unrolled = -delay;
        Show();
    }

    /// <summary>Hides the banner until <see cref="Unroll"/>.</summary>
    public void RollUp()
    {
        // OnFrame skips this value, so the clock stands still until Unroll replaces it.
        _unrolled = float.NegativeInfinity;
        Show();
    }

    public void Swing() => _swung = 0;

    protected override void OnFrame()
    {
        if (_unrolled is < UnrollTime + NameTime and > float.NegativeInfinity)
        {
            _unrolled += Clock.UnscaledDelta;
            Show();
        }
        if (_swung >= SwingTime)
            return;
        // Stopping exactly at SwingTime makes rest 0 in the last step, so the banner ends upright.
        // The swing fades with the square of rest: halfway, at 0.8 seconds, a quarter of
        // SwingWidth is left.
        _swung = MathF.Min(SwingTime, _swung + Clock.UnscaledDelta);
        var rest = 1 - (_swung / SwingTime);
        Angle = SwingWidth * rest * rest * MathF.Sin(_swung * SwingsASecond * MathF.Tau);
    }

    protected override void Paint(Painter painter)
    {
        // 0 during a delay and while rolled up, when not even the shadow may be painted.
        var part = Maths.Clamp01(_unrolled / UnrollTime);
        if (part <= 0)
            return;
        // Ease-out.
        var area = Rect;
        // Halfway through the time, three quarters of the length are out: 372 of 496.
        var length = area.Height * (1 - ((1 - part) * (1 - part)));
        // Y grows upwards, so the tip is the lowest place. The sides end about 37 above it at a
        // width of 236 (0.155 x 236). While the cloth is shorter than that, they are held at the
        // top edge and only a triangle shows.
        var (tip, sides) = (area.Top - length, MathF.Min(area.Top, area.Top - length + (Point * area.Width)));
        painter.Panel(new(area.X, sides, area.Width, area.Top - sides), _shadow);
        ReadOnlySpan<Vector2> left = [new(area.X, area.Top), new(area.Centre.X, area.Top), new(area.Centre.X, tip), new(area.X, sides)];
        ReadOnlySpan<Vector2> right =
        [
            new(area.Centre.X, area.Top), new(area.Right, area.Top), new(area.Right, sides), new(area.Centre.X, tip),
        ];
        var colors = Colors ?? (_steel, _steel);
        painter.PictureIn(left, area, null, colors.Left);
        painter.PictureIn(right, area, null, colors.Right);
        if (Flag is { } flag)
        {
            // The flag must not hang below the sides while the cloth is still short.
            var end = MathF.Max(sides, area.Top - FlagHeight);
            // Keeps the flag's proportions where it is wide enough: at 3:2 and a height of 270 it
            // is 405 wide, and 84.5 is cut off on each side of a cloth of 236. A narrower one is
            // stretched to the full width.
            var width = MathF.Max(area.Width, FlagHeight * flag.Width / flag.Height);
            painter.PictureIn(
                [new(area.X, area.Top), new(area.Right, area.Top), new(area.Right, end), new(area.X, end)],
                new(area.Centre.X - (width / 2), area.Top - FlagHeight, width, FlagHeight), flag, Color.White);
        }
        // Painted after the colours and the flag, so that the folds lie on both.
        painter.PictureIn(
            [new(area.X, area.Top), new(area.Right, area.Top), new(area.Right, sides), new(area.Centre.X, tip), new(area.X, sides)],
            area, _folds, Color.White);
        PaintRim(painter, area, sides, tip);
    }

    private void PaintRim(Painter painter, Rect area, float sides, float tip)
    {
        // Lines are centred on their path, so each is moved inwards by half its width to stay on
        // the cloth. The slanted ones start at the outer edge, which closes the corners.
        const float half = RimWidth / 2;
        var (left, right, end) =
            (new Vector2(area.X + half, sides), new Vector2(area.Right - half, sides), new Vector2(area.Centre.X, tip + half));
        painter.Line(left with { Y = area.Top }, left, RimWidth, Rim);
        painter.Line(right with { Y = area.Top }, right, RimWidth, Rim);
        painter.Line(left + new Vector2(-half, half), end, RimWidth, Rim);
        painter.Line(right + new Vector2(half, half), end, RimWidth, Rim);
    }

    private void Show()
    {
        // Stays 0 until the cloth is fully out, then rises: at 0.55 seconds it is about 0.5.
        _content.Alpha = Maths.Clamp01((_unrolled - UnrollTime) / NameTime);
        Repaint();
    }
}
