using System.Globalization;
using System.Text.Json;

namespace Duskroll.Shell;

/// <summary>Notice of a current or future maintenance.</summary>
public sealed class MaintenanceInfo
{
    public bool needShow;
    public string content = "";
    public string maintenanceStartTime = "";
    public string maintenanceEndTime = "";

    /// <summary>Returns null when the text isn't a notice: proxies and captive portals answer with pages of their own.</summary>
    public static MaintenanceInfo? Read(string text)
    {
        try
        {
            var notice = Json.Read<MaintenanceInfo>(Json.Parse(text));
            (_, _) = (notice?.StartTime, notice?.EndTime);
            return notice;
        }
        catch (Exception e) when (e is JsonException or InvalidCastException or FormatException)
        {
            Log.Warning($"Parsing the maintenance notice failed: {e.Message}");
            return null;
        }
    }

    public DateTime StartTime => Parse(maintenanceStartTime);

    public DateTime EndTime => Parse(maintenanceEndTime);

    public bool IsInForce => App.ServerTime > StartTime && App.ServerTime < EndTime;

    /// <summary>Parses a time as UTC, the server's time zone.</summary>
    private static DateTime Parse(string text) =>
        DateTimeOffset.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal).DateTime;
}
