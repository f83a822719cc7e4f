/*
 * Scales a pack's silver and gold by separate decimal factors, rounding each result to whole
 * units.
 */
using Duskroll.Players;

namespace Duskroll.Events;

/// <summary>Multipliers for the contents of a pack.</summary>
public readonly record struct PackRates(decimal Silver, decimal Gold, int Shells, bool HasSecondCrates)
{
    /// <summary>No multipliers.</summary>
    public static PackRates Plain { get; } = new(1, 1, 1, false);

    /// <summary>
    /// Math.Round takes exact halves to the even neighbour: 3 at a rate of 1.5 is 4.5 and gives 4,
    /// while 5 gives 8.
    /// </summary>
    public int CountSilver(int amount) => (int)Math.Round(amount * Silver);

    public int CountGold(int amount) => (int)Math.Round(amount * Gold);

    public LocalProfile.CurrencyChange Count(LocalProfile.ICurrencyChange change) =>
        new(CountSilver(change.SoftCurrency), CountGold(change.HardCurrency));
}
