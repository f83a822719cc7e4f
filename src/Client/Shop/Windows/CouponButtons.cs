using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>A valid coupon on the home screen, with its benefit and time left. A click uses it.</summary>
public abstract class CouponButton : HomeButton
{
    private readonly CouponDesk _desk = new();
    private Store.IExpirableCoupon? _coupon;

    protected CouponButton() : base("offers", "") => Components.Add(_desk);

    public override bool IsThere => _coupon != null && App.ServerTime < _coupon.ExpireTime;

    protected abstract Store.IExpirableCoupon? Find(LocalProfile profile);

    /// <summary>Home's buttons don't wait for requests, so this one reports a failure itself.</summary>
    protected override void Open(ScreenManager menus) => _desk.Use(_coupon, this)?.OnFinished(static (Task used) =>
    {
        if (Refusals.ShouldShow(used.Failure))
            App.ShowWarningMessage(Refusals.Describe(used.Failure));
    });

    protected override void Refresh(LocalProfile profile)
    {
        _coupon = Find(profile);
        if (_coupon == null)
            return;
        (Caption, Icon, var verb) = CouponDesk.Describe(_coupon, profile.HasVip);
        Alert.IsOn = _coupon is HcRewardCouponData.Item && profile.HasVip;
        SetNote(verb, isFree: Alert.IsOn);
        if (CouponDesk.FindPrice(_coupon) is { } price)
            price.Show(Price);
        Time.Until = _coupon.ExpireTime;
        Reason = !profile.HasVip ? Texts.NeedsVip : _coupon is HcRewardCouponData.Item ? Texts.ActiveReward : Texts.ActiveDiscount;
    }
}

[HomePart(HomeEdge.OfferStrip, 5)]
public sealed class DiscountCouponButton : CouponButton
{
    /// <summary>Coupons for packs that can't be bought here are hidden.</summary>
    protected override Store.IExpirableCoupon? Find(LocalProfile profile) =>
        profile.DiscountCoupon is PackCouponData.Item { Data.Reduced: null } ? null : profile.DiscountCoupon;
}

[HomePart(HomeEdge.OfferStrip, 6)]
public sealed class RewardCouponButton : CouponButton
{
    protected override Store.IExpirableCoupon? Find(LocalProfile profile) => profile.HcRewardCoupon;
}
