/*
 * Shows one coupon of the coupon list and lets the player use it. Show must fill a new row, since
 * the constructor leaves its title, icon and coupon unset. Texts, icon and price come from the
 * static methods of CouponDesk, while a press goes to the desk instance that was passed in.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>A coupon with its benefit, the reduced price, its time and a button to use it. Dimmed until it is valid, and without
/// VIP.</summary>
public sealed class CouponRow : InfoRow
{
    private readonly PriceTag _price;
    private readonly TimeChip _time;
    private readonly SmallButton _use;
    private Store.IExpirableCoupon? _coupon;

    public CouponRow(CouponDesk desk) : this(new PriceTag(24), new TimeChip(), new SmallButton(Ui.Texts.Collect, Look.Claim))
    {
        Height = 112;
        // Reads _coupon at the press, not now, so the button acts on the coupon of the latest
        // Show.
        _use.Run = () => desk.Use(_coupon, _use);
    }

    private CouponRow(PriceTag price, TimeChip time, SmallButton use) : base("", "", price, time, use) =>
        (_price, _time, _use) = (price, time, use);

    public void Show(Store.IExpirableCoupon coupon, string title, bool hasVip)
    {
        // DateTime.MinValue marks a coupon whose time isn't running: the row then has no time and
        // no button.
        var isActive = coupon.ExpireTime != DateTime.MinValue;
        (_coupon, Note) = (coupon, title);
        (Title, Icon, _use.Text) = CouponDesk.Describe(coupon, hasVip);
        var price = CouponDesk.FindPrice(coupon);
        _price.Active = price != null;
        price?.Show(_price);
        _time.Until = isActive ? coupon.ExpireTime : null;
        _use.Active = isActive;
        IsDimmed = !isActive || !hasVip;
    }
}
