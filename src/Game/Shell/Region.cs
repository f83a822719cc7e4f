using System.Globalization;

namespace Duskroll.Shell;

/// Where the device says that it is, and in which language it is used.
public sealed class Region
{
    private string _id = RegionInfo.CurrentRegion.TwoLetterISORegionName;
    private string _locale = CultureInfo.CurrentUICulture.Equals(CultureInfo.InvariantCulture)
        ? LocalizationData.DefaultBaseLanguage
        : CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;

    /// The code of the region or country.
    public static string Id
    {
        get => Current._id;
        set => Current._id = value;
    }

    /// The code of the language, without a country.
    public static string Locale
    {
        get => Current._locale;
        set => Current._locale = value;
    }

    private static Region Current => Host.Current.Get<Region>();
}
