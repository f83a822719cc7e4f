/*
 * Gives static access to the one Store that the App owns, and to packs and coupons read from the
 * current game data at each call.
 */
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly Store _store = new();

    public static Store Store => Instance._store;

    public static UniquelyIdentifiedList<PackItemData> Packs => GameData.Current.Packs;

    public static UniquelyIdentifiedList<DiscountCouponData> IapDiscountCoupons => GameData.Current.DiscountCoupons;

    public static UniquelyIdentifiedList<HcRewardCouponData> HcRewardCoupons => GameData.Current.RewardCoupons;
}
