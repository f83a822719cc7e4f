using System.Globalization;
using System.Text.Json;

namespace Duskroll.Shell;

/// <summary>What the servers' keepers have to say: that they are at work, or will be.</summary>
public sealed class MaintenanceInfo
{
    public bool needShow;
    public string content = "";
    public string maintenanceStartTime = "";
    public string maintenanceEndTime = "";

    /// <summary>None when it is no notice: any host on the way may answer with a page of his own.</summary>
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
            Log.Warning($"The notice can't be read: {e.Message}");
            return null;
        }
    }

    public DateTime StartTime => Parse(maintenanceStartTime);

    public DateTime EndTime => Parse(maintenanceEndTime);

    public bool IsInForce => App.ServerTime > StartTime && App.ServerTime < EndTime;

    /// <summary>The times are the server's, whatever zone the text names.</summary>
    private static DateTime Parse(string text) =>
        DateTimeOffset.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal).DateTime;
}
