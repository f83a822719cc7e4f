using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Battle.View.Hud;

/// <summary>The end of a match: who won, with the scores of both teams and of everybody.</summary>
public sealed partial class MachResultScreen : Widget
{
    private static readonly Color _gold = new(0.96862745f, 0.81960785f, 0.22352941f);

    /// <summary>On to what the battle brought.</summary>
    public Action? Continue { get; set; }

    /// <summary>The final message, empty where nobody wins as a team.</summary>
    [ForTests]
    public string FinalMessage => _finalMessage.Text;

    /// <summary>Who earns a chest.</summary>
    [ForTests]
    public string ChestTip => _chestTip.Text;

    /// <summary>The scoreboard, which is not needed elsewhere any more, moves over here.</summary>
    public void Show(int allies, int enemies, bool isTeams, bool isOffline, ScoreTable scoresBoard)
    {
        _chestTip.Text = DescribeCrates(isTeams, isOffline);
        _resultBoard.Object.AddChild(scoresBoard.Object);
        // Between two lives it was small.
        (scoresBoard.Anchor, scoresBoard.Margins, scoresBoard.IsSmall) = (Anchor.Fill, default, false);
        _teamScorePanel.Active = isTeams;
        if (isTeams)
        {
            _finalMessage.Text = allies > enemies ? Texts.Victory : allies < enemies ? Texts.Defeat : Texts.Draw;
            _finalMessage.Color = allies > enemies ? _gold : Look.Ink;
            (_alliesScore.Text, _enemiesScore.Text) = ($"{allies}", $"{enemies}");
        }
        Active = true;
    }

    /// <summary>What a battle earns now; who has never opened a crate gets his first one after some battles, won or lost.</summary>
    private static string DescribeCrates(bool isTeams, bool isOffline)
    {
        var newcomer = App.UserProfile is { ChestsTutorialDone: false } profile ? profile : null;
        if (newcomer != null && CountBattlesToFirstCrate(newcomer, isOffline) is > 0 and var left)
            return Texts.FirstChestIn.GetLocalized($"{left}");
        if (isOffline)
            return isTeams ? Texts.TeamChestOnline : Texts.FfaChestOnline;
        return newcomer != null ? Texts.FirstChestNow : isTeams ? Texts.TeamChest : Texts.FfaChest;
    }
    /// <summary>The results count an online battle of a beginner twice, this one as well.</summary>
    private static int CountBattlesToFirstCrate(Profile newcomer, bool isOffline)
    {
        var each = newcomer.PlayerLevel.Level < BattleDoubling.FirstLevelOfChoice ? 2 : 1;
        var fought = newcomer.Stats.Battles;
        if (fought > TankNetworkManager.BattlesBeforeTutorialChest)
            return 0;
        if (!isOffline)
            fought += each - 1;
        return 1 + Math.Max(0, (TankNetworkManager.BattlesBeforeTutorialChest - fought + each - 1) / each);
    }
}
