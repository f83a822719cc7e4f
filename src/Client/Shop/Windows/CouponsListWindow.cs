/*
 * Fills the list from the player's profile: the two coupons in use, then the pending ones, each
 * with a title for its state.
 */
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>All of the player's coupons, valid ones first.</summary>
public sealed partial class CouponsListWindow : ProfileWindow
{
    protected override void Refresh(LocalProfile profile)
    {
        _noVip.Active = !profile.HasVip;
        // Refresh adds every row anew, so without this a second refresh would show coupons twice.
        _coupons.Clear();
        Add(profile.DiscountCoupon, Texts.ActiveDiscount);
        Add(profile.HcRewardCoupon, Texts.ActiveReward);
        foreach (var coupon in profile.PendingDiscountCoupons)
            Add(coupon, Texts.PendingDiscount);
        foreach (var coupon in profile.PendingHcRewardCoupons)
            Add(coupon, Texts.PendingReward);
        // Must follow the additions, as it counts their rows.
        _none.Active = _coupons.Count == 0;

        void Add(Store.IExpirableCoupon? coupon, string title)
        {
            if (coupon != null)
                _coupons.Add().Show(coupon, title, profile.HasVip);
        }
    }
}
