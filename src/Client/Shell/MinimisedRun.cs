using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// <summary>Keeps a minimised game running while the player is in an online battle, joins one, or waits for one in a squad or
/// lobby.</summary>
public sealed class MinimisedRun : Component
{
    protected override void OnFrame() => Host.RunsMinimised = App.NetworkManager.LocalClient != null
        || App.UserProfile is { HasParty: true } || App.ClanWar is { IsInBattleLobby: true }
        || (App.ScreenManager is { } menus
            && (menus.IsOpen(nameof(JoinMatchWindow)) || menus.IsOpen(nameof(SyncBattleLobbyWindow))
                || (menus.IsOpen(nameof(LevelSelectController)) && menus.LevelSelect.IsAwaitingSquad)));
}
