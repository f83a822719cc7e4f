using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>A place where something is done to a tank. The garage stays open behind it: the camera moves, and the panels change. At the
/// right is what the chosen thing is and the one next step, below what there is to choose from.</summary>
public abstract class StageWindow : ProfileWindow
{
    /// <summary>From the left edge to where the panels begin.</summary>
    protected const float StripWidth = 1340;

    /// <summary>From there to the right edge.</summary>
    protected const float PanelsWidth = 580;

    private UIScreen? _screen;

    protected StageWindow() => LeavesGroundFree = true;

    /// <summary>In its own screen the window takes the place of the one before.</summary>
    public override UIScreen Screen => _screen ??= new SceneObject($"{GetType().Name} screen").Add(new UIScreen { Windows = { this } });

    protected BuyButtonWindow BuyRegion { get; } = new();

    protected AttributesInfoWindow Attributes { get; } = new() { Anchor = Anchor.TopEdge, Margins = new(30, 170, 30, 0), Height = 348 };

    /// <summary>None for a window that closes: it has given the place back and takes it no more, whatever is still pressed.</summary>
    protected GarageTankSelectController? Garage => Dismissing ? null : GarageTankSelectController.Current;

    public override void Show()
    {
        base.Show();
        Garage?.HasPanels = true;
        // Opened again while it closes, it was never off: its tank has to come back all the same.
        Refresh();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        GarageTankSelectController.Current?.SpawnCurrent();
        GarageTankSelectController.Current?.HasPanels = false;
    }

    /// <summary>The panel that tells what the chosen thing is.</summary>
    internal static Panel MakePanel(params Widget[] content) => new(Look.MarkedPlate)
    {
        Anchor = Anchor.TopRight, Position = new(-40, -150), Size = new(510, 705), Children = content,
    };
}
