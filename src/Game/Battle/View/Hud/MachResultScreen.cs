using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// The end of a match: who won, the scores of both teams and of everybody.
public sealed partial class MachResultScreen : Widget
{
    private static readonly Color _gold = new(0.96862745f, 0.81960785f, 0.22352941f);

    /// The scoreboard whose rows are shown once more.
    public ScoresWindow? ScoresBoard { get; set; }

    public void Show(int allies, int enemies, bool isTeams)
    {
        _chestTip.Text = isTeams ? Texts.TeamChest : Texts.FfaChest;
        if (ScoresBoard != null)
            _resultBoard.CopyFrom(ScoresBoard.Board);
        _teamScorePanel.Active = _finalMessage.Active = isTeams;
        if (isTeams)
        {
            _finalMessage.Text = allies > enemies ? Texts.Victory : allies < enemies ? Texts.Defeat : Texts.Draw;
            _finalMessage.Color = allies > enemies ? _gold : Look.Ink;
            (_alliesScore.Text, _enemiesScore.Text) = ($"{allies}", $"{enemies}");
        }
        Active = true;
    }
}
