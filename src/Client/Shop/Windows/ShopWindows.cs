using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// The shop's windows by name.
public static class ShopWindows
{
    extension(ScreenManager manager)
    {
        public CouponsListWindow ActiveCouponsWindow => manager.Take<CouponsListWindow>();
    }
}
