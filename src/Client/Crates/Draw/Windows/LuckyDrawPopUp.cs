/*
 * Runs a draw from the press to the prize. Both buttons end in DrawTask, which confirms the price,
 * asks the server, prepares the rewards window and then plays the light's run on the wheel. The
 * prize is handed over by GiveReward, either after the run or when the window is dismissed, and
 * _canGetReward makes sure that this happens once. Clicks during the run only set _skipAnimation,
 * which the run reads at its next step.
 */
using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Crates.Draw.Windows;

/// <summary>The lucky draw. The server picks the prize; the light's path only shows it.</summary>
public sealed partial class LuckyDrawPopUp : ProfileWindow
{
    /// <summary>
    /// These words are also sent with the draw request and to the analytics, so changing one
    /// affects more than this window.
    /// </summary>
    private const string DRAW_TYPE_TICKET = "ticket";
    private const string DRAW_TYPE_GOLD = "gold";
    private const string DRAW_TYPE_FREE = "free";

    /// <summary>
    /// Seconds the won prize stays in view before the rewards appear.
    /// </summary>
    private const float RestTime = 0.3f;

    /// <summary>
    /// True from the server's answer until the rewards are shown.
    /// </summary>
    private bool _canGetReward;
    private bool _skipAnimation;

    public override UIScreen Screen => field ??= new SceneObject("Lucky draw").Add(new UIScreen { Windows = { this } });

    /// <summary>True when the server's configuration has prizes.</summary>
    public static bool IsThere => App.ActivityData.CurrentluckDrawRewards is { Count: > 0 };

    /// <summary>
    /// Needs the draw's configuration to be loaded; it throws without it.
    /// </summary>
    private static Metagame.LuckDrawConfig Rules => App.ActivityData.luckDraw!.config!;

    public static void Open()
    {
        if (App.ScreenManager is { } menus && IsThere)
            menus.ShowScreen(menus.Take<LuckyDrawPopUp>().Screen);
    }

    /// <summary>How a single draw is paid: free, with a ticket or with gold, in this order.</summary>
    internal static string TypeOf(LocalProfile profile) =>
        profile.luckDrawStates.free ? DRAW_TYPE_FREE : profile.luckyTicket >= Rules.onceLuckyTicket ? DRAW_TYPE_TICKET : DRAW_TYPE_GOLD;

    /// <summary>Number of bundles that contain military tokens.</summary>
    public static int GetMilitaryTokenCount(IEnumerable<Email.Annex> rewards) => rewards.Count(static bundle => bundle.militaryToken > 0);

    /// <summary>Closing the window skips the animation and grants the prize.</summary>
    public override void Dismiss()
    {
        // The window is dismissed first, then the rewards are appended. With no draw answered yet,
        // GiveReward does nothing.
        base.Dismiss();
        GiveReward();
    }

    public void StopAnimation() => _skipAnimation = true;

    /// <summary>Shows what a prize is and how many the player has. During a draw, a click on a prize only skips the animation.</summary>
    private void ShowPrize(int index)
    {
        // A waiting button means that a draw is under way.
        if (_drawButton.IsWaiting || _drawButtonTenTimes.IsWaiting)
            StopAnimation();
        else
            RewardShowWindow.Open(App.ActivityData.CurrentluckDrawRewards![index]);
    }

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        // Everything below reads the prize list or the rules without checking them again.
        if (!IsThere)
            return;
        ShowBest(profile);
        _wheel.Show(App.ActivityData.CurrentluckDrawRewards!);
        _wheel.ShowEngine(profile.engine, Rules.engineLimit);
        RefreshExtraRewards(profile);
        ShowPrices(profile);
    }

    private IEnumerator DrawOnceTask()
    {
        // The payment is settled once, at the press. Only gold has a price to confirm; a free or
        // ticket draw passes null and costs 0.
        var type = TypeOf(App.UserProfile!);
        return DrawTask(type, type == DRAW_TYPE_GOLD ? static () => App.ActivityData.LuckDrawOnceHardCurrency : null, 1);
    }

    private IEnumerator DrawTenTimesTask() =>
        DrawTask(DRAW_TYPE_GOLD, static () => App.ActivityData.LuckDrawTenHardCurrency, Rules.tenTimesLuckDraw);

    private IEnumerator DrawTask(string type, Func<int>? price, int times)
    {
        var cost = 0;
        if (price != null)
        {
            var agreed = App.Store.ConfirmPurchase(price, Store.Currency.Hard, Texts.AskDraw);
            yield return agreed;
            // The player did not agree, so the task ends before anything is sent.
            if (!agreed.Valid)
                yield break;
            cost = agreed.Result!.Value;
        }
        App.GarageAudio?.PlayLuckDrawClick();
        // The server gets the agreed cost, and the number of tickets only for a ticket draw.
        var request = App.Draw(type, times == 1, cost, type == DRAW_TYPE_TICKET ? Rules.onceLuckyTicket : 0);
        yield return request;
        var won = request.Demand()!;
        LuckyDrawButton.New.MarkSeen();
        Analytics.SendLuckDraw(type, times, GetMilitaryTokenCount(won.rewards!), cost);
        // Set before the light starts, so that closing the window during its run still shows the
        // prize.
        _canGetReward = true;
        // Filled now for the same reason: GiveReward only appends this window and passes nothing
        // to it.
        App.ScreenManager?.Take<LotteryRewardsPopUp>().SetUp(won.rewards!, won.chestRewards);
        // The window may have been closed while the request ran. The light is then left out, but
        // the rewards still follow.
        if (this.Exists() && ActiveInScene && !Dismissing)
            yield return StartLuckDraw(won.index);
        GiveReward();
    }

    /// <summary>Moves the light around once and on to the prize, slowing down.</summary>
    private IEnumerator StartLuckDraw(int index)
    {
        // Forgets clicks made on the wheel before the draw, which would otherwise speed up this
        // run.
        _skipAnimation = false;
        // Steps per second, the number of last steps that brake, and the strength of the braking.
        var (speed, slowDownDistance, slowDown) = (15f, 10, 3f / 11);
        // One full round and then the prize: with 8 prizes and index 3 the last step is 11.
        var last = _wheel.Count + index;
        for (var step = 0; step <= last; step++)
        {
            _wheel.Lit = step % _wheel.Count;
            // A click does not end the run but makes it faster. The flag is cleared at once, or
            // each later step would set the speed back to 30 and undo the braking.
            if (_skipAnimation)
                (speed, slowDownDistance, slowDown, _skipAnimation) = (30, 3, 5, false);
            // Each braking step takes off less than the one before. From 9 steps left down to 0
            // that is 45 * 3/11, about 12.3, so the speed falls from 15 to about 2.7 and the last
            // pause lasts about 0.37 seconds. After a skip it falls from 30 to 15.
            if (step > last - slowDownDistance)
                speed -= slowDown * (last - step);
            if (step == last)
            {
                _wheel.IsWon = true;
                App.GarageAudio?.PlayLuckDrawStop();
            }
            else
                App.GarageAudio?.PlayLuckDrawAnimation();
            yield return Pause(1 / speed);
        }
        yield return Pause(RestTime);
    }

    /// <summary>Waits, but not after the window was closed.</summary>
    private IEnumerator Pause(float seconds)
    {
        // Checked every frame, so closing the window ends the current pause and leaves the
        // remaining steps without any wait.
        for (var passed = 0f; passed < seconds && !Dismissing && ActiveInScene; passed += Host.Clock.UnscaledDelta)
            yield return null;
    }

    private void GiveReward()
    {
        // The first caller clears the flag and a second one returns here. Without a screen manager
        // the flag stays set.
        if (!_canGetReward || App.ScreenManager is not { } menus)
            return;
        (_canGetReward, _wheel.IsWon) = (false, false);
        App.GarageAudio?.PlayLuckDrawGetReward();
        menus.Take<LotteryRewardsPopUp>().Append();
    }
}
