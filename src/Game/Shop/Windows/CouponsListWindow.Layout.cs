/*
 * Builds the window's frame with the VIP prompt, the coupon rows and the note for an empty list,
 * and keeps those three in fields that are null until Build has run.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

public sealed partial class CouponsListWindow
{
    private InfoRow _noVip = null!;
    private RowList<CouponRow> _coupons = null!;
    private EmptyNote _none = null!;

    protected override void Build()
    {
        // The row factory captures this one claimer, so all rows share it.
        var claimer = new RewardCouponClaimer();
        Components.Add(claimer);
        Children =
        [
            new WindowFrame(
                this,
                Texts.Coupons,
                _noVip = new InfoRow(Texts.NeedsVip, "", new SmallButton(Texts.GetVip, Look.Premium) { Clicked = () => Host.Get<Wallet>().GetVip?.Invoke() }),
                _coupons = new RowList<CouponRow>(() => new CouponRow(claimer)),
                _none = new EmptyNote(Texts.NoCoupons)),
        ];
    }
}
