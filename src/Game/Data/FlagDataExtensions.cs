/*
 * Narrows any sequence of flags by continent or country code, keeping its order.
 */
namespace Duskroll.Data;

public static class FlagDataExtensions
{
    /// <summary>
    /// The filter runs when the result is enumerated, and again on each further enumeration.
    /// </summary>
    public static IEnumerable<FlagData> OfContinent(this IEnumerable<FlagData> flags, FlagData.Continent continent) =>
        flags.Where(flag => flag.FlagContinent == continent);

    /// <summary>Finds a flag by its country code, ignoring case.</summary>
    [Unused]
    public static FlagData? Get(this IEnumerable<FlagData> flags, string countryCode) =>
        flags.FirstOrDefault(flag => flag.Code == countryCode.ToUpperInvariant());
}
