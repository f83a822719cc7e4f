using Duskroll.Battle.View;
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Battle;

internal sealed class HudPage : GalleryPage
{
    public override string Name => "screens/battle";

    public override void Make(Scene scene)
    {
        scene.Add(new Battlefield());
        var hud = new GameHud();
        hud.ShowScore("14", "11", "02:36");
        hud.ShowEnergy(746, 1000);
        hud.ShowPing(42);
        hud.Sight.Loaded = 0.37f;
        scene.Add(new Canvas { Children = [hud] });
    }
}
