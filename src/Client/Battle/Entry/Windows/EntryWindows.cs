using System.Collections;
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

        /// <summary>The lobby of the legions' common battle opens when there is a place in it. Whoever has a squad is asked first.</summary>
        public Task JoinClanClash() => manager.StartTask(JoinClash(manager));

        /// <summary>Asks whoever waits for the legions' common battle whether he leaves it. Cancelled when he stays.</summary>
        public IEnumerator LeaveClanClash()
        {
            if (App.ClanWar is not { IsInBattleLobby: true })
                yield break;
            yield return Ask(Texts.WarBattle, Texts.LeaveLobbyQuestion, Texts.LeaveLobby);
            // With what lies above it the lobby goes, too.
            manager.ShowScreen(manager.BootScreen);
            yield return App.LeaveSyncBattleLobby();
        }

        /// <summary>Who waits for the battle of his legion is led back there.</summary>
        public void OpenLevelSelect() =>
            manager.ShowScreen(
                App.ClanWar is { IsInBattleLobby: true } ? manager.Take<SyncBattleLobbyWindow>().Screen : manager.LevelSelect.Screen);
    }

    private static IEnumerator JoinClash(ScreenManager manager)
    {
        if (App.UserProfile is { CurrentParty: not null })
            yield return Ask(Texts.SquadHeading, Texts.LeaveSquadQuestion, Texts.YesLeave);
        var joined = App.JoinSyncBattleLobby();
        yield return joined;
        if (joined.Failure is { } refusal)
            throw refusal;
        manager.ShowScreen(manager.Take<SyncBattleLobbyWindow>().Screen);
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
