using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Events;

// What activities do to prices and packs. The game shows by this, and the server charges and grants by it.
public sealed partial class Activity
{
    /// <summary>What makes a tank, pattern or decal cheaper now.</summary>
    public Metagame.ItemDiscountActivity? FindSale(IUniquelyIdentified thing) => thing switch
    {
        TankData when IsTankDiscountActivity(thing.UniqueId.ToString()) => tankDiscountActivity,
        TankCustomsData when IsCustomItemDiscountActivity(thing.UniqueId.ToString()) => customItemDiscountActivity,
        _ => null,
    };

    /// <summary>What makes the parts of a tank cheaper now.</summary>
    public Metagame.ItemDiscountActivity? FindSaleOfParts(int tier) =>
        IsUpgradeSoftDiscountActivity(tier) ? upgradeSoftDiscountActivity : null;

    /// <summary>What a tank costs in military tokens.</summary>
    public int PriceInTokens(TankData tank) =>
        FindSale(tank) is { } sale
            ? Utils.CalcDiscountPrice(tank.OriginalRequireMilitaryNumber, sale.discount)
            : tank.OriginalRequireMilitaryNumber;

    /// <summary>What it costs to have a tank's part at once, where it usually costs so much.</summary>
    public int PriceOfHaste(int price, int tier) =>
        IsUpgradeDiscountActivity(tier) ? Utils.CalcDiscountPrice(price, upgradeDiscountActivity!.discount) : price;

    /// <summary>How often a pack's contents count. Who never paid real money before gets twice the currency for it.</summary>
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

    /// <summary>The id of the cheaper copy that is sold in the pack's place now.</summary>
    public UniqueId? FindReduced(PackItemData pack) =>
        IsDiscountActiveByCategory(pack.Category)
            ? GetDiscountActivityByCategory(pack.Category)!.pack?.Find(pair => pair.originPackId == pack.UniqueId)?.couponPackId
            : null;

    /// <summary>The id of the pack in whose place an activity sells this copy, also when it doesn't run now.</summary>
    public UniqueId? FindOriginal(PackItemData copy) =>
        discountActivity?.SelectMany(activity => activity.pack ?? [])
            .FirstOrDefault(pair => pair.couponPackId == copy.UniqueId)?.originPackId;
}
