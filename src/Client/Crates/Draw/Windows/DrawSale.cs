/*
 * Builds the sale poster from the running activity, or gives null when there is no sale or no
 * prizes to draw. The activity's discount is the part of the price still paid, so 0.75 is passed
 * on as a saving of 0.25.
 */
using Duskroll.Events;
using Duskroll.Offers.Windows;

namespace Duskroll.Crates.Draw.Windows;

/// <summary>Poster for a discount on the lucky draw.</summary>
public static class DrawSale
{
    public static Sale? Make() => App.ActivityData is not { luckdrawSaleActivity: { } activity } || !LuckyDrawPopUp.IsThere ? null
        : new(
            Texts.Sale, Texts.SaleNote, 1 - activity.discount, Activity.StringToUTCDate(activity.endDate),
            static () => App.ActivityData.IsLuckdrawSaleActivity,
            Texts.Draw,
            static _ => LuckyDrawPopUp.Open())
        {
            Thing = static kit =>
            {
                var wheel = kit.MakeDriveWheel();
                wheel.LocalAngles = new(0, 74, 0);
                return wheel;
            },
        };
}
