/*
 * Fills a garage scene with sample content so it can be shown without an account. Make loads one
 * tank design, places its model in a hangar, fills the screen with fixed texts and figures, and
 * finally puts that screen on a canvas.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// Opens the garage with an example player, until there is an account to log in with.
public static class GarageDraft
{
    /// <summary>
    /// The scene's host must provide the AssetStore and the ModelKit.
    /// </summary>
    public static void Make(Scene scene)
    {
        // Supplies both the model and the name on screen, so the two agree.
        var design = scene.Host.Get<AssetStore>().Load<TankDesign>("bramble-mk-ii");
        scene.Add(new Hangar { Tank = scene.Host.Get<ModelKit>().MakeTank(design) });
        var screen = new GarageScreen();
        screen.Bar.ShowTitle(Texts.Title);
        screen.Bar.ShowPlayer("Sergeant Mara", "[DSK] Night Column");
        screen.Bar.ShowProgress("Level 12", "1,250 / 1,600", 0.63f);
        screen.Bar.ShowPossessions("8 / 10", "48,300", "640");
        screen.ShowTank(design.Name, "Tier 4 · Medium",
            [("Attack", 0.69f, 0.09f, "184"), ("Armour", 0.55f, 0, "0.62"), ("Speed", 0.81f, 0.05f, "48"), ("Reload", 0.43f, 0, "3.4 s")]);
        screen.ShowDelivery("2h 14m");
        screen.ShowBattle("Team death match · 1 fuel");
        scene.Add(new Canvas { Children = [screen] });
    }
}
