using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Sells the second row of rewards of a military order, or the gear of the season's order.</summary>
public sealed partial class HighMilitaryWindow : ExtraRowWindow
{
    /// <summary>Category of the order.</summary>
    private int _category = Activity.MilitaryMeritCategory_0;

    private bool _isGear;

    /// <summary>Opens the window for an order. Only the season's order has gear.</summary>
    public static void Open(int category, bool isGear = false)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<HighMilitaryWindow>();
        (window._category, window._isGear) = (category, isGear);
        menus.AppendWindow(window);
    }

    /// <summary>The pack that the window sells.</summary>
    public static PackItemData? PackOf(int category, bool isGear = false)
    {
        var part = category == Activity.MilitaryMeritCategory_0 ? PackItemData.OrderPart.ServicePay
            : isGear ? PackItemData.OrderPart.SeasonGear
            : PackItemData.OrderPart.SeasonPay;
        return App.Packs.FirstOrDefault(pack => pack.Category == PackItemData.PackCategory.MilitaryPack && pack.Opens == part);
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.GetMilitaryMeritData(_category) is not { } merit
            || App.ActivityData.GetMilitaryMerit(_category)?.config is not { } config
            || profile.GetMilitaryMeritContentsByVersion(_category) is not { } steps || PackOf(_category, _isGear) is not { } pack)
        {
            // The order has ended.
            Withdraw();
            return;
        }
        // Gear unlocks the steps that are locked without it, the second row only the others.
        steps = steps.FindAll(step => config.HoldsBack(step.target, merit.hasExtraGear) == _isGear);
        var current = steps.Where(step => step.target <= merit.totalScores);
        ShowRewards(profile, Sum(steps, merit), Sum(current, merit), steps.Count);
        BuyButton.ShowPrice(Store.Currency.Hard, App.Store.GetPrice(pack.CreatePackItem()));
        ShowBought(_isGear ? merit.hasExtraGear : merit.hasExtraRewards);
    }

    /// <summary>Merges the rewards that the purchase unlocks on these steps.</summary>
    private Email.Annex Sum(IEnumerable<Metagame.MilitaryMeritContent> steps, MilitaryMerit merit)
    {
        List<Email.Annex> rewards = [];
        foreach (var step in steps)
        {
            if (_isGear)
                rewards.Add(step.rewards ?? new());
            if (!_isGear || merit.hasExtraRewards)
                rewards.Add(step.extraRewards ?? new());
        }
        return LocalProfile.SumUp(rewards);
    }

    protected override IEnumerator BuyItemTask()
    {
        if (App.UserProfile?.GetMilitaryMeritData(_category) is not { } merit || PackOf(_category, _isGear) is not { } pack)
            yield break;
        Analytics.BuyMilitaryExtraReward($"{merit.startDate:u}", $"{merit.endDate:u}", merit.hasExtraRewards, merit.version ?? "");
        var order = App.Store.PurchaseUnasked(pack.CreatePackItem());
        yield return order;
        yield return App.AskForMilitaryMerit(_category);
        if (order.IsCancelled)
            yield break;
        order.Rethrow();
        Analytics.TrackUnlockHighMilitary();
        if (_category != Activity.MilitaryMeritCategory_0 && pack.BaseStoreInfo.IapId is { } product)
            Analytics.BuyPassportForIntegral(product.ExpectedPriceDollars);
        End();
    }
}
