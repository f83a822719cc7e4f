using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>The shop's windows by name.</summary>
public static class ShopWindows
{
    extension(ScreenManager manager)
    {
        public CouponsListWindow ActiveCouponsWindow => manager.Take<CouponsListWindow>();
    }
}
