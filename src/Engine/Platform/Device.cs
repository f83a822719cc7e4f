using System.Globalization;
using System.Net.NetworkInformation;
using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Platform;

/// <summary>Region, language, model and network of the device. A preference with the key given for each value overrides it.</summary>
public sealed class Device(Host host)
{
    public const string RegionKey = "Device.Region";
    public const string LanguageKey = "Device.Language";
    public const string ReachabilityKey = "Device.Reachability";
    public const string ModelKey = "Device.Model";

    /// <summary>Two-letter region code in capitals; empty when unknown.</summary>
    public string Region => Told(RegionKey) ?? (IsNeutral ? "" : RegionInfo.CurrentRegion.TwoLetterISORegionName);

    /// <summary>Language code of two or three lowercase letters.</summary>
    public string Language => Told(LanguageKey) ?? (IsNeutral ? "en" : CultureInfo.CurrentUICulture.TwoLetterISOLanguageName);

    /// <summary>Manufacturer and model of a phone; empty on other devices.</summary>
    public string Model => Told(ModelKey) ?? "";

    public Reachability Reachability =>
        Enum.TryParse<Reachability>(Told(ReachabilityKey), out var told) ? told
        : !NetworkInterface.GetIsNetworkAvailable() ? Reachability.None
        : NetworkInterface.GetAllNetworkInterfaces().Any(IsCable) ? Reachability.LocalNetwork
        : Reachability.Carrier;

    /// <summary>True on devices with a touch screen and neither keyboard nor mouse.</summary>
    public static bool IsPhone => OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    /// <summary>Name of the operating system, as the servers know it.</summary>
    public static string Platform =>
        OperatingSystem.IsAndroid() ? "Android"
        : OperatingSystem.IsIOS() ? "IPhonePlayer"
        : OperatingSystem.IsWindows() ? "Windows"
        : OperatingSystem.IsMacOS() ? "MacOS"
        : "Linux";

    private static bool IsNeutral => CultureInfo.CurrentUICulture.Equals(CultureInfo.InvariantCulture);

    private static bool IsCable(NetworkInterface network) =>
        network.OperationalStatus is OperationalStatus.Up or OperationalStatus.Unknown &&
        network.NetworkInterfaceType is not (NetworkInterfaceType.Loopback or NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2);

    private string? Told(string key) => host.Get<Preferences>().GetText(key) is { Length: > 0 } told ? told : null;
}
