/*
 * Paints a clan's picture in white and, on light colours, puts dark copies behind it as an
 * outline; the widget and the static Paint share this code, while WriteOn gives text an outline of
 * the same colour.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>A clan's sign, with a dark outline on light colours.</summary>
public sealed class LegionSign : Widget
{
    private const int EdgeSteps = 8;
    private const float EdgeWidth = 0.018f;

    private const float LetterEdge = 0.11f;

    private static readonly Color _edge = new(0x1B2026);

    public Picture? Picture { get; set => SetPainted(ref field, value); }

    public bool IsOnLight { get; set => SetPainted(ref field, value); }

    /// <summary>Style for text on a clan's colours, with the same outline.</summary>
    public static TextStyle WriteOn(bool isLight, TextStyle style) =>
        style with { Outline = isLight ? style.Size * LetterEdge : 0, OutlineColor = _edge };

    internal static void Paint(Painter painter, Rect area, Picture? picture, bool isOnLight)
    {
        // The copies sit 45 degrees apart on a circle. Both offsets use the width, so the rim is
        // equally thick on all sides: 3.6 units at a width of 200.
        for (var i = 0; isOnLight && i < EdgeSteps; i++)
        {
            var (y, x) = MathF.SinCos(i * MathF.Tau / EdgeSteps);
            painter.Picture(
                area with { X = area.X + (x * EdgeWidth * area.Width), Y = area.Y + (y * EdgeWidth * area.Width) }, picture, _edge);
        }
        // Comes last to cover the copies except for their rim.
        painter.Picture(area, picture, Color.White);
    }

    protected override void Paint(Painter painter) => Paint(painter, Rect, Picture, IsOnLight);
}
