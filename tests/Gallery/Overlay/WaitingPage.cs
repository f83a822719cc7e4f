/*
 * Signs a player in, then adds a battlefield and the battle's interface, which is filled 0.1
 * seconds later, well before ShotAfter.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Gallery.Battle;
using Duskroll.Gallery.Windows;

namespace Duskroll.Gallery.Overlay;

/// <summary>Before a match begins: its mode and a countdown.</summary>
internal sealed class WaitingPage : GalleryPage
{
    public override string Name => "overlay/waiting";

    public override float ShotAfter => 1;

    public override void Make(Scene scene)
    {
        Veteran.SignIn();
        scene.Add(new Battlefield());
        var hud = scene.Add(new GameHud());
        hud.After(0.1f, () =>
        {
            hud.SetGameRules(new GameRulesInfo(GameMode.DeathMatch, 60, 15));
            // The panel takes its mode from the game data and must show the same one as the rules
            // above. First throws if the data lacks it.
            hud.SetUpWaitingPanel(GameData.Current.Modes.First(mode => mode.GameMode == GameMode.DeathMatch));
            hud.ShowGameTime();
            hud.UpdateGameTime(72);
            hud.SetPing(48);
        });
    }
}
