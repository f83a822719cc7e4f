namespace Duskroll.Events;

/// <summary>Activities whose participation is logged per player. The names are stored in the logs.</summary>
public enum ActivityLogType
{
    hardDiscount,
    softDiscount,
    chestDiscount,
    ammoDiscount,
    hardDouble,
    softDouble,
    chestDouble,
    ammoDouble,
    halfPrice,
    tankDiscount,
    customItemDiscount,
    upgradeDiscount,
    upgradeSoftDiscount,
}
