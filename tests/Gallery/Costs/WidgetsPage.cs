/*
 * Builds a window with a grid of 50 rows, each a panel with two labels, a gauge and a button.
 * MakeWindow needs neither a page nor a scene, so other code can put the same window elsewhere.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Costs;

/// <summary>An idle window with 300 widgets.</summary>
public sealed class WidgetsPage : GalleryPage
{
    public override string Name => "benchmark/widgets";

    public override void Make(Scene scene) => scene.Add(MakeWindow());

    public static Canvas MakeWindow() => new()
    {
        Children =
        [
            new Panel(Look.Window) { Size = new(1800, 1000), Children =
            [
                new GridLayout
                {
                    // Six columns of 280 with five gaps of 10 and the padding take 1778 of the
                    // window's 1800. The 50 rows fill nine lines, which take 904 of its 1000.
                    Anchor = Anchor.Fill, Padding = new(24), Columns = 6, CellSize = new(280, 88), Spacing = new(10, 8),
                    Children = [.. Enumerable.Range(0, 50).Select(MakeRow)],
                },
            ]},
        ],
    };

    /// <summary>Six widgets, including the button's text.</summary>
    private static Panel MakeRow(int number) => new(Look.Row)
    {
        Children =
        [
            new Label($"Part {number}", Look.Strong) { Anchor = Anchor.TopLeft, Position = new(12, -8) },
            new Label($"{number * 37 % 1000}", Look.Value) { Anchor = Anchor.TopRight, Position = new(-12, -8) },
            new Gauge { Anchor = Anchor.BottomLeft, Position = new(12, 14), Size = new(160, 12), Value = number / 50f },
            new Button("+", Look.Icon) { Anchor = Anchor.BottomRight, Position = new(-8, 6), Size = new(56, 36) },
        ],
    };
}
