using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Legions;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Access to the windows and controllers on the way into a battle.</summary>
public static class EntryWindows
{
    extension(ScreenManager manager)
    {
        public StartBattleController StartBattle => manager.Take<StartBattleController>();

        public JoinMatchWindow JoinMatch => manager.Take<JoinMatchWindow>();

        public LevelSelectController LevelSelect => manager.Take<LevelSelectController>();

        public BattleInvitesMessageController BattleInvites => manager.Take<BattleInvitesMessageController>();

        /// <summary>Opens the cups, a tab of the mode selection.</summary>
        public void OpenTournaments()
        {
            manager.OpenLevelSelect();
            manager.LevelSelect.TournamentSelected();
        }

        /// <summary>Opens the squad tab.</summary>
        public void OpenSquad()
        {
            manager.OpenLevelSelect();
            manager.LevelSelect.PartySelected();
        }

        /// <summary>Joins the lobby of the clan war battle and opens it once the server has granted a place. Players in a squad are asked
        /// first.</summary>
        public Task JoinClanClash() => manager.StartNetworkTask(JoinClash(manager));

        /// <summary>Asks players in the clan war lobby whether they want to leave it. Cancelled when they stay, and when the countdown
        /// has begun, which they then see.</summary>
        public IEnumerator LeaveClanClash()
        {
            if (App.ClanWar is not { IsInBattleLobby: true })
                yield break;
            var lobby = manager.Take<SyncBattleLobbyWindow>();
            if (!lobby.IsBeginning)
                yield return Ask(Texts.WarBattle, Texts.LeaveLobbyQuestion, Texts.LeaveLobby);
            if (lobby.IsBeginning)
            {
                manager.ShowScreen(lobby.Screen);
                throw new OperationCanceledException();
            }
            // Also closes the lobby and everything above it.
            manager.ShowScreen(manager.BootScreen);
            yield return App.LeaveSyncBattleLobby();
        }

        /// <summary>Opens the mode selection, or the clan war lobby for players who are in it.</summary>
        public void OpenLevelSelect() =>
            manager.ShowScreen(
                App.ClanWar is { IsInBattleLobby: true } ? manager.Take<SyncBattleLobbyWindow>().Screen : manager.LevelSelect.Screen);
    }

    private static IEnumerator JoinClash(ScreenManager manager)
    {
        if (App.UserProfile is { CurrentParty: not null })
            yield return Ask(Texts.SquadHeading, Texts.LeaveSquadQuestion, Texts.YesLeave);
        var profile = App.UserProfile;
        var joined = App.JoinSyncBattleLobby();
        yield return joined;
        // The server may have let the player in, and would call him into the clash from any screen. Each sign-in creates a new profile.
        if (LostAnswerException.Of(joined) != null)
        {
            yield return Wait.Until(() => App.UserProfile != profile && App.IsMetagameConnected);
            joined = App.JoinSyncBattleLobby();
            yield return joined;
        }
        if (joined.Failure is { } refusal)
            throw refusal;
        // An open lobby would be left when it is shown again.
        var lobby = manager.Take<SyncBattleLobbyWindow>();
        if (!manager.IsOnTop(lobby))
            manager.ShowScreen(lobby.Screen);
    }

    private static IEnumerator Ask(string heading, string question, string leave)
    {
        var answer = new ActionTask<bool>();
        var stay = new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, () => answer.Complete(false)).WithCaption(Texts.Stay);
        PopUp.Build().WithTitle(heading).WithContent(question).WithCloseButton(stay)
            .WithButtons(stay, new PopUpButtonData(PopUpButtonData.StyleType.Loss, () => answer.Complete(true)).WithCaption(leave)).Show();
        yield return answer;
        if (!answer.Result)
            throw new OperationCanceledException();
    }
}
