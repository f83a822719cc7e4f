using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Describes and uses coupons.</summary>
public sealed class CouponDesk : Component
{
    private static readonly Picture _gold = Icons.Get("gold");
    private static readonly Picture _ticket = Icons.Get("coupon");

    private readonly RewardCouponClaimer _claimer = new();

    /// <summary>Returns the coupon's benefit, its icon and the button's caption. Without VIP the button leads to VIP.</summary>
    public static (string Benefit, Picture Icon, string Verb) Describe(Store.IExpirableCoupon coupon, bool hasVip = true) => coupon switch
    {
        HcRewardCouponData.Item reward => (Texts.CouponReward.GetLocalized($"{reward.Data.HcReward:N0}"), _gold, hasVip
            ? Ui.Texts.Collect
            : Texts.GetVip),
        DiscountCouponData.Item discount => (discount.Data.Title, _ticket, hasVip ? Ui.Texts.GetIt : Texts.GetVip),
        _ => throw new ArgumentException($"{coupon} is no coupon that players know"),
    };

    /// <summary>Price of the pack that the coupon reduces, with its former price; null for other coupons.</summary>
    public static OfferPrice? FindPrice(Store.IExpirableCoupon? coupon) =>
        coupon is PackCouponData.Item { Data.Reduced: { } pack } discount && pack.CreatePackItem() is var original
            && discount.Couponfy(original, out var reduced)
                ? OfferPrice.Of((PackItemData.Item)reduced!, original)
                : null;

    /// <summary>Collects a reward or opens the store at the reduced packs; without VIP it opens the purchase of VIP. Returns a task to wait
    /// for, or null.</summary>
    public Task? Use(Store.IExpirableCoupon? coupon, Widget pressed)
    {
        if (App.UserProfile is not { HasVip: true })
            Host.Get<Wallet>().GetVip?.Invoke();
        else if (coupon is HcRewardCouponData.Item)
            return _claimer.ClaimHcRewardCoupon()?.Then(Celebrate);
        else
            Host.Get<Wallet>().GetMore?.Invoke(CurrencyOf(coupon), 0);
        return null;

        void Celebrate()
        {
            if (pressed.Exists())
                FlyingGain.Show(pressed, _gold);
        }
    }

    /// <summary>Currency that the reduced pack contains, which selects the tab of the store.</summary>
    private static Store.Currency CurrencyOf(Store.IExpirableCoupon? coupon) =>
        coupon is PackCouponData.Item { Data.Reduced.Category: PackItemData.PackCategory.SoftCurrency }
            ? Store.Currency.Soft
            : Store.Currency.Hard;
}
