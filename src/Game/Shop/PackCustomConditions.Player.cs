/*
 * Decides whether the signed-in player fits a pack's conditions by comparing his profile with the
 * ranges and flags stored in the struct. IsMeetConditions joins all checks with a logical and, so
 * a single failure rejects the pack; helpers handle payments, currency shortage and the tank.
 * IsForRank tests the rank range alone and needs no profile. Nothing here changes the profile or
 * the conditions.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

// Checks the conditions for the signed-in player.
public partial struct PackCustomConditions
{
    /// <summary>Upper limit of the last range of ranks.</summary>
    private const int LastRankIndex = 9999;

    /// <summary>The tank that the conditions refer to; null when there is none.</summary>
    public readonly TankData.Item? GetTankItem => GameData.Current.Tanks.Get(_purchasedTank)?.CreateItem();

    /// <summary>
    /// Call this only while a profile is loaded. Free energy excludes the player only when
    /// _checkUnlimitEnergy is true; null and false both ignore it.
    /// </summary>
    public readonly bool IsMeetConditions(ConditionType type)
    {
        var profile = App.UserProfile!;
        return CheckPaying(profile) && CheckResourceCondition(type, profile) && !(_checkUnlimitEnergy == true && profile.HasFreeEnergy)
            && CheckTankCondition(profile)
            && _levelRange.Contain(profile.PlayerLevel.Level)
            && _softCurrencyRange.Contain(profile.SoftCurrency)
            && _hardCurrencyRange.Contain(profile.HardCurrency)
            && _engeryRange.Contain(profile.Energy)
            && _daysSinceLastPlayedRange.Contain(profile.DaysSinceLastPlayed)
            && _loseChainRange.Contain(profile.LoseChainCount)
            && _loseChainPvpRange.Contain(profile.LoseChainByPvpCount)
            && _rankIndexRange.Contain(profile.RankIndex)
            && _daysSinceLastRankUpRange.Contain(profile.DaysSinceLastRankUp)
            && _tankTierRange.Contain(profile.MaxTankTier);
    }

    public readonly bool IsForRank(int rankIndex) => _rankIndexRange.Contain(rankIndex);

    /// <summary>
    /// With null everybody passes and the spending ranges are skipped. With false only non-payers
    /// pass, again without looking at the ranges. With true the player must have paid and both
    /// rounded amounts must fit.
    /// </summary>
    private readonly bool CheckPaying(LocalProfile profile) =>
        _paying is not { } paying
        || (paying == profile.Paying
            && (!paying || (_expenseDollarsRange.Contain(Round(profile.estimatedExpenseDollars))
                && _singlePaymentRange.Contain(Round(profile.maxSinglePayment)))));

    /// <summary>
    /// Missing or unreadable text counts as 0. The invariant culture keeps the device's language
    /// from changing the decimal separator. Midpoints go to the even number: "4.99" gives 5, but
    /// "2.50" gives 2.
    /// </summary>
    private static float Round(string? dollars) =>
        (float)decimal.Round(decimal.TryParse(dollars, NumberStyles.Number, CultureInfo.InvariantCulture, out var amount) ? amount : 0);

    /// <summary>Checks whether the player is short of a currency. The limits depend on his rank.</summary>
    private static bool CheckResourceCondition(ConditionType type, LocalProfile profile) => type switch
    {
        ConditionType.SoftLack => profile.SoftCurrency < FindShortage(profile)?.softCurrency,
        ConditionType.HardLack => profile.HardCurrency < FindShortage(profile)?.hardCurrency,
        ConditionType.TechLack => profile.TechPoints < FindShortage(profile)?.techTreePoints,
        _ => true,
    };

    /// <summary>
    /// The bands must be sorted by ascending rankIndex, because each one ends just below the start
    /// of the next. With starts 0, 5 and 10, rank 7 falls into the band 5 to 9.
    /// </summary>
    private static Metagame.NoEoughtResourceRankConditions? FindShortage(LocalProfile profile)
    {
        var bands = App.ActivityData.noEoughtResourceRankConfig ?? [];
        for (var i = 0; i < bands.Count; i++)
        {
            if (profile.RankIndex >= bands[i].rankIndex
                && profile.RankIndex <= (i + 1 < bands.Count ? bands[i + 1].rankIndex - 1 : LastRankIndex))
                return bands[i].conditions;
        }
        // Comparing a balance with null yields false, so without a matching band the lack
        // conditions aren't met, however low the balance is.
        return null;
    }

    /// <summary>Checks that the player has the tank, and that the levels of its parts are within the range: all of them or at least
    /// one.</summary>
    private readonly bool CheckTankCondition(LocalProfile profile)
    {
        if (!_checkTank)
            return true;
        // Lambdas in a struct can't use its fields, hence the local copies here and below.
        var id = _purchasedTank;
        if (profile.Inventory.OfType<TankData.Item>().FirstOrDefault(tank => tank.Data.UniqueId == id) is not { } tank)
            return false;
        var (range, levels) = (_tankPartLevelRange, tank.PartsUpgrades.Select(static part => part.Level).ToList());
        // Each bound has its own mode. With levels 2 and 5 and a minimum of 3, "check all" fails
        // because of the 2, while otherwise the 5 is enough.
        return (_minTankPartCheckAll ? levels.TrueForAll(level => level >= range.Min) : levels.Exists(level => level >= range.Min))
            && (_maxTankPartCheckAll ? levels.TrueForAll(level => level <= range.Max) : levels.Exists(level => level <= range.Max));
    }
}
