/*
 * Registers the scene that follows a battle and builds its canvas whenever the scene is made. One
 * button starts the last play again through the network manager, the other quits the host.
 */
using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Shell;

namespace Duskroll.Battle.Entry;

/// Stands in for the menus after a battle: another one, or the end of the game.
public static class AfterBattleScene
{
    public const string Name = "After Battle";

    public static void Register(Scenes scenes) => scenes.Register(Name, Make);

    private static void Make(Scene scene) => scene.Add(new Canvas
    {
        Children =
        [
            new Panel(new PanelStyle(new(0x5A4350), Look.Night)) { Anchor = Anchor.Fill },
            new VerticalLayout
            {
                Spacing = 24, Children =
                [
                    new Button(Texts.AnotherBattle, Look.Main) { Size = new(460, 104), Clicked = BattleAgain },
                    new Button(Texts.Quit) { Size = new(460, 84), Clicked = Host.Current.Quit },
                ],
            },
        ],
    });

    /// The same play once more.
    private static void BattleAgain()
    {
        // MatchInfo may be null, and the click then does nothing. Only the play's id goes into the
        // new match info; the map is the one the manager still holds.
        var battles = App.NetworkManager;
        if (battles.MatchInfo is { } last)
            battles.StartOfflineClient(new MatchInfo(last.PlayDataId), battles.Map);
    }
}
