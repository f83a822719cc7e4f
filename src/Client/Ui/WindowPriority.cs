/*
 * Ranks windows by explicit numbers from 0 to 23, each used once, so any two members have a
 * definite order.
 */
namespace Duskroll.Ui;

/// <summary>Order of windows that open automatically; higher values come first.</summary>
public enum WindowPriority
{
    XsollaPurchase = 0,
    MilitaryOrder = 1,
    InviteNew = 2,
    Low2 = 3,
    /// <summary>
    /// The suffix has no fixed direction: Low1 and Medium1 rank below the plain level, High1 above
    /// it.
    /// </summary>
    Low1 = 4,
    Low = 5,
    Medium1 = 6,
    Medium = 7,
    High = 8,
    High1 = 9,
    WeekendActivity = 10,
    ConditionPackCommon = 11,
    ConditionPackFestival = 12,
    ConditionPointPack = 13,
    LevelRewardPack = 14,
    DiscountActivity = 15,
    ChestDiscountActivity = 16,
    AmmoDiscountActivity = 17,
    UpgradeSofyDiscountActivity = 18,
    UpgradeDiscountActivity = 19,
    ConditionPackEventHard = 20,
    ConditionPackEventSoft = 21,
    ConditionPackEventEnergy = 22,
    ConditionPackEventChest = 23,
}
