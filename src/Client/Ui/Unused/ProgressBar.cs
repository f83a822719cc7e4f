/*
 * Draws a bar whose own size is the progress: the setter resizes the widget along one axis, and
 * painting only fills the resulting rectangle.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Unused;

/// <summary>A progress bar in percent.</summary>
public sealed class ProgressBar : Widget
{
    private float _progress;

    public ProgressBar(float fullWidth, float fullHeight, bool horizontal = true)
    {
        (FullWidth, FullHeight, Horizontal) = (fullWidth, fullHeight, horizontal);
        // The bar stays fixed at this edge and grows away from it.
        Anchor = horizontal ? Anchor.Left : Anchor.Bottom;
        // Goes through the setter to give the widget its first size, so the full sizes must be
        // assigned before.
        Progress = 0;
    }

    public float FullWidth { get; }

    public float FullHeight { get; }

    public bool Horizontal { get; }

    public Color Color { get; init; } = Look.Amber;

    /// <summary>Progress in percent, at most 100.</summary>
    public float Progress
    {
        get => _progress;
        set
        {
            // With a full width of 200, 25 gives a width of 50, and 130 is cut to 100 and gives
            // 200.
            _progress = MathF.Min(value, 100);
            Size = Horizontal ? new(FullWidth * _progress / 100, FullHeight) : new(FullWidth, FullHeight * _progress / 100);
        }
    }

    protected override void Paint(Painter painter) => painter.Panel(Rect, Look.BarFill, Color);
}
