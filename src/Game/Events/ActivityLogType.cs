namespace Duskroll.Events;

/// <summary>The kinds of activity for which the player's logs keep whether the player takes part. The names stand in the logs.</summary>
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
