/*
 * Shows how far the player's payments have come on a ladder of amounts, and lets him collect the
 * reward of each amount reached. Refresh reads the total and the steps from the profile, has
 * CumulativeListItem make a tile for each step and tells the ladder how far to fill. Amounts
 * arrive as text and go through Number before they are compared. The steps must be sorted by
 * ascending amount, because the last one is taken as the highest and the count of reached steps
 * serves as an index.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Career;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Rewards for the total amount of payments during an event, as a ladder.</summary>
public sealed class CumulativePopUp : ProfileWidget
{
    private const float StepWidth = 210;

    private readonly Label _totalCharge = new(Look.Value with { Size = 54, Weight = 800 })
    {
        Anchor = Anchor.TopLeft, Size = new(900, 66), Wraps = false,
    };
    private readonly Ladder _scrollView = new(StepWidth) { Anchor = Anchor.Fill, Margins = new(0, 66, 0, 0) };
    /// <summary>
    /// What the ladder was last built from. An equal state leaves it alone, so a refresh doesn't
    /// rebuild the tiles or move the player's scroll position.
    /// </summary>
    private (float Total, int Received, string Pool)? _shown;

    public CumulativePopUp()
    {
        Size = new(1000, 330);
        Children = [_totalCharge, _scrollView];
    }

    /// <summary>Number of rewards to collect.</summary>
    public static int CountReady(LocalProfile profile) =>
        profile is { CurrentAccRecharge: { } paid, AvailableAccRechargePoolData.contents: { } steps }
            ? steps.Count(step => Number(paid.totalRecharge) >= Number(step.target) && !paid.receivedRewards.Contains(step.target!))
            : 0;

    protected override void Refresh(LocalProfile profile)
    {
        // An empty list has to stop here, because the last step is read next.
        if (profile is not { CurrentAccRecharge: { } paid, AvailableAccRechargePoolData.contents: { Count: > 0 } steps })
            return;
        var (total, most) = (Number(paid.totalRecharge), Number(steps[^1].target));
        // The total shown stops at the last amount: 120 paid on a ladder up to 100 reads 100.
        _totalCharge.Text = $"{(most > total ? paid.totalRecharge : steps[^1].target)} (USD)";
        var state = (total, paid.receivedRewards.Count, paid.poolId);
        if (_shown == state)
            return;
        _shown = state;
        _scrollView.Steps = [.. steps.Select(step => CumulativeListItem.Make(step, total, paid.receivedRewards.Contains(step.target!)))];
        _scrollView.Reached = ReachedOf(total, steps);
        _scrollView.GoToNext();
    }

    /// <summary>
    /// Null or unreadable text gives 0. The invariant culture reads 4.99 alike whatever the
    /// device's language.
    /// </summary>
    internal static float Number(string? text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Number of steps reached, plus the fraction of the next one.</summary>
    private static float ReachedOf(float total, List<Metagame.AccRechargeActivityContent> steps)
    {
        var reached = steps.Count(step => total >= Number(step.target));
        // There is no next step to measure against, so the bar ends half a step beyond the last:
        // 3.5 for three steps.
        if (reached == steps.Count)
            return reached + 0.5f;
        var before = reached == 0 ? 0 : Number(steps[reached - 1].target);
        // With steps at 10 and 30, a total of 15 gives 1 + 5 / 20 = 1.25. The divisor is at least
        // 1, so two equal amounts can't divide by zero.
        return reached + ((total - before) / MathF.Max(1, Number(steps[reached].target) - before));
    }
}

/// <summary>A step of the ladder: an amount and its reward.</summary>
public static class CumulativeListItem
{
    public static Ladder.Step Make(Metagame.AccRechargeActivityContent content, float total, bool isCollected)
    {
        var isReached = total >= CumulativePopUp.Number(content.target);
        var tile = new RewardTile(BundleFace.Of(content.rewards))
        {
            State = isCollected ? RewardTile.Stage.Taken : isReached ? RewardTile.Stage.Ready : RewardTile.Stage.Coming,
        };
        // Only a reached, uncollected step can be claimed. The others open a view of their
        // contents.
        if (tile.State == RewardTile.Stage.Ready)
            tile.Run = () => GetTargetReward(content);
        else
            tile.Clicked = () => RewardShowWindow.Open(content.rewards ?? new());
        return new(new LadderMark($"{content.target} (USD)", isReached) { Width = 150 }, "", "", tile);
    }

    /// <summary>Collects a reward. The tile shows a refusal and can be clicked again.</summary>
    private static IEnumerator GetTargetReward(Metagame.AccRechargeActivityContent content)
    {
        // The claim must have returned before Demand reads it. The crates it gives are shown along
        // with the rewards listed in the step.
        var claim = App.ClaimRecharge(content.target!);
        yield return claim;
        var crates = claim.Demand();
        Analytics.SendClaimAccRechargeThinkingLogEvent(content.target!);
        RewardsWindow.Open(content.rewards ?? new(), crates);
    }
}
