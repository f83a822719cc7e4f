using Duskroll.Engine.Platform;

namespace Duskroll.Core;

/// Where the device says that it is, and in which language it is used. What is set here holds for the run.
public sealed class Region
{
    private string? _id;
    private string? _locale;

    /// The code of the region or country; empty when the device tells none.
    public static string Id
    {
        get => Current._id ?? Host.Current.Get<Device>().Region;
        set => Current._id = value;
    }

    /// The code of the language, without a country.
    public static string Locale
    {
        get => Current._locale ?? Host.Current.Get<Device>().Language;
        set => Current._locale = value;
    }

    private static Region Current => Host.Current.Get<Region>();
}
