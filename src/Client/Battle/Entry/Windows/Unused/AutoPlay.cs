/*
 * Drives the client from battle to battle without a player by polling App.State: each pass of
 * StartAutoPlay waits, then either runs FindMatch from the menus or leaves a battle whose network
 * connection is inactive or whose result screen is showing.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows.Unused;

/// <summary>Soak test: plays team battles in a loop.</summary>
public static class AutoPlay
{
    private const float Pause = 10;
    private const float TimeAtHome = 3;

    private static readonly UniqueId _mode = UniqueId.Parse("a6581339-60ad-444c-6979-ba80465b041a");

    /// <summary>Runs until it is stopped.</summary>
    public static IEnumerator StartAutoPlay()
    {
        while (true)
        {
            yield return Wait.Seconds(Pause);
            if (App.State == App.AppState.Menus)
                yield return FindMatch();
            else if (App.State == App.AppState.Battle
                && (!App.NetworkManager.IsActive || Host.Current.Scenes.Find<MachResultScreen>() is { ActiveInScene: true }))
                Host.Current.Scenes.Find<GameHud>()?.Exit();
        }
    }

    private static IEnumerator FindMatch()
    {
        yield return Wait.Seconds(TimeAtHome);
        // Without a matching mode that has no PlayData, or without a screen manager, this attempt
        // ends quietly and the loop tries again on a later pass.
        if (App.PlayingModes.PlayingModes.FirstOrDefault(
            static mode => mode.ModeData?.UniqueId == _mode && mode.PlayData == null) is not { } mode || App.ScreenManager is not { } menus)
            yield break;
        menus.StartBattle.OnFindMatch(mode);
        yield return Wait.Seconds(Pause);
        // The warning stops nothing; if the client is still in the menus, the next pass searches
        // again.
        if (App.State != App.AppState.Battle)
            Log.Warning("No match was found");
    }
}
