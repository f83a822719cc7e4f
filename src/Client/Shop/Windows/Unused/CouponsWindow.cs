/*
 * Connects the player's coupons to two cards and a row of waiting ones. Build creates the widgets
 * and a single CouponDesk that both cards use, and Refresh then fills them from the profile. Build
 * must run first, since it sets the fields that Refresh uses.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows.Unused;

/// <summary>The two valid coupons, and below them the next ones.</summary>
public sealed class CouponsWindow : ProfileWindow
{
    private NeedsVipRow _noVip = null!;
    private CouponCard _discount = null!;
    private CouponCard _reward = null!;
    private Widget _next = null!;
    private RowList<Amount> _queue = null!;

    protected override void Refresh(LocalProfile profile)
    {
        _noVip.Active = !profile.HasVip;
        _discount.Show(profile.DiscountCoupon, profile.HasVip);
        _reward.Show(profile.HcRewardCoupon, profile.HasVip);
        // Discounts come before rewards, whatever their age: two pending discounts and one reward
        // give three items, with the reward last.
        _queue.Show(
            [.. profile.PendingDiscountCoupons, .. profile.PendingHcRewardCoupons],
            static (item, coupon) => (item.Text, item.Icon, _) = CouponDesk.Describe(coupon));
        // Must follow _queue.Show, because Count has to reflect the new list. The divider goes
        // when nothing is pending.
        _next.Active = _queue.Count > 0;
    }

    protected override void Build()
    {
        var desk = new CouponDesk();
        Components.Add(desk);
        Children =
        [
            new WindowFrame(
                this,
                Texts.Coupons,
                _noVip = new NeedsVipRow(),
                new HorizontalLayout { Spacing = 20, Children = [_discount = new CouponCard(desk), _reward = new CouponCard(desk)] },
                _next = new Divider(Texts.ComesNext),
                _queue = new RowList<Amount>(static () => new Amount(), new HorizontalLayout { Spacing = 30 })),
        ];
    }
}
