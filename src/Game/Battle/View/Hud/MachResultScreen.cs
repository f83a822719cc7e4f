using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Battle.View.Hud;

/// The end of a match: who won, with the scores of both teams and of everybody.
public sealed partial class MachResultScreen : Widget
{
    private static readonly Color _gold = new(0.96862745f, 0.81960785f, 0.22352941f);

    /// On to what the battle brought.
    public Action? Continue { get; set; }

    /// The final message, empty where nobody wins as a team.
    public string FinalMessage => _finalMessage.Text;

    /// Who earns a chest.
    public string ChestTip => _chestTip.Text;

    /// The scoreboard, which is not needed elsewhere any more, moves over here.
    public void Show(int allies, int enemies, bool isTeams, bool isOffline, ScoreTable scoresBoard)
    {
        _chestTip.Text = DescribeCrates(isTeams, isOffline);
        _resultBoard.Object.AddChild(scoresBoard.Object);
        (scoresBoard.Anchor, scoresBoard.Margins) = (Anchor.Fill, default);
        _teamScorePanel.Active = isTeams;
        if (isTeams)
        {
            _finalMessage.Text = allies > enemies ? Texts.Victory : allies < enemies ? Texts.Defeat : Texts.Draw;
            _finalMessage.Color = allies > enemies ? _gold : Look.Ink;
            (_alliesScore.Text, _enemiesScore.Text) = ($"{allies}", $"{enemies}");
        }
        Active = true;
    }

    /// What a battle earns now; who has never opened a crate gets his first one after some battles, won or lost.
    private static string DescribeCrates(bool isTeams, bool isOffline)
    {
        if (isOffline)
            return isTeams ? Texts.TeamChestOnline : Texts.FfaChestOnline;
        if (App.UserProfile is not { ChestsTutorialDone: false, Stats.Battles: var battles })
            return isTeams ? Texts.TeamChest : Texts.FfaChest;
        var left = TankNetworkManager.BattlesBeforeTutorialChest + 1 - battles;
        return left > 0 ? Texts.FirstChestIn.GetLocalized($"{left}") : Texts.FirstChestNow;
    }
}
