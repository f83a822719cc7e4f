using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A column of a table; one without a width shares the room that the others leave.</summary>
public sealed record TableColumn(string Title, float Width = 0)
{
    public Anchor Align { get; init; } = Anchor.Left;

    /// <summary>A column of numbers: they line up at the right.</summary>
    public static TableColumn OfNumbers(string title, float width) => new(title, width) { Align = Anchor.Right };

    internal Widget MakeCell(Widget content)
    {
        var cell = new Widget { Children = [content] };
        if (Width > 0)
            cell.Width = Width;
        else
            cell.Grow = 1;
        return cell;
    }

    /// <summary>How the cells of a row lie, in the head as well.</summary>
    internal static HorizontalLayout MakeLayout() => new() { Padding = new(24, 0), Spacing = 16 };
}
