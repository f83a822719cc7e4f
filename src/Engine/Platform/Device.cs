using System.Globalization;
using System.Net.NetworkInformation;
using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Platform;

/// <summary>What the system knows of the device's place, language and network. A preference of the name given with each value
/// overrides it.</summary>
public sealed class Device(Host host)
{
    public const string RegionKey = "Device.Region";
    public const string LanguageKey = "Device.Language";
    public const string ReachabilityKey = "Device.Reachability";
    public const string ModelKey = "Device.Model";

    /// <summary>Two capital letters; empty when the system tells none.</summary>
    public string Region => Told(RegionKey) ?? (IsNeutral ? "" : RegionInfo.CurrentRegion.TwoLetterISORegionName);

    /// <summary>Two or three small letters.</summary>
    public string Language => Told(LanguageKey) ?? (IsNeutral ? "en" : CultureInfo.CurrentUICulture.TwoLetterISOLanguageName);

    /// <summary>Maker and model of a phone; empty for all others.</summary>
    public string Model => Told(ModelKey) ?? "";

    public Reachability Reachability =>
        Enum.TryParse<Reachability>(Told(ReachabilityKey), out var told) ? told
        : !NetworkInterface.GetIsNetworkAvailable() ? Reachability.None
        : NetworkInterface.GetAllNetworkInterfaces().Any(IsCable) ? Reachability.LocalNetwork
        : Reachability.Carrier;

    /// <summary>Whether it is held in the hands and has neither keys nor a mouse.</summary>
    public static bool IsPhone => OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    /// <summary>The name of the system, as servers know it.</summary>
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
