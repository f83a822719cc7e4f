using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Events;

// Effects of activities on prices and packs. Shared by the game, which shows them, and the account server, which charges and grants them.
public sealed partial class Activity
{
    /// <summary>The current sale for a tank, pattern or decal, or null.</summary>
    public Metagame.ItemDiscountActivity? FindSale(IUniquelyIdentified thing) => thing switch
    {
        TankData when IsTankDiscountActivity(thing.UniqueId.ToString()) => tankDiscountActivity,
        TankCustomsData when IsCustomItemDiscountActivity(thing.UniqueId.ToString()) => customItemDiscountActivity,
        _ => null,
    };

    /// <summary>The current sale for part upgrades of a tank tier, or null.</summary>
    public Metagame.ItemDiscountActivity? FindSaleOfParts(int tier) =>
        IsUpgradeSoftDiscountActivity(tier) ? upgradeSoftDiscountActivity : null;

    public int PriceInTokens(TankData tank) =>
        FindSale(tank) is { } sale
            ? Utils.CalcDiscountPrice(tank.OriginalRequireMilitaryNumber, sale.discount)
            : tank.OriginalRequireMilitaryNumber;

    /// <summary>Price for finishing a part upgrade early, after discounts.</summary>
    public int PriceOfHaste(int price, int tier) =>
        IsUpgradeDiscountActivity(tier) ? Utils.CalcDiscountPrice(price, upgradeDiscountActivity!.discount) : price;

    /// <summary>Multipliers for a pack's contents. A first purchase for real money doubles currency.</summary>
    public PackRates GetRates(PackItemData pack, bool isForMoney)
    {
        var hasSecondCrates = pack.Category == PackItemData.PackCategory.ChestPack && IsDoubleActivity(DoubleActivityType.Chest);
        if (!pack.IsPartOfActivities)
            return PackRates.Plain with { HasSecondCrates = hasSecondCrates };
        var isFirst = isForMoney && pack.IsDoubledForNonPayers && Participant is { Paying: false };
        return new(
            isFirst ? 2 : IsDoubleActivity(DoubleActivityType.Soft) ? doubleActivity!.discount / 100m : 1,
            isFirst ? 2 : IsDoubleActivity(DoubleActivityType.Hard) ? doubleActivity!.discount / 100m : 1,
            IsDoubleActivity(DoubleActivityType.Ammo) ? 2 : 1,
            hasSecondCrates);
    }

    /// <summary>Id of the discounted copy that is sold instead of a pack now, or null.</summary>
    public UniqueId? FindReduced(PackItemData pack) =>
        IsDiscountActiveByCategory(pack.Category)
            ? GetDiscountActivityByCategory(pack.Category)!.pack?.Find(pair => pair.originPackId == pack.UniqueId)?.couponPackId
            : null;

    /// <summary>Id of the pack that a discounted copy replaces, or null; regardless of dates.</summary>
    public UniqueId? FindOriginal(PackItemData copy) =>
        discountActivity?.SelectMany(activity => activity.pack ?? [])
            .FirstOrDefault(pair => pair.couponPackId == copy.UniqueId)?.originPackId;
}
