/*
 * Puts a profile's coupon on the home screen as a button: Refresh fetches it through the
 * subclass's Find and keeps it, and both the button's visibility and a press work on that kept
 * coupon.
 */
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// A coupon that holds now: what it brings, and how long. A press uses it.
public abstract class CouponButton : HomeButton
{
    private readonly CouponDesk _desk = new();
    private Store.IExpirableCoupon? _coupon;

    protected CouponButton() : base("offers", "") => Components.Add(_desk);

    /// <summary>
    /// Compared with the server time here, so the button is gone at the expiry even if no Refresh
    /// has followed. A coupon whose ExpireTime is still DateTime.MinValue stays hidden too.
    /// </summary>
    public override bool IsThere => _coupon != null && App.ServerTime < _coupon.ExpireTime;

    protected abstract Store.IExpirableCoupon? Find(LocalProfile profile);

    protected override void Open(ScreenManager menus) => _desk.Use(_coupon, this);

    protected override void Refresh(LocalProfile profile)
    {
        _coupon = Find(profile);
        if (_coupon == null)
            return;
        (Caption, Icon, _) = CouponDesk.Describe(_coupon);
        Time.Until = _coupon.ExpireTime;
    }
}

[HomePart(HomeEdge.OfferStrip, 5)]
public sealed class DiscountCouponButton : CouponButton
{
    protected override Store.IExpirableCoupon? Find(LocalProfile profile) => profile.DiscountCoupon;
}

[HomePart(HomeEdge.OfferStrip, 6)]
public sealed class RewardCouponButton : CouponButton
{
    protected override Store.IExpirableCoupon? Find(LocalProfile profile) => profile.HcRewardCoupon;
}
