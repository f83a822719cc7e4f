/*
 * Recounts a grid's columns or rows from its rectangle, at start and at each resize, when exactly
 * one of the two fit flags is set.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Adapts the number of columns or rows of its grid to the available size.</summary>
public sealed class DynamicGridSize : Widget
{
    private GridLayout? _grid;

    protected override void OnCreated() => _grid = Get<GridLayout>();

    protected override void OnStart() => Fit();

    protected override void OnResized() => Fit();

    private void Fit()
    {
        if (_grid == null)
            return;
        var cell = _grid.CellSize + _grid.Spacing;
        switch (Placement.FitWidth, Placement.FitHeight)
        {
            // With cells 90 wide and a spacing of 10, a width of 500 gives 5 columns; a width
            // below one cell still gives 1.
            case (false, true): _grid.Columns = Math.Max(1, (int)(Rect.Width / cell.X)); break;
            // Zero columns leaves the row count in charge, which is also how GridLayoutInit reads
            // it.
            case (true, false): (_grid.Columns, _grid.Rows) = (0, Math.Max(1, (int)(Rect.Height / cell.Y))); break;
        }
    }
}
