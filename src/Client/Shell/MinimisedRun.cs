using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// <summary>Keeps a minimised game running while the player is in an online battle, joins one, or waits for one in a squad or lobby. It
/// also finishes connecting to the account server, which would otherwise give up waiting.</summary>
public sealed class MinimisedRun : Component
{
    /// <summary>After the routines, so that a connection that has just begun counts.</summary>
    protected override void OnAfterFrame() => Host.RunsMinimised =
        App.NetworkManager.LocalClient != null || App.GetMetagameHandlerClient().IsConnecting
        || App.UserProfile is { HasParty: true } || App.ClanWar is { IsInBattleLobby: true }
        || (App.ScreenManager is { } menus && IsAwaitingBattle(menus));

    private static bool IsAwaitingBattle(ScreenManager menus) =>
        menus.IsOpen(nameof(JoinMatchWindow)) || menus.IsOpen(nameof(SyncBattleLobbyWindow))
        || (menus.IsOpen(nameof(LevelSelectController)) && menus.LevelSelect.IsAwaitingSquad);
}
