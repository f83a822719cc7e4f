/*
 * A button with a bar along its bottom edge that stays hidden until SetSelected shows it. Build
 * creates the bar, so it must run before either switching method.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Tab of a tier, underlined when it is selected.</summary>
public sealed class TierSelectItem(string text = "") : Button(text, Look.Icon)
{
    private Panel _selected = null!;

    public void SetSelected() => _selected.Active = true;

    public void SetUnSelected() => _selected.Active = false;

    protected override void Build() => Children =
    [
        _selected = new Panel(new PanelStyle(Look.Amber)) { Anchor = Anchor.BottomEdge, Height = 6, StopsPointer = false, Active = false },
    ];
}
