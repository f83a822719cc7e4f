using System.Globalization;

namespace Duskroll.Shell;

/// Where and in which language the device says it is used.
public sealed class Region : AutoCreateSingleton<Region>
{
    private readonly string _id = CountryOf(CultureInfo.CurrentCulture);
    private readonly string _locale = LanguageOf(CultureInfo.CurrentUICulture);

    /// The country code, as in "CH"; empty when the device names none.
    public static string Id => Instance?._id ?? "";

    /// The language code, as in "de".
    public static string Locale => Instance?._locale ?? "";

    public static string TimeZone => Host.Current.Clock.Source.LocalTimeZone.Id;

    private static string CountryOf(CultureInfo culture) =>
        culture.IsNeutralCulture || culture.Equals(CultureInfo.InvariantCulture) ? "" : new RegionInfo(culture.Name).TwoLetterISORegionName;

    private static string LanguageOf(CultureInfo culture) =>
        culture.Equals(CultureInfo.InvariantCulture) ? LocalizationData.DefaultBaseLanguage : culture.TwoLetterISOLanguageName;
}
