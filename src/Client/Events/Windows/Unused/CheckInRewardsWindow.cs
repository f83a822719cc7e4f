/*
 * Shows a calendar of daily rewards and hands out the one that came with it. Setup must run before
 * Show, since it stores the data and fills the cells, leaving today's unstamped while a reward is
 * pending. Show then starts AnimateReward, which stamps that cell, clears the pending reward and
 * passes it to ApplyRewardInternal. From there currency leads to a popup and a crate to a server
 * claim.
 */
using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows.Unused;

/// <summary>The long calendar. The answer that brings it includes today's reward, which is stamped and added here.</summary>
public sealed class CheckInRewardsWindow : Window
{
    private const float StampDelay = 0.2f;
    private const float StampTime = 1;

    private readonly RowList<CheckInRewardCell> _cells = new(
        static () => new CheckInRewardCell(),
        new CardGrid { CellSize = new(220, 214), Spacing = new(16) });
    private readonly TimeChip _endsInLabel = new() { Words = Ui.Texts.TimeLeft };

    public CheckInEvent? Data { get; private set; }

    /// <summary>The reward that the last answer has granted, until it is shown.</summary>
    public CheckInReward? CheckInReward => Data?.reward;

    /// <summary>
    /// Zero-based index of the last collected day, or -1 when there is none.
    /// </summary>
    private int Today => (Data?.rewardsCollected ?? 0) - 1;

    public void Setup(CheckInEvent data)
    {
        // Stored first, because Today reads it inside the callback below. With three rewards
        // collected Today is 2, so cells 0 to 2 count as collected and cell 2 is highlighted.
        Data = data;
        var index = 0;
        _cells.Show(data.rewards ?? [], (cell, reward) =>
        {
            cell.Setup(reward, index, Today >= index, index == Today, data.reward != null);
            index++;
        });
    }

    public override void Show()
    {
        _endsInLabel.Until = Data?.endDate > App.ServerTime ? Data.endDate : null;
        base.Show();
        // AnimateReward indexes both the cells and the rewards with Today, so the range is checked
        // here.
        if (Data is { reward: not null } && Today >= 0 && Today < _cells.Count)
            StartRoutine(AnimateReward());
    }

    /// <summary>Adds a reward to the profile: money at once, a crate when the server has opened it.</summary>
    public void ApplyRewardInternal(CheckInReward? reward)
    {
        // A null reward matches neither pattern, so nothing happens.
        if (reward is { softCurrency: > 0 } or { hardCurrency: > 0 })
            ClaimNormalReward(reward);
        else if (reward is { bronzeCrate: > 0 } or { silverCrate: > 0 } or { goldCrate: > 0 } or { platinumCrate: > 0 }
            or { diamondCrate: > 0 })
            StartRoutine(ClaimRewardsInternal());
    }

    protected override void Build() => Children = [new WindowFrame(this, Texts.Calendar, _endsInLabel, _cells) { Width = 1740 }];

    private static void ClaimNormalReward(CheckInReward reward)
    {
        var popup = App.ScreenManager!.Take<CheckInNormalRewardsPopup>();
        popup.Setup(reward);
        popup.Append();
    }

    private IEnumerator AnimateReward()
    {
        yield return Wait.EndOfFrame;
        yield return Wait.Seconds(StampDelay);
        var (cell, reward) = (_cells.Rows.ElementAt(Today), Data!.rewards![Today]);
        cell.Setup(reward, Today, collected: true, highlighted: true, hasNewReward: false);
        for (var time = 0f; time < StampTime; time += Clock.UnscaledDelta)
        {
            // The zoom starts at 1.25, is 1.125 after 0.125 s and reaches 1 after a quarter of
            // StampTime. The rest of the time is a pause before the reward opens.
            cell.Zoom = 1 + (0.25f * MathF.Max(0, 1 - (4 * time / StampTime)));
            yield return null;
        }
        // A long frame can end the loop while the cell is still enlarged.
        cell.Zoom = 1;
        var prize = Data.reward;
        // Cleared before it is applied, so showing the window again with the same data does not
        // grant it twice.
        Data.reward = null;
        ApplyRewardInternal(prize);
    }

    /// <summary>Opens the crate. After a failure the server keeps it for the next time.</summary>
    private IEnumerator ClaimRewardsInternal()
    {
        var owner = App.UserProfile;
        var claim = App.ClaimCheckInRewards();
        yield return claim;
        // Without an outcome the window stays open and no crate is shown.
        if (claim.Outcome is not { } crates)
            yield break;
        BackIfOnTop();
        ClanWarClaimRewardPopUp.Open(crates, owner);
    }
}
