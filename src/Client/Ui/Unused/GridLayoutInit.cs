/*
 * Computes the cell size once at start, so that a line of cells with its spacing and padding fills
 * one axis of the grid.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Resizes the cells of its grid to fill the width or height, with the same aspect ratio.</summary>
public sealed class GridLayoutInit : Component
{
    public bool PreferWidth { get; set; } = true;

    public bool PreferHeight { get; set; }

    protected override void OnStart()
    {
        if (Get<GridLayout>() is not { } grid)
            return;
        // Columns count if set, otherwise rows; the minimum of 1 keeps the divisions below from
        // dividing by zero.
        var count = Math.Max(1, grid.Columns > 0 ? grid.Columns : grid.Rows);
        var (cell, padding) = (grid.CellSize, grid.Padding);
        // Width wins if both preferences are set.
        if (PreferWidth)
        {
            var width = (grid.Rect.Width - (grid.Spacing.X * (count - 1)) - padding.Horizontal) / count;
            // For 3 cells, a width of 320, spacing 10 and no padding, width is (320 - 20) / 3 =
            // 100, and a 50 by 25 cell becomes 100 by 50.
            grid.CellSize = new(width, width * cell.Y / cell.X);
        }
        else if (PreferHeight)
        {
            var height = (grid.Rect.Height - (grid.Spacing.Y * (count - 1)) - padding.Vertical) / count;
            grid.CellSize = new(height * cell.X / cell.Y, height);
        }
    }
}
