using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Enlarges the cells of a grid on screens that are wider than the canvas's reference size.</summary>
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
