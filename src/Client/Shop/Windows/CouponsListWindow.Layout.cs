/*
 * Builds the widgets that Refresh fills in the other half of the class.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

public sealed partial class CouponsListWindow
{
    private NeedsVipRow _noVip = null!;
    private RowList<CouponRow> _coupons = null!;
    private EmptyNote _none = null!;

    protected override void Build()
    {
        var desk = new CouponDesk();
        // A single desk serves all rows. It is added to the window's components before the rows
        // that use it are made.
        Components.Add(desk);
        Children =
        [
            new WindowFrame(
                this,
                Texts.Coupons,
                _noVip = new NeedsVipRow(),
                _coupons = new RowList<CouponRow>(() => new CouponRow(desk)),
                _none = new EmptyNote(Texts.NoCoupons)),
        ];
    }
}
