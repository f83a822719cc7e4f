using Duskroll.Players;

namespace Duskroll.Events;

/// <summary>How often the contents of a pack count for its buyer.</summary>
public readonly record struct PackRates(decimal Silver, decimal Gold, int Shells, bool HasSecondCrates)
{
    /// <summary>Whatever isn't bought, and most of what is.</summary>
    public static PackRates Plain { get; } = new(1, 1, 1, false);

    public int CountSilver(int amount) => (int)Math.Round(amount * Silver);

    public int CountGold(int amount) => (int)Math.Round(amount * Gold);

    public LocalProfile.CurrencyChange Count(LocalProfile.ICurrencyChange change) =>
        new(CountSilver(change.SoftCurrency), CountGold(change.HardCurrency));
}
