/*
 * Draws two ladders with made-up progress, one at the top with a single reward per step and one at
 * the bottom with two. GetStage gives both the same pattern of taken, ready, next and coming
 * rewards, counted from the first step.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>Reward ladders: ranks with one row of rewards, orders with two.</summary>
public sealed class LadderPage : WidgetsPage
{
    public override string Name => "widgets/ladder";

    protected override IEnumerable<Widget> Make()
    {
        // Ranks 7 to 18. GetStage wants a step counted from 0, hence i - 7: ranks 7 to 9 are
        // taken, 10 is ready, 11 is next. Rank 10 shows "Tier 7" and 25,000 points. Rank 9 gets a
        // larger image, to show uneven sizes.
        yield return new Ladder
        {
            Anchor = Anchor.TopEdge, Margins = new(0, 60, 0, 0), Height = 400, Reached = 3.4f,
            Steps =
            [
                .. Enumerable.Range(7, 12)
                    .Select(i => new Ladder.Step(
                        new Image(new($"ranks/{i:00}")) { Size = new(i == 9 ? 116 : 90) },
                        $"Rank {i}",
                        $"{i * 2500:N0}",
                        new RewardTile(new(new("tanks/rampart"), "", $"Tier {i - 3}")) { Size = new(216, 170), State = GetStage(i - 7) })),
            ],
        };
        // 30 steps from 400 to 12,000 points, with the first four marks set. The first reward of
        // each step stays locked while the second follows GetStage.
        yield return new Ladder(196)
        {
            Anchor = Anchor.BottomEdge, Margins = new(230, 0, 0, 80), Height = 420, Reached = 4.6f,
            Steps =
            [
                .. Enumerable.Range(0, 30)
                    .Select(i => new Ladder.Step(
                        new LadderMark($"{(i + 1) * 400:N0}", i < 4),
                        "", "",
                        new RewardTile(new(new("chests/gold-crate"), "", "Gold Crate")) { State = RewardTile.Stage.Locked },
                        new RewardTile(new(Icons.Get("silver"), "500")) { State = GetStage(i) })),
            ],
        };
    }

    private static RewardTile.Stage GetStage(int step) =>
        step < 3 ? RewardTile.Stage.Taken : step == 3 ? RewardTile.Stage.Ready
            : step == 4 ? RewardTile.Stage.Next
            : RewardTile.Stage.Coming;
}
