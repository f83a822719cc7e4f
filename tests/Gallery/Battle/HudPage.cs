/*
 * Shows the battle HUD over a battlefield, filled with fixed sample values.
 */
using Duskroll.Battle.View;
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Battle;

internal sealed class HudPage : GalleryPage
{
    public override string Name => "screens/battle";

    public override void Make(Scene scene)
    {
        var field = new Battlefield();
        scene.Add(field);
        var hud = new GameHud();
        hud.ShowScore("14", "11", "02:36");
        hud.ShowEnergy(746, 1000);
        hud.ShowPing(42);
        hud.Sight.Loaded = 0.37f;
        // Tags hang on tank objects, so they wait for the callback that delivers the tanks;
        // indices 3 and 4 need at least five of them.
        field.TanksCame = tanks =>
        {
            hud.AddTag(tanks[3].Object, "Rook_17", isEnemy: true).Energy = 0.61f;
            hud.AddTag(tanks[4].Object, "Ilan", isEnemy: false).Energy = 0.9f;
        };
        scene.Add(new Canvas { Children = [hud] });
    }
}
