/*
 * Puts a part upgrade popup with sample texts and two rows into a canvas by hand, together with a
 * panel that fills the canvas, so no screen manager takes part here.
 */
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;

namespace Duskroll.Gallery.Garage;

internal sealed class PopupPage : GalleryPage
{
    public override string Name => "screens/popup";

    public override void Make(Scene scene)
    {
        var popup = new PartUpgradePopup();
        popup.Show("Turret level 5 → 6 raises the reload speed by 4%.", "12,500", "40 · Now");
        popup.AddRow("Reload time", "3.4 s", "3.3 s", Look.Good);
        popup.AddRow("Build time", "2h 30m", "VIP 1h 15m", Look.Gold);
        scene.Add(new Canvas { Children = [new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill }, popup] });
    }
}
