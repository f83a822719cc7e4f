using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>Season coins that a purchase with real money brings, shown on the corner of its button.</summary>
public sealed class IntegralInPop : Panel
{
    private readonly Amount _text = new(size: 22) { Anchor = Anchor.Fill };

    public IntegralInPop() : base(Look.GoldPlate with { Cut = Look.CutSmall })
    {
        (Anchor, Pivot, Position, Size, IgnoresLayout, StopsPointer, Active) =
            (Anchor.TopRight, new(0.5f, 0.5f), new(-50, 0), new(130, 42), true, false, false);
        Children = [_text];
    }

    public void ShowIntegral(Store.IBuyable thing)
    {
        var coins = IntegralShopManager.CountCoinsOf(thing);
        (Active, _text.Icon, _text.Text) = (coins > 0, IntegralShopManager.Coin?.Thumbnail, $"+{coins}");
    }
}
