/*
 * Reports the way from startup to a connected account, the loading of assets, and a match that was
 * cut off in an earlier run. That match is kept as JSON in the preferences: StoreMatchInterrupted
 * writes it, ClearMatchInterrupted deletes it, and Init sends what is still there. Steps go to
 * Report or ReportOnce, and some also to SendToServices, where a result becomes part of the
 * event's name.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Core.Assets;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Module = Duskroll.Services.Modules.AnalyticsModule.Analytics;

namespace Duskroll.Tracking;

// Events for each step of connecting to the account server, which show where players are lost.
public static partial class Analytics
{
    /// <summary>
    /// Shared by storing, clearing and Init. With a different key, a match stored under the old one
    /// would no longer be found.
    /// </summary>
    private const string MatchInterruptedKey = "MatchInterruptedEvent";

    /// <summary>Sets the player for all further events, and reports a match that the last run left interrupted.</summary>
    public static void Init(UniqueId userId, UniqueId userPublicId, string nickName)
    {
        // The player's headers and id are set before the stored match is logged, so that its event
        // already belongs to this player.
        Module.SetHeaderModifier("PublicId", userPublicId);
        Module.SetHeaderModifier("Nickname", nickName);
        AnalyticsEventX.Init(userId);
        Recorders.AppsFlyer.SetCustomerUserId(HashOf(userId.ToString()));
        // Missing or empty text means that no match was left interrupted.
        if (Host.Current.Get<Preferences>().GetText(MatchInterruptedKey) is { Length: > 0 } match)
        {
            try
            {
                // Valid JSON that isn't an object counts as an empty one, and the event then goes
                // out without values.
                Log("MatchInterrupted", false, [.. (Json.Parse(match) as JsonObject ?? []).Select(p => (p.Key, ValueOf(p.Value)))]);
            }
            catch (JsonException)
            {
                // Needs the full name, because Log alone means this class's method for events.
                Duskroll.Engine.Log.Error("Parsing the stored event of an interrupted match failed");
            }
        }
        // Runs after a parsing error too. Otherwise the same event, or the same unreadable text,
        // would come up again at the next Init.
        ClearMatchInterrupted();
    }

    /// <summary>
    /// Integers and booleans keep their type; other values become invariant text, so 2.5 is stored
    /// as "2.5" and null as empty text. Keys must be unique, since ToDictionary throws on a
    /// duplicate. A later call replaces the stored match.
    /// </summary>
    public static void StoreMatchInterrupted(IEnumerable<(string Key, object? Value)> parameters) =>
        Host.Current.Get<Preferences>().Set(
            MatchInterruptedKey,
            Json.Text(parameters.ToDictionary(
                p => p.Key,
                p => p.Value is int or bool ? p.Value : Convert.ToString(p.Value, CultureInfo.InvariantCulture))));

    /// <summary>
    /// Until this is called, the next Init reports the stored match as interrupted.
    /// </summary>
    public static void ClearMatchInterrupted() => Host.Current.Get<Preferences>().Delete(MatchInterruptedKey);

    public static void MetagameInjected() => ReportOnce(nameof(MetagameInjected));

    public static void OnEnterConnectionScreen()
    {
        Report(nameof(OnEnterConnectionScreen));
        SendToServices(nameof(OnEnterConnectionScreen));
    }

    public static void ClientStartupStarted()
    {
        Report(nameof(ClientStartupStarted));
        SendToServices(nameof(ClientStartupStarted));
    }

    public static void OnConnectionResult(App.ConnectionState state)
    {
        Report(nameof(OnConnectionResult), ("state", state.ToString()));
        SendToServices($"OnConnectionResult_{state}");
    }

    public static void ClientStartupCompleted()
    {
        // Only this report is limited by ReportOnce; the services get the event with each call.
        ReportOnce(nameof(ClientStartupCompleted));
        SendToServices(nameof(ClientStartupCompleted));
    }

    public static void ForcedUpdate()
    {
        ReportOnce(nameof(ForcedUpdate));
        // Counts each showing, next to the event above that is limited by ReportOnce. Maintenance
        // and Banned work the same way.
        Report("ShowedForceUpdate");
    }

    public static void Maintenance()
    {
        ReportOnce(nameof(Maintenance));
        Report("ShowedMaintenance");
    }

    public static void Banned()
    {
        ReportOnce(nameof(Banned));
        Report("ShowedBan");
    }

    public static void ConnectedToMetagame() => ReportOnce(nameof(ConnectedToMetagame));

    public static void FailedToConnectToServer(string networkState)
    {
        Report(nameof(FailedToConnectToServer), ("NetworkState", networkState));
        // The services get the state in the name and not as a value: "Offline" gives
        // FailedToConnectToServer_Offline.
        SendToServices($"FailedToConnectToServer_{networkState}");
    }

    public static void FailedToConnectToMetagame(string connectionTask)
    {
        Report(nameof(FailedToConnectToMetagame), ("ConnectionTaskResult", connectionTask));
        SendToServices($"FailedToConnectToMetagame_{connectionTask}");
    }

    /// <summary>The message contains no secrets.</summary>
    public static void AttemptRequestWithDisposedClient(string route, string msg, string networkState) =>
        Report(nameof(AttemptRequestWithDisposedClient), ("Route", route), ("Message", msg), ("NetworkState", networkState));

    public static void CreatedUser()
    {
        ReportOnce(nameof(CreatedUser));
        // Limited to one event for the services as well, unlike the other steps that are sent
        // there.
        SendToServicesOnce(nameof(CreatedUser));
    }

    public static void GotUserProfile() => ReportOnce(nameof(GotUserProfile));

    [Unused]
    public static void GotServerTime() => ReportOnce(nameof(GotServerTime));

    [Unused]
    public static void ConnectedToGate() => ReportOnce(nameof(ConnectedToGate));

    /// <summary>
    /// Sends no event itself; it sets a header to the numeric value of the enum.
    /// </summary>
    public static void SetInternetReachability(Reachability reachability) => Module.SetHeaderModifier("conn", (int)reachability);

    /// <summary>
    /// Downloads and loads from the device have different event names but the same values.
    /// </summary>
    public static void OnAssetsDataLoaded(AssetsDataId id, AssetManager.LoadStats loadStats) =>
        Report(loadStats.IsDownload ? "AssetsDataDownloaded" : "AssetsDataLoaded", [("Id", id.ToString()), .. Describe(loadStats)]);

    public static void OnAssetsDataLoadError(AssetsDataId id, AssetManager.LoadStats loadStats, Exception exception) =>
        Report(
            loadStats.IsDownload ? "AssetsDataDownloadError" : "AssetsDataLoadError",
            [("Id", id.ToString()), ("Error", exception.Message), .. Describe(loadStats)]);

    /// <summary>Only downloads are reported, not cached bundles.</summary>
    public static void OnAssetBundleLoaded(string name, AssetManager.LoadStats loadStats)
    {
        if (loadStats.IsDownload)
            Report("AssetBundleDownloaded", [("Name", name), .. Describe(loadStats)]);
    }

    /// <summary>
    /// Failures are reported for cached bundles too, while OnAssetBundleLoaded skips those.
    /// </summary>
    public static void OnAssetBundleLoadError(string name, AssetManager.LoadStats loadStats, Exception exception) =>
        Report(
            loadStats.IsDownload ? "AssetBundleDownloadError" : "AssetBundleLoadError",
            [("Name", name), ("Error", exception.Message), .. Describe(loadStats)]);

    /// <summary>
    /// Reverses the storing in StoreMatchInterrupted. A number that fits an int becomes one again,
    /// so 7 stays 7, while 3000000000 comes back as text.
    /// </summary>
    private static object? ValueOf(JsonNode? kept) => kept?.GetValueKind() switch
    {
        null => null,
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number when int.TryParse(kept.ToString(), CultureInfo.InvariantCulture, out var number) => number,
        _ => kept.ToString(),
    };

    /// <summary>
    /// The duration is cut to whole milliseconds, so 1.5 seconds are reported as 1500.
    /// </summary>
    private static (string Key, object? Value)[] Describe(AssetManager.LoadStats stats) =>
    [
        ("StatusCode", (int)stats.StatusCode),
        ("Duration", (int)stats.Duration.TotalMilliseconds),
        ("DownloadedBytes", stats.DownloadedBytes),
        ("IsBackground", stats.IsBackground),
    ];
}
