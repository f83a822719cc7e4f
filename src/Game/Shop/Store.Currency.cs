/*
 * Defines the store's currencies and pairs an optional price with its discount. The discounted
 * amount is computed on each read, so the original price stays available next to it.
 */
namespace Duskroll.Shop;

public sealed partial class Store
{
    public enum Currency
    {
        /// <summary>
        /// Also the value of an unset Currency, as it is the enum's zero.
        /// </summary>
        Unknown,
        Soft,
        Hard,
        Iap,
        FreeIap,
        TechPoints,
        GlobalTechPoints,
        MilitaryToken,
        Token,
    }

    /// <summary>Name of the currency in requests to the server.</summary>
    public static string GetCurrencyString(Currency currency) => currency switch
    {
        Currency.Soft => "soft",
        Currency.Hard => "hard",
        Currency.Iap => "iap",
        Currency.FreeIap => "freeIap",
        Currency.TechPoints => "techPoints",
        Currency.GlobalTechPoints => "globalTechPoints",
        _ => "unknown",
    };

    /// <summary>An optional price with its discount.</summary>
    public readonly record struct CurrencyValue(int? RawValue, IDiscount? Discount)
    {
        /// <summary>
        /// Tells a missing price from a price of 0, which OriginalValue and Value both report as 0.
        /// </summary>
        public bool HasValue => RawValue.HasValue;

        public int OriginalValue => RawValue ?? 0;

        public int Value => Discount?.Apply(OriginalValue) ?? OriginalValue;
    }
}
