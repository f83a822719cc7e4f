using System.Collections;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// The end of a match: who won, with the scores of both teams and of everybody.
public sealed partial class MachResultScreen : Widget
{
    /// Seconds to read it in, before what the battle brought shows itself.
    private const float TimeToRead = 5;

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
        _chestTip.Text = isOffline
            ? isTeams ? Texts.TeamChestOnline : Texts.FfaChestOnline
            : isTeams ? Texts.TeamChest : Texts.FfaChest;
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
        StartRoutine(GoOn());
    }

    /// Whoever goes on earlier switches it off, and this with it.
    private IEnumerator GoOn()
    {
        yield return Wait.Seconds(TimeToRead);
        Continue?.Invoke();
    }
}
