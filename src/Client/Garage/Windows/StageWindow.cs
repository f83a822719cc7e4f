using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Base of the garage's windows. The scene stays visible behind them: details and the next action on the right, and a list to
/// choose from at the bottom.</summary>
public abstract class StageWindow : ProfileWindow
{
    /// <summary>Width of the area left of the panels.</summary>
    protected const float StripWidth = 1340;

    /// <summary>Width of the panels.</summary>
    protected const float PanelsWidth = 580;

    private UIScreen? _screen;

    protected StageWindow() => LeavesGroundFree = true;

    /// <summary>A screen of its own, which replaces the previous one.</summary>
    public override UIScreen Screen => _screen ??= new SceneObject($"{GetType().Name} screen").Add(new UIScreen { Windows = { this } });

    protected BuyButtonWindow BuyRegion { get; } = new();

    protected AttributesInfoWindow Attributes { get; } = new() { Anchor = Anchor.TopEdge, Margins = new(30, 170, 30, 0), Height = 348 };

    /// <summary>Null while the window closes, since it has already returned the tank to its usual place.</summary>
    protected GarageTankSelectController? Garage => Dismissing ? null : GarageTankSelectController.Current;

    public override void Show()
    {
        base.Show();
        Garage?.HasPanels = true;
        // If the window is reopened while it closes, no refresh is triggered automatically.
        Refresh();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        GarageTankSelectController.Current?.SpawnCurrent();
        GarageTankSelectController.Current?.HasPanels = false;
    }

    /// <summary>Creates the panel with the details of the selected item.</summary>
    internal static Panel MakePanel(params Widget[] content) => new(Look.MarkedPlate)
    {
        Anchor = Anchor.TopRight, Position = new(-40, -150), Size = new(510, 705), Children = content,
    };
}
