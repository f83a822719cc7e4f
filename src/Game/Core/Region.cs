using Duskroll.Engine.Platform;

namespace Duskroll.Core;

/// <summary>The device's country and language. Both can be overridden for the run.</summary>
public sealed class Region
{
    private string? _id;
    private string? _locale;

    /// <summary>Code of the country; empty when it is unknown.</summary>
    public static string Id
    {
        get => Current._id ?? Host.Current.Get<Device>().Region;
        set => Current._id = value;
    }

    /// <summary>Code of the language, without a country.</summary>
    public static string Locale
    {
        get => Current._locale ?? Host.Current.Get<Device>().Language;
        set => Current._locale = value;
    }

    private static Region Current => Host.Current.Get<Region>();
}
