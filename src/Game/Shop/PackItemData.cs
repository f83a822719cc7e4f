namespace Duskroll.Shop;

/// A pack that the store sells.
public partial class PackItemData
{
    /// The kind of a pack, and the page of the store that shows it.
    public enum PackCategory
    {
        HardCurrency,
        SoftCurrency,
        Packages,
        Offers,
        Premium,
        Bundle,
        Subscription,
        SubscriptionFreeTrial,
        SubscriptionOffer,
        ChestPack,
        PiggyBank,
        Coupon,
        Ammo,
        HardCurrencyDiscount,
        SoftCurrencyDiscount,
        ChestPackDiscount,
        AmmoDiscount,
        DailyHardCurrency,
        MilitaryPack,
    }
}
