/*
 * Sells the extra rewards of a military order and shows their worth. Refresh adds up the extra
 * rewards of all steps and of those already reached, and passes both sums to ShowRewards. The
 * button starts BuyItemTask, which purchases the pack, loads the order again and leaves the
 * window.
 */
using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// Sells the second row of an order, and tells what it brings: at once, and to its end.
public sealed partial class HighMilitaryWindow : ProfileWindow
{
    /// Which order it is about.
    private int _category = Activity.MilitaryMeritCategory_0;

    /// What is bought for it. The season's comes with the season.
    public static PackItemData? PackOf(int category) =>
        category == Activity.MilitaryMeritCategory_0 ? App.Packs.FirstOrDefault(static pack => pack is { Category: PackItemData.PackCategory.MilitaryPack, Opens: PackItemData.OrderPart.ServicePay }) : null;

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.GetMilitaryMeritData(_category) is not { } merit || profile.GetMilitaryMeritContentsByVersion(_category) is not { } steps || PackOf(_category) is not { } pack)
            return;
        // A step counts as reached when the score equals its target: with 300 points, the step at
        // 300 is in both sums.
        var (all, current) = (Sum(steps), Sum(steps.Where(step => step.target <= merit.totalScores)));
        ShowRewards(profile, all, current, steps.Count);
        _buyButton.ShowPrice(Store.Currency.Hard, App.Store.GetPrice(pack.CreatePackItem()));
        _buyButton.Interactable = !merit.hasExtraRewards;
    }

    /// What the second row holds on these steps, as one bundle.
    private static Email.Annex Sum(IEnumerable<Metagame.MilitaryMeritContent> steps)
    {
        // A step without extra rewards counts as an empty bundle, so the merge gets no null.
        List<Email.Annex> rewards = [.. steps.Select(static step => step.extraRewards ?? new())];
        var sum = LocalProfile.MergeAnnexReward(rewards);
        // Set after the merge, so the VIP days are the plain total of all steps, whatever the
        // merge put there.
        sum.vipDays = rewards.Sum(static reward => reward.vipDays);
        return sum;
    }

    private object Buy() => StartRoutine(BuyItemTask());

    private IEnumerator BuyItemTask()
    {
        if (App.UserProfile is not { } profile || profile.GetMilitaryMeritData(_category) is not { } merit || PackOf(_category) is not { } pack)
            yield break;
        Analytics.BuyMilitaryExtraReward($"{merit.startDate:u}", $"{merit.endDate:u}", merit.hasExtraRewards, merit.version ?? "");
        var order = App.Store.Purchase(pack.CreatePackItem());
        yield return order;
        if (!order.IsFaulted)
            Analytics.TrackUnlockHighMilitary();
        // Runs after a failed purchase too, so the order is requested again whatever the outcome.
        yield return App.GetMetagameHandlerClient().GetMilitaryMerit(_category);
        App.UserProfile?.Touch();
        Back();
    }
}
