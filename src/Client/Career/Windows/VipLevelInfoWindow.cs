/*
 * Compares the profile's own VIP level with a second level, which is the next one until the player
 * steps through the list. Both step methods go through Step and Choose, which store the choice and
 * refresh. Refresh then redraws everything from the profile and that choice, and Show drops the
 * choice again.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>Benefits of the player's VIP level, compared with another one.</summary>
public sealed partial class VipLevelInfoWindow : ProfileWindow
{
    /// <summary>The level to compare with.</summary>
    private VipLevelData? _chosen;

    /// <summary>
    /// VIP level at the last refresh. It is 0 until the first one, which therefore never starts the
    /// spin.
    /// </summary>
    private int _shownLevel;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("VIP").Add(new UIScreen { Windows = { this } });

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<VipLevelInfoWindow>().Screen);
    }

    public override void Show()
    {
        // Cleared before the base call, so that a refresh made from there on compares with the
        // next level again.
        _chosen = null;
        base.Show();
    }

    private void SeePreviousLevel() => Step(-1);

    private void SeeNextLevel() => Step(1);

    /// <summary>Explains how to get VIP points.</summary>
    public static void ShowInfoPopup()
    {
        var data = App.UserProfileData;
        App.ScreenManager?.DescriptionPopUp.SetUp(
            Texts.MorePoints, Texts.HowToCollect.GetLocalized($"{data.LoginBonusNoVip}", $"{data.LoginBonusVip}"));
    }

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        var own = profile.VipLevel;
        var next = App.GetVipLevels.GetNext(own);
        _title.Text = own.Title;
        ShowTime(profile);
        ShowPoints(profile, own, next);
        // At the top level there is no next one, so the player's own level is compared with
        // itself.
        ShowBenefits(own, _chosen ?? next ?? own);
        foreach (var button in _levels)
            button.Show(profile, _chosen ?? next ?? own);
        // Spins only for a rise between two refreshes: 2 and then 3 spins, 0 and then 3 does not.
        if (_shownLevel > 0 && own.VipLevel > _shownLevel)
            SpinOnce();
        _shownLevel = own.VipLevel;
        _coupons.Active = profile.DiscountCoupon != null || profile.HcRewardCoupon != null;
        (_get.Verb, _get.Note) = profile.HasVip ? (Texts.MoreDays, Texts.VipRuns) : (Texts.GetVip, DescribePrice());
    }

    /// <summary>Describes the lowest price of VIP in the store.</summary>
    private static string DescribePrice()
    {
        if (StoreWindow.CheapestVip is not { } pack)
            return "";
        if (App.Store.GetSellingCurrency(pack) != Store.Currency.Iap)
            return Texts.FromGold.GetLocalized($"{App.Store.GetPrice(pack).Value}");
        // A missing or empty store price gives an empty note instead of a text with a gap in it.
        return App.Store.GetPrice(pack.StoreInfo.IapId) is { Length: > 0 } price ? Texts.FromMoney.GetLocalized(price) : "";
    }

    private static void OpenCoupons() => App.ScreenManager?.AppendWindow(App.ScreenManager?.ActiveCouponsWindow);

    private void Choose(VipLevelData level)
    {
        _chosen = level;
        Refresh();
    }

    private void Step(int way)
    {
        var levels = App.GetVipLevels;
        // Must fall back in the same way as Refresh, so that a step starts from the level on
        // screen. At either end of the list no neighbour is found and the choice stays.
        var shown = _chosen ?? levels.GetNext(App.UserProfile!.VipLevel) ?? App.UserProfile!.VipLevel;
        if ((way < 0 ? levels.GetPrev(shown) : levels.GetNext(shown)) is { } other)
            Choose(other);
    }
}
