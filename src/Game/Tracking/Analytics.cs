using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Module = Duskroll.Services.Modules.AnalyticsModule.Analytics;

namespace Duskroll.Tracking;

/// <summary>Analytics events. Each method is one event with its own channels, name and values.</summary>
public static partial class Analytics
{
    private const string ActiveThreeDays = "Active3_7days";

    private static EventServices Recorders => Host.Current.Get<EventServices>();

    /// <summary>Defaults without servers, as for a single scene in the gallery.</summary>
    internal static AppEnvironment Environment => App.KnowsServers ? App.Env : new AppEnvironment();

    /// <summary>Hash that identifies the account; its private id would allow signing in.</summary>
    private static string AccountHash => HashOf(App.KnowsServers ? App.Env.GUID : "");

    internal static string HashOf(string id) =>
        id == "" ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(id)).AsSpan(0, 16));

    /// <summary>Sends an event to the loggers.</summary>
    internal static void Report(string name, params (string Key, object? Value)[] parameters) => Log(name, false, parameters);

    /// <summary>Sends an event to the loggers that should be counted only once.</summary>
    internal static void ReportOnce(string name, params (string Key, object? Value)[] parameters) => Log(name, true, parameters);

    /// <summary>Sends an event to three services, with the player's common properties.</summary>
    internal static void SendToServices(string name, params (string Key, object? Value)[] parameters)
    {
        var texts = new Dictionary<string, string>();
        var numbers = new Dictionary<string, long>();
        var amounts = new Dictionary<string, double>();
        foreach (var (key, value) in parameters)
        {
            if (value is long number)
                numbers[key] = number;
            else if (value is double amount)
                amounts[key] = amount;
            else
                texts[key] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        }
        try
        {
            AddCommon(texts, numbers, amounts);
        }
        catch (Exception e)
        {
            Duskroll.Engine.Log.Error($"Collecting the player's properties for event {name} failed", e);
        }
        Raise(name, parameters);
        Module.LogFirebaseEvent(name, texts, numbers, amounts);
    }

    /// <summary>Sends an event like <see cref="SendToServices"/>, at most once per installation.</summary>
    internal static void SendToServicesOnce(string name)
    {
        var preferences = Host.Current.Get<Preferences>();
        if (preferences.GetInt(name) != 0)
            return;
        preferences.Set(name, 1);
        SendToServices(name);
        if (name == ActiveThreeDays)
            SendToServices("fb_mobile_achievement_unlocked");
    }

    /// <summary>Sends an event to the user-tracking service, if there is one.</summary>
    internal static void Track(string name, params (string Key, object? Value)[] parameters) => Track(name, false, parameters);

    internal static void Track(string name, bool isFirst, params (string Key, object? Value)[] parameters)
    {
        if (App.UserProfile == null)
            return;
        Raise(name, parameters);
        if (isFirst)
            Recorders.ThinkingData.TrackFirst(name, Map(parameters));
        else
            Recorders.ThinkingData.Track(name, Map(parameters));
    }

    internal static Dictionary<string, object?> Map(IEnumerable<(string Key, object? Value)> parameters) =>
        parameters.ToDictionary(p => p.Key, p => p.Value);

    private static void Log(string name, bool oneTime, (string Key, object? Value)[] parameters)
    {
        Raise(name, parameters);
        Module.LogEvent(name, Map(parameters), oneTime);
    }

    private static void AddCommon(Dictionary<string, string> texts, Dictionary<string, long> numbers, Dictionary<string, double> amounts)
    {
        texts["UserId"] = AccountHash;
        texts["Version"] = BuildInfo.AppVersion;
        texts["Country"] = Region.Id;
        texts["Platform"] = Device.Platform;
        if (App.UserProfile is { } profile)
        {
            texts["Level"] = profile.PlayerLevel.Level.ToString(CultureInfo.InvariantCulture);
            texts["Rank"] = profile.RankIndex.ToString(CultureInfo.InvariantCulture);
            numbers["Payer"] = profile.Paying ? 1 : 0;
            if (profile.Paying)
                amounts["ExpenseDollars"] = ExpenseOf(profile);
        }
        numbers["Debug"] = Environment.isTester ? 1 : 0;
    }

    /// <summary>The player's total payments in whole dollars, rounded up.</summary>
    private static double ExpenseOf(LocalProfile profile) =>
        decimal.TryParse(profile.estimatedExpenseDollars, NumberStyles.Number, CultureInfo.InvariantCulture, out var expense)
            ? (double)decimal.Ceiling(expense)
            : 0;

    private static void Raise(string name, (string Key, object? Value)[] parameters) =>
        Host.Current.Get<Reports>().Add(name, [.. parameters.Select(p => p.Value)]);

    /// <summary>Lets observers see this run's events.</summary>
    public sealed class Reports
    {
        /// <summary>Raised with the event's name and values.</summary>
        public event Action<string, object?[]>? Reported;

        internal void Add(string name, object?[] values) => Reported?.Invoke(name, values);
    }
}
