/*
 * Shows the score of a battle large at the top and eight statistics in a two-column grid below a
 * divider. The constructor builds the widgets once and Show only writes new values into them, so
 * it can run again with other stats. Statistics are matched to their words by position alone.
 */
using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>The player's score and eight statistics of a battle.</summary>
public sealed class BattleFigures : Panel
{
    private readonly Counter _score = new(Look.Value with { Size = 68, Weight = 800 })
    {
        Anchor = Anchor.TopLeft, Position = new(28, -48), Wraps = false,
    };
    /// <summary>
    /// Show fills these by index: 0 to 5 from its array of counts, 6 with accuracy and 7 with
    /// distance, so a word moved here needs its value moved there.
    /// </summary>
    private readonly Fact[] _facts =
    [
        .. new[] { Texts.Kills, Texts.Deaths, Texts.Combos, Texts.OneShot, Texts.Revenges, Texts.PickedUp, Texts.Accuracy, Texts.Distance }
            .Select(static word => new Fact(word, isNumberFirst: true)),
    ];

    public BattleFigures() : base(Look.MarkedPlate) => Children =
    [
        new Label(Texts.Score, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(28, -28) },
        _score,
        new Divider { Anchor = Anchor.TopEdge, Margins = new(28, 140, 28, 0), Height = 2 },
        new GridLayout
        {
            Anchor = Anchor.Fill, Margins = new(28, 156, 20, 14), CellSize = new(156, 72), Spacing = new(0, 8), Columns = 2,
            Children = _facts,
        },
    ];

    public void Show(BattleStats stats)
    {
        _score.Value = stats.Score;
        _score.CountUp();
        // Same order as the first six words; index 1 must stay deaths, because the loop colours a
        // zero there as good.
        int[] counts = [stats.Kills, stats.Deaths, stats.Combos, stats.OneShotKills, stats.RevengeKills, stats.TotalPacks];
        // Zeros are muted, except for zero deaths, which are an achievement.
        for (var i = 0; i < counts.Length; i++)
            (_facts[i].Number.Text, _facts[i].Number.Color) = ($"{counts[i]}", counts[i] > 0 ? Look.Ink : i == 1 ? Look.Good : Look.Muted);
        (_facts[6].Number.Text, _facts[7].Number.Text) =
            (Wording.Percent(stats.Accuracy, "F1"), Players.Texts.Kilometres.GetLocalized($"{stats.DistanceDriven / 1000:F1}"));
    }
}
