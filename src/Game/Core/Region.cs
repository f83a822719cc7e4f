using Duskroll.Engine.Platform;

namespace Duskroll.Core;

/// <summary>Where the device says that it is, and in which language it is used. What is set here holds for the run.</summary>
public sealed class Region
{
    private string? _id;
    private string? _locale;

    /// <summary>The code of the region or country; empty when the device tells none.</summary>
    public static string Id
    {
        get => Current._id ?? Host.Current.Get<Device>().Region;
        set => Current._id = value;
    }

    /// <summary>The code of the language, without a country.</summary>
    public static string Locale
    {
        get => Current._locale ?? Host.Current.Get<Device>().Language;
        set => Current._locale = value;
    }

    private static Region Current => Host.Current.Get<Region>();
}
