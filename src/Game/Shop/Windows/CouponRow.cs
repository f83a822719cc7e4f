/*
 * Presents one coupon of either kind, a gold reward or a discount. Show fills the row and keeps
 * the coupon and the VIP state, and Use reads both at the press to choose between claiming the
 * gold, opening the gold purchase and offering VIP.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// A coupon: what it brings, how long it holds, and the way to use it. It is grey while it waits for its turn, and without VIP.
public sealed class CouponRow : InfoRow
{
    private readonly RewardCouponClaimer _claimer;
    private readonly TimeChip _time;
    private readonly SmallButton _use;
    private Store.IExpirableCoupon? _coupon;
    private bool _hasVip;

    public CouponRow(RewardCouponClaimer claimer) : this(claimer, new TimeChip(), new SmallButton(Ui.Texts.Collect, Look.Claim))
    {
    }

    /// <summary>
    /// Takes the widgets as parameters because the base constructor needs the same instances that
    /// the fields keep.
    /// </summary>
    private CouponRow(RewardCouponClaimer claimer, TimeChip time, SmallButton use) : base("", "", time, use)
    {
        (_claimer, _time, _use) = (claimer, time, use);
        (Height, use.Run) = (112, Use);
    }

    /// <summary>
    /// A coupon that is no gold reward is cast to the discount kind, so a third kind would throw
    /// here.
    /// </summary>
    public void Show(Store.IExpirableCoupon coupon, string title, bool hasVip)
    {
        (_coupon, _hasVip, Note) = (coupon, hasVip, title);
        (Title, Icon, _use.Text) = coupon is HcRewardCouponData.Item reward
            ? (Texts.CouponReward.GetLocalized($"{reward.Data.HcReward:N0}"), Icons.Get("gold"), Ui.Texts.Collect)
            : (((DiscountCouponData.Item)coupon).Data.Title, Icons.Get("coupon"), ((DiscountCouponData.Item)coupon).Data.Discount);
        // DateTime.MinValue marks a coupon whose time has not begun, so it gets no countdown.
        var isActive = coupon.ExpireTime != DateTime.MinValue;
        _time.Until = isActive ? coupon.ExpireTime : null;
        // VIP is left out on purpose: without it the row is dimmed, but a press must still lead to
        // GetVip.
        _use.Active = isActive;
        IsDimmed = !isActive || !hasVip;
    }

    private Task? Use()
    {
        if (_hasVip && _coupon is HcRewardCouponData.Item)
            return _claimer.ClaimHcRewardCoupon()?.OnFinished(Celebrate);
        if (_hasVip)
            Host.Get<Wallet>().GetMore?.Invoke(Store.Currency.Hard, 0);
        else
            Host.Get<Wallet>().GetVip?.Invoke();
        return null;
    }

    private void Celebrate(Task request)
    {
        // The row may be gone by the time the answer arrives, and a failed claim brings no gold to
        // show.
        if (!request.IsFaulted && _use.Exists())
            FlyingGain.Show(_use, Icons.Get("gold"));
    }
}
