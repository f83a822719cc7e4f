/*
 * Gives callers the coupons window as a property of ScreenManager, fetched through Take on each
 * read.
 */
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>Accessors for the shop's windows.</summary>
public static class ShopWindows
{
    extension(ScreenManager manager)
    {
        public CouponsListWindow ActiveCouponsWindow => manager.Take<CouponsListWindow>();
    }
}
