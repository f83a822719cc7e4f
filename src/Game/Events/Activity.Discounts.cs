using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Events;

public sealed partial class Activity
{
    /// <summary>Logs the player's participation in the activities that run now. Discounts on upgrades for silver are logged when they are
    /// first asked for.</summary>
    public void InitActivityLogs()
    {
        IsDiscountActiveByCategory(PackItemData.PackCategory.HardCurrency);
        IsDiscountActiveByCategory(PackItemData.PackCategory.SoftCurrency);
        IsDiscountActiveByCategory(PackItemData.PackCategory.ChestPack);
        IsDiscountActiveByCategory(PackItemData.PackCategory.Ammo);
        IsDoubleActivity(DoubleActivityType.Hard);
        IsDoubleActivity(DoubleActivityType.Soft);
        IsDoubleActivity(DoubleActivityType.Chest);
        IsDoubleActivity(DoubleActivityType.Ammo);
        IsTankDiscountActivity("");
        IsCustomItemDiscountActivity("");
        IsUpgradeDiscountActivity(-1);
    }

    public bool IsDoubleActivity(DoubleActivityType type)
    {
        if (doubleActivity is not { } activity)
            return false;
        var (on, start, end, payer, log) = type switch
        {
            DoubleActivityType.Hard =>
                (activity.hard, activity.hardStartDate, activity.hardEndDate, activity.hardPayerType, ActivityLogType.hardDouble),
            DoubleActivityType.Soft =>
                (activity.soft, activity.softStartDate, activity.softEndDate, activity.softPayerType, ActivityLogType.softDouble),
            DoubleActivityType.Ammo =>
                (activity.ammo, activity.ammoStartDate, activity.ammoEndDate, activity.ammoPayerType, ActivityLogType.ammoDouble),
            _ => (activity.chest, activity.chestStartDate, activity.chestEndDate, activity.chestPayerType, ActivityLogType.chestDouble),
        };
        return on && IsOn(start, end) && CheckActivityByPayerType(start, payer, log);
    }

    [Unused]
    public bool IsOneDoubleActivity =>
        IsDoubleActivity(DoubleActivityType.Hard) || IsDoubleActivity(DoubleActivityType.Soft) || IsDoubleActivity(DoubleActivityType.Ammo)
            || IsDoubleActivity(DoubleActivityType.Chest);

    [Unused]
    public bool IsDoubleSoftHardActivity => IsDoubleActivity(DoubleActivityType.Hard) || IsDoubleActivity(DoubleActivityType.Soft);

    public DateTime DoubleActivityEndTime(DoubleActivityType type) => DateOr(type switch
    {
        DoubleActivityType.Hard => doubleActivity?.hardEndDate,
        DoubleActivityType.Soft => doubleActivity?.softEndDate,
        DoubleActivityType.Ammo => doubleActivity?.ammoEndDate,
        _ => doubleActivity?.chestEndDate,
    });

    [Unused]
    public DateTime TankDiscountActivityEndTime => EndOf(tankDiscountActivity);

    [Unused]
    public DateTime CustomitemDiscountActivityEndTime => EndOf(customItemDiscountActivity);

    [Unused]
    public DateTime UpgradeDiscountActivityEndTime => EndOf(upgradeDiscountActivity);

    /// <summary>True when this tank, or any for an empty id, is discounted now.</summary>
    public bool IsTankDiscountActivity(string itemId) =>
        IsItemDiscountActivity(tankDiscountActivity, itemId, ActivityLogType.tankDiscount);

    /// <summary>True when this pattern or decal, or any for an empty id, is discounted now.</summary>
    public bool IsCustomItemDiscountActivity(string itemId) =>
        IsItemDiscountActivity(customItemDiscountActivity, itemId, ActivityLogType.customItemDiscount);

    /// <summary>True when finishing part upgrades early is discounted now for a tank tier, or any for -1.</summary>
    public bool IsUpgradeDiscountActivity(int tier) =>
        IsUpgradeDiscountActivity(upgradeDiscountActivity, tier, ActivityLogType.upgradeDiscount);

    /// <summary>True when finishing upgrades of the player's equipped tank early costs less now.</summary>
    public bool IsHasteReducedFor(LocalProfile? player) =>
        player?.EquippedTank is { Tier: var tier } && IsUpgradeDiscountActivity(tier);

    /// <summary>True when part upgrades cost less silver now for a tank tier, or any for -1.</summary>
    public bool IsUpgradeSoftDiscountActivity(int tier) =>
        IsUpgradeDiscountActivity(upgradeSoftDiscountActivity, tier, ActivityLogType.upgradeSoftDiscount);

    /// <summary>Called in each frame, so it must not allocate.</summary>
    public Metagame.DiscountActivityData? GetDiscountActivityByCategory(PackItemData.PackCategory category)
    {
        if (discountActivity is not { } activities)
            return null;
        foreach (var activity in activities)
        {
            if (activity.category == category.ToString())
                return activity;
        }
        return null;
    }

    public bool IsDiscountActiveByCategory(PackItemData.PackCategory category)
    {
        ActivityLogType? log = category switch
        {
            PackItemData.PackCategory.HardCurrency => ActivityLogType.hardDiscount,
            PackItemData.PackCategory.SoftCurrency => ActivityLogType.softDiscount,
            PackItemData.PackCategory.ChestPack => ActivityLogType.chestDiscount,
            PackItemData.PackCategory.Ammo => ActivityLogType.ammoDiscount,
            _ => null,
        };
        return log.HasValue && GetDiscountActivityByCategory(category) is { enable: true } activity && IsOn(activity)
            && CheckActivityByPayerType(activity.startDate, activity.payerType, log.Value);
    }

    /// <summary>Current discount on packs of a category, from 0 to 1.</summary>
    public float SavingOn(PackItemData.PackCategory category) =>
        IsDiscountActiveByCategory(category) ? 1 - GetDiscountActivityByCategory(category)!.discount : 0;

    /// <summary>Finds the discounted copy that is sold instead of a pack now.</summary>
    public bool DiscountCouponfy(PackItemData.Item original, out PackItemData.Item? discounted)
    {
        discounted = FindReduced(original.Data) is { } copy ? App.Packs.Get(copy)?.CreateDiscountItem(original, false) : null;
        return discounted != null;
    }

    private bool IsItemDiscountActivity(Metagame.ItemDiscountActivity? activity, string itemId, ActivityLogType log) =>
        activity != null && IsOn(activity)
        && (itemId == "" || activity.excludeItems?.Contains(itemId) != true)
        && CheckActivityByPayerType(activity.startDate, activity.payerType, log);

    /// <summary>Participation is logged on each call, even outside the activity's dates.</summary>
    private bool IsUpgradeDiscountActivity(Metagame.TankUpgradeDiscountActivity? activity, int tier, ActivityLogType log) =>
        activity != null && CheckActivityByPayerType(activity.startDate, activity.payerType, log) && IsOn(activity)
        && activity.Includes(tier);
}
