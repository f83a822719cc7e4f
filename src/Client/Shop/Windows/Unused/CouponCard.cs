/*
 * Shows one coupon as a button, and passes it to the shared CouponDesk when run. Show replaces the
 * coupon and everything drawn from it, so one card serves for the whole life of the window.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows.Unused;

/// <summary>The valid coupon of a kind, or an empty place.</summary>
public sealed class CouponCard : WaitButton
{
    private readonly Image _icon = new() { Anchor = Anchor.Top, Position = new(0, -20), Size = new(150), StopsPointer = false };
    private readonly Label _benefit = new(Look.Heading)
    {
        Anchor = Anchor.TopEdge, Margins = new(20, 172, 20, 0), Height = 44, Align = Anchor.Centre,
    };
    private readonly TimeChip _time = new() { Anchor = Anchor.Bottom, Position = new(0, 22) };
    private Store.IExpirableCoupon? _coupon;

    public CouponCard(CouponDesk desk) : base("", Look.Tile)
    {
        (Size, Grow) = (new(200, 300), 1);
        Children = [_icon, _benefit, _time];
        // Reads _coupon when run, not here, so the desk gets the coupon shown last.
        Run = () => desk.Use(_coupon, this);
    }

    protected override bool IsLive => _coupon != null;

    public void Show(Store.IExpirableCoupon? coupon, bool hasVip)
    {
        // Null is a normal value: the card then shows the text for no coupon, without icon or end
        // time, and IsLive turns false.
        _coupon = coupon;
        (_benefit.Text, _icon.Picture, _) = coupon == null ? (Texts.NoCoupon, null, "") : CouponDesk.Describe(coupon);
        _icon.Active = coupon != null;
        _icon.Grey = !hasVip;
        _time.Until = coupon?.ExpireTime;
    }
}
