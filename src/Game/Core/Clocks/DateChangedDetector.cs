using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Clocks;

/// <summary>Notices that the device was restarted or that its calendar was changed, also between two runs.</summary>
internal sealed class DateChangedDetector
{
    private const string BootTimeKey = "AppDateTimeBoot";
    private const DateTimeStyles Utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    private static readonly TimeSpan _tolerance = TimeSpan.FromSeconds(10);

    private readonly Preferences _preferences = Host.Current.Get<Preferences>();
    private DateTime _lastTrustableBootTime;

    /// <summary>Without a date to read the earliest one stands, which is never right.</summary>
    public DateChangedDetector() =>
        DateTime.TryParse(_preferences.GetText(BootTimeKey), CultureInfo.InvariantCulture, Utc, out _lastTrustableBootTime);

    public bool IsUnchanged => (BootTimePlugin.GetUtcBootTime() - _lastTrustableBootTime).Duration() < _tolerance;

    /// <summary>The calendar is right now.</summary>
    public void Validate()
    {
        _lastTrustableBootTime = BootTimePlugin.GetUtcBootTime();
        _preferences.Set(BootTimeKey, _lastTrustableBootTime.ToString("G", CultureInfo.InvariantCulture));
    }
}
