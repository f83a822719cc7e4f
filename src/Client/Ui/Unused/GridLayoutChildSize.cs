using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Scales the cells of a grid: the wider the screen in relation to its height, the larger they are.</summary>
public sealed class GridLayoutChildSize : Component
{
    public required GridLayout GridLayoutGroup { get; init; }

    protected override void OnStart()
    {
        var display = Host.Get<Display>();
        var originalRatio = Canvas.Reference.X / Canvas.Reference.Y;
        var currentRatio = (float)display.Width / display.Height;
        GridLayoutGroup.CellSize *= currentRatio / originalRatio;
    }
}
