using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>The windows on the way into battle, and what drives them.</summary>
public static class EntryWindows
{
    extension(ScreenManager manager)
    {
        public StartBattleController StartBattle => manager.Take<StartBattleController>();

        public JoinMatchWindow JoinMatch => manager.Take<JoinMatchWindow>();

        public LevelSelectController LevelSelect => manager.Take<LevelSelectController>();

        public BattleInvitesMessageController BattleInvites => manager.Take<BattleInvitesMessageController>();

        /// <summary>Opens the tournaments, beside the other ways to fight.</summary>
        public void OpenTournaments()
        {
            manager.OpenLevelSelect();
            manager.LevelSelect.TournamentSelected();
        }

        /// <summary>Opens the player's squad, or the ways into one.</summary>
        public void OpenSquad()
        {
            manager.OpenLevelSelect();
            manager.LevelSelect.PartySelected();
        }

        /// <summary>The lobby of the legions' common battle opens when there is a place in it.</summary>
        public Task<bool> JoinClanClash()
        {
            var joined = App.JoinSyncBattleLobby();
            joined.Then(_ => manager.ShowScreen(manager.Take<SyncBattleLobbyWindow>().Screen));
            return joined;
        }

        /// <summary>Who waits for the battle of his legion is led back there.</summary>
        public void OpenLevelSelect() =>
            manager.ShowScreen(
                App.ClanWar is { IsInBattleLobby: true } ? manager.Take<SyncBattleLobbyWindow>().Screen : manager.LevelSelect.Screen);
    }
}
