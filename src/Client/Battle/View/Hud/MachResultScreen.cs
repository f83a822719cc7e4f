using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Battle.View.Hud;

/// <summary>End of a match: the winner, and the scores of teams and players.</summary>
public sealed partial class MachResultScreen : Widget
{
    private static readonly Color _gold = new(0.96862745f, 0.81960785f, 0.22352941f);

    /// <summary>Called when the player continues to the rewards.</summary>
    public Action? Continue { get; set; }

    /// <summary>Victory, defeat or draw; empty in modes without teams.</summary>
    [ForTests]
    public string FinalMessage => _finalMessage.Text;

    /// <summary>Tells which places or teams win a crate.</summary>
    [ForTests]
    public string ChestTip => _chestTip.Text;

    /// <summary>Shows the result and takes over the scoreboard from its window.</summary>
    public void Show(int allies, int enemies, bool isTeams, bool isOffline, ScoreTable scoresBoard)
    {
        _chestTip.Text = DescribeCrates(isTeams, isOffline);
        _resultBoard.Object.AddChild(scoresBoard.Object);
        // Restores the size, which is small on the respawn screen.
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

    /// <summary>Describes who wins a crate. Beginners get their first one after a fixed number of battles, whether won or lost.</summary>
    private static string DescribeCrates(bool isTeams, bool isOffline)
    {
        var newcomer = App.UserProfile is { ChestsTutorialDone: false } profile ? profile : null;
        if (newcomer != null && CountBattlesToFirstCrate(newcomer, isOffline) is > 0 and var left)
            return Texts.FirstChestIn.GetLocalized($"{left}");
        if (isOffline)
            return isTeams ? Texts.TeamChestOnline : Texts.FfaChestOnline;
        return newcomer != null ? Texts.FirstChestNow : isTeams ? Texts.TeamChest : Texts.FfaChest;
    }

    /// <summary>Online battles of beginners count twice. This one has only been counted once so far.</summary>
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
