using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// The windows on the way into battle, and what drives them.
public static class EntryWindows
{
    extension(ScreenManager manager)
    {
        public StartBattleController StartBattle => manager.Take<StartBattleController>();

        public JoinMatchWindow JoinMatch => manager.Take<JoinMatchWindow>();

        public LevelSelectController LevelSelect => manager.Take<LevelSelectController>();

        public BattleInvitesMessageController BattleInvites => manager.Take<BattleInvitesMessageController>();

        /// Opens the tournaments, beside the other ways to fight.
        public void OpenTournaments()
        {
            manager.OpenLevelSelect();
            manager.LevelSelect.TournamentSelected();
        }

        public void OpenLevelSelect() => manager.ShowScreen(manager.LevelSelect.Screen);
    }
}
