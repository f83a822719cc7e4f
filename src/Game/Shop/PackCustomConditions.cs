/*
 * Stores the limits that decide who is offered a pack, copied from the record given to the
 * constructor, with each pair of minimum and maximum joined into one range. The parameterless
 * constructor passes a new record, so that record's defaults set the limits. Use new() for it:
 * default(PackCustomConditions) runs no constructor.
 */
using Duskroll.Players.Records;

namespace Duskroll.Shop;

/// <summary>Conditions for offering a pack to a player. Ranges are inclusive.</summary>
public partial struct PackCustomConditions(Metagame.PackCustomConditions told)
{
    /// <summary>
    /// Null means that payment doesn't matter; the two spending ranges count only when this is
    /// true.
    /// </summary>
    private bool? _paying = told.paying;
    private Utils.Range _levelRange = Range(told.minLevel, told.maxLevel);
    private Utils.Range _softCurrencyRange = Range(told.minSoftCurrency, told.maxSoftCurrency);
    private Utils.Range _hardCurrencyRange = Range(told.minHardCurrency, told.maxHardCurrency);
    private Utils.Range _engeryRange = Range(told.minEnergy, told.maxEnergy);
    /// <summary>
    /// Compared with whole dollars, as amounts are rounded before the check.
    /// </summary>
    private Utils.Range _expenseDollarsRange = Range(told.minExpenseDollars, told.maxExpenseDollars);
    private Utils.Range _singlePaymentRange = Range(told.minSinglePayment, told.maxSinglePayment);
    private Utils.Range _daysSinceLastPlayedRange = Range(told.minDaysSinceLastPlayed, told.maxDaysSinceLastPlayed);
    private Utils.Range _loseChainRange = Range(told.minLoseChain, told.maxLoseChain);
    private Utils.Range _loseChainPvpRange = Range(told.minLoseChainPvp, told.maxLoseChainPvp);
    private Utils.Range _rankIndexRange = Range(told.minRankIndex, told.maxRankIndex);
    private Utils.Range _daysSinceLastRankUpRange = Range(told.minDaysSinceLastRankUp, told.maxDaysSinceLastRankUp);
    private bool? _checkUnlimitEnergy = told.checkUnlimitEnergy;
    private Utils.Range _tankTierRange = Range(told.minTankTier, told.maxTankTier);
    private bool _checkTank = told.checkTank;
    /// <summary>
    /// The check reads this and the part levels only if _checkTank is set, but GetTankItem looks
    /// the tank up regardless.
    /// </summary>
    private UniqueId _purchasedTank = told.purchasedTank;
    private Utils.Range _tankPartLevelRange = Range(told.minTankPartLevel, told.maxTankPartLevel);
    private bool _minTankPartCheckAll = told.minTankPartCheckAll;
    private bool _maxTankPartCheckAll = told.maxTankPartCheckAll;

    /// <summary>Creates conditions that every player fulfils.</summary>
    public PackCustomConditions()
        : this(new Metagame.PackCustomConditions())
    {
    }

    private static Utils.Range Range(float min, float max) => new() { Min = min, Max = max };
}
