using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Clocks;

/// <summary>Detects that the device was restarted or its clock was changed, also between runs.</summary>
internal sealed class DateChangedDetector
{
    private const string BootTimeKey = "AppDateTimeBoot";
    private const DateTimeStyles Utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    private static readonly TimeSpan _tolerance = TimeSpan.FromSeconds(10);

    private readonly Preferences _preferences = Host.Current.Get<Preferences>();
    private DateTime _lastTrustableBootTime;

    /// <summary>Without a stored date the earliest possible one is used, which never counts as unchanged.</summary>
    public DateChangedDetector() =>
        DateTime.TryParse(_preferences.GetText(BootTimeKey), CultureInfo.InvariantCulture, Utc, out _lastTrustableBootTime);

    public bool IsUnchanged => (BootTimePlugin.GetUtcBootTime() - _lastTrustableBootTime).Duration() < _tolerance;

    /// <summary>Accepts the device's current date as valid.</summary>
    public void Validate()
    {
        _lastTrustableBootTime = BootTimePlugin.GetUtcBootTime();
        _preferences.Set(BootTimeKey, _lastTrustableBootTime.ToString("G", CultureInfo.InvariantCulture));
    }
}
