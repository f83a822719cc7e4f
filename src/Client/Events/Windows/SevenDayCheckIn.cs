using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>The weekly check-in: a reward for each day and one for the full week, with a second row for owners of the extra card. The
/// server returns the whole calendar with each claim.</summary>
public sealed partial class SevenDayCheckIn : ProfileWindow
{
    public const int Days = 7;

    private bool? _hadCard;

    public override UIScreen Screen => field ??= new SceneObject("Seven days").Add(new UIScreen { Windows = { this } });

    public static NewCheckInEvent? NewCheckInData => App.UserProfile?.CheckIn;

    /// <summary>The reward that the last answer has granted, until it is shown.</summary>
    [Unused]
    public static Email.Annex? CheckInReward => NewCheckInData?.reward;

    /// <summary>True when all seven days have been collected.</summary>
    public static bool CanShowExtraReward => NewCheckInData is { collectedList.Count: >= Days };

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<SevenDayCheckIn>().Screen);
    }

    /// <summary>True when there is a reward to collect or a missed day to buy.</summary>
    public static bool IsAwardBadgetShow(NewCheckInEvent calendar) =>
        HasAnyRewardCanClaim(calendar.currentNumber, calendar.rewards, calendar.collectedList, calendar.bigRewardCollected)
        || (calendar.hasExtraRewards && HasAnyRewardCanClaim(
            calendar.currentNumber, calendar.extraRewards, calendar.extraCollectedList, calendar.extraBigRewardCollected));

    public static bool HasAnyRewardCanClaim(int today, List<Email.Annex>? rewards, List<int>? collected, bool isBigRewardTaken)
    {
        for (var day = 0; day < rewards?.Count; day++)
        {
            if (day > today)
                return false;
            if (collected?.Contains(day) != true)
                return true;
        }
        return !isBigRewardTaken;
    }

    /// <summary>Adds a granted reward to the profile, once, and shows it.</summary>
    public static void ApplyRewardInternal(Email.Annex? reward, NewCheckInEvent calendar)
    {
        if (reward == null || App.ScreenManager is not { } menus)
            return;
        calendar.reward = null;
        if (calendar.chestRewards is { } crates)
            App.UserProfile?.ApplyAnnexReward(reward, crates, menus.Take<ClanWarClaimRewardPopUp>());
        else
            ClaimNormalReward(reward);
    }

    public override void Show()
    {
        (_unfolded, _hadCard) = (0, null);
        base.Show();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.CheckIn is not { rewards.Count: Days, extraRewards.Count: Days } calendar)
            return;
        SetUpRewards(calendar);
        if (_hadCard == false && calendar.hasExtraRewards)
            SpringOpen();
        _hadCard = calendar.hasExtraRewards;
    }

    /// <summary>Collects today's reward.</summary>
    internal IEnumerator GetNewCheckin()
    {
        var claim = App.ClaimTodaysCheckIn();
        yield return claim;
        var calendar = claim.Demand()!;
        if (calendar.reward == null)
            yield break;
        ApplyRewardInternal(calendar.reward, calendar);
        Analytics.SendSevenDayCheckInThinkingLogEvent(
            (calendar.collectedList?.LastOrDefault() ?? 0) + 1, costHardCurrency: false, isExtra: false);
    }

    /// <summary>Collects a missed day's reward after its price is confirmed.</summary>
    internal IEnumerator GetFillCheck(int day)
    {
        if (NewCheckInData is not { } calendar)
            yield break;
        var cost = PriceOfMissedDay(calendar);
        if (cost > 0)
        {
            var agreed = App.Store.ConfirmPurchase(cost, Store.Currency.Hard, alwaysAsks: true, Texts.BuyMissedDay);
            yield return agreed;
            if (!agreed.Valid)
                yield break;
        }
        var claim = App.BuyMissedCheckIn(day, cost);
        yield return claim;
        calendar = claim.Demand()!;
        ApplyRewardInternal(calendar.reward, calendar);
        Analytics.SendSevenDayCheckInThinkingLogEvent(day + 1, costHardCurrency: true, isExtra: false);
    }

    /// <summary>Collects a day of the second row.</summary>
    internal IEnumerator GetFillExtraCheck(int day)
    {
        var claim = App.ClaimExtraCheckIn(day);
        yield return claim;
        var calendar = claim.Demand()!;
        ApplyRewardInternal(calendar.reward, calendar);
        Analytics.SendSevenDayCheckInThinkingLogEvent(day + 1, costHardCurrency: false, isExtra: true);
    }

    /// <summary>Collects the reward for a full week.</summary>
    internal IEnumerator GetBigReward(bool isExtra)
    {
        var claim = App.ClaimFullCheckIn(isExtra);
        yield return claim;
        var crates = claim.Demand()!;
        Analytics.SendSevenDayCheckInBigRewardThinkingLogEvent(isExtra);
        ShowBigReward(crates, isExtra);
        App.ProfileServer?.GetInventory();
    }

    internal static int PriceOfMissedDay(NewCheckInEvent calendar) =>
        calendar.hasExtraRewards || calendar.fillCheckCost is not { Count: > 0 } costs
            ? 0
            : costs[Math.Min(calendar.fillCheckinNum, costs.Count - 1)];

    /// <summary>Opens the purchase of the extra card, or says that the player has it.</summary>
    internal static void ExtraCardClickHandler()
    {
        if (NewCheckInData is not { } calendar || App.ScreenManager is not { } menus)
            return;
        if (calendar.hasExtraRewards)
        {
            Notification(Texts.YouHaveTheCard);
            return;
        }
        menus.AppendWindow(menus.Take<BuyExtraSevenDayCheckinWindow>());
        Analytics.SendShowBuySevenDayCheckinExtraCardThinkingLogEvent();
    }

    private static void ClaimNormalReward(Email.Annex reward)
    {
        var (picture, title) = GetTitleAndImage(reward);
        var popup = App.ScreenManager!.Take<CheckInNormalRewardsPopup>();
        popup.Setup(picture, title, reward);
        popup.Append();
    }

    /// <summary>Crates are opened in their own window; other rewards are shown like a day's.</summary>
    private static void ShowBigReward(ClanWarRewards crates, bool isExtra)
    {
        if (crates.rewards is { Count: > 0 })
            ClanWarClaimRewardPopUp.Open(crates, App.UserProfile);
        else if (!isExtra)
            ClaimNormalReward(FullWeek);
    }

    private static void Notification(string message) => Host.Current.Scenes.Find<GameEventsController>()?.NotificaCommonText(message);

    private static void ShowDescription()
    {
        App.ScreenManager?.DescriptionPopUp.SetUp(Texts.SevenDays, Texts.SevenDaysRules);
        Analytics.SendShowSevenDayCheckinRuleThinkingLogEvent();
    }
}
