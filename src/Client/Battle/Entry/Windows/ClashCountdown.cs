using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>The countdown to a clan war battle, which begins at the same time for all players. The lobby shows it.</summary>
internal static class ClashCountdown
{
    private const int SyncBattleSeconds = 5;

    /// <summary>Connects to the room at the end of the countdown.</summary>
    public static IEnumerator StartBattleInSeconds(MetagameHandlerClient.RoomInfo room)
    {
        for (var seconds = SyncBattleSeconds; seconds >= 1; seconds--)
        {
            App.CallSyncBattleStartInSeconds(seconds);
            yield return Wait.Seconds(1);
        }
        if (App.ScreenManager is { } menus)
        {
            menus.JoinMatch.LookFor(GameData.Current.Modes.Get(room.ModeId));
            menus.AppendWindow(menus.JoinMatch);
        }
        App.LastFight = (room.ModeId, null);
        StartBattleController.Play(room);
    }

    /// <summary>Closes the lobby after its countdown was stopped, because the server doesn't let the player in.</summary>
    public static void CallOff() => App.CallSyncBattleStartInSeconds(0);
}
