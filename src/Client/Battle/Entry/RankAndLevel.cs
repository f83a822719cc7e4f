using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Progress towards the next rank and level after a battle, with the offer to count the battle twice.</summary>
public sealed class RankAndLevel : Panel
{
    private const float OwnHeight = 318;

    private readonly Image _badge = new() { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false };
    private readonly Label _rank = new(Look.Strong with { Weight = 700 })
    {
        Anchor = Anchor.TopEdge, Margins = new(126, 34, 24, 0), Height = 34, Wraps = false,
    };
    private readonly Label _nextRank = new(Look.Small)
    {
        Anchor = Anchor.TopEdge, Margins = new(126, 70, 24, 0), Height = 26, Wraps = false,
    };
    private readonly ProgressLine _rankLine = new() { Anchor = Anchor.TopEdge, Margins = new(28, 82, 28, 0), Height = 92 };
    private readonly ProgressLine _levelLine = new() { Anchor = Anchor.TopEdge, Margins = new(28, 196, 28, 0), Height = 92 };

    public RankAndLevel(BattleDoubling doubling) : base(Look.MarkedPlate)
    {
        Height = OwnHeight;
        doubling.Fitted = room => Height = OwnHeight + room;
        Children =
        [
            new Panel(Look.Field) { Anchor = Anchor.TopLeft, Position = new(28, -28), Size = new(80), Children = [_badge] },
            _rank, _nextRank, _rankLine, _levelLine, doubling,
        ];
    }

    /// <summary>Shows the progress from this rank to the next one; a surplus is cut off.</summary>
    public void ShowRank(RankData rank, int score, int gain)
    {
        var next = App.Ranks.GetNext(rank);
        (_badge.Picture, _rank.Text) = (rank.Sprite, rank.Title);
        _nextRank.Text = next == null ? Texts.HighestRank : Texts.NextRank.GetLocalized(next.Title);
        var goal = next?.ScoreNeeded ?? score;
        _rankLine.Show(Math.Min(score, goal), goal, gain, end: next == null ? Players.Texts.Highest.GetLocalized() : null);
    }

    /// <summary>Shows the progress from this level to the next one. Each battle brings the same number of points.</summary>
    public void ShowLevel(PlayerLevelData level, int battles, int gain)
    {
        var next = App.PlayerLevels.GetNext(level);
        var goal = next?.BattlesNeeded ?? battles;
        _levelLine.Title = level.Title;
        _levelLine.Show(
            Math.Min(battles, goal) * PlayerLevelData.PointsOfBattle, goal * PlayerLevelData.PointsOfBattle,
            gain * PlayerLevelData.PointsOfBattle, level.BattlesNeeded * PlayerLevelData.PointsOfBattle,
            next == null ? Players.Texts.Highest.GetLocalized() : null);
    }
}
