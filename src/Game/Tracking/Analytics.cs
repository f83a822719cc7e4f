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

/// <summary>Reports what players do. Each operation is one event of the game, with its own channels, names and values.</summary>
public static partial class Analytics
{
    private const string ActiveThreeDays = "Active3_7days";

    private static EventServices Recorders => Host.Current.Get<EventServices>();

    /// <summary>Without servers, as in a scene that is looked at alone, nobody in particular plays.</summary>
    internal static AppEnvironment Environment => App.KnowsServers ? App.Env : new AppEnvironment();

    /// <summary>A name for the account that says nothing about it: its private id is its key.</summary>
    private static string AccountHash => HashOf(App.KnowsServers ? App.Env.GUID : "");

    internal static string HashOf(string id) =>
        id == "" ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(id)).AsSpan(0, 16));

    /// <summary>To the loggers.</summary>
    internal static void Report(string name, params (string Key, object? Value)[] parameters) => Log(name, false, parameters);

    /// <summary>To the loggers, as something that counts once.</summary>
    internal static void ReportOnce(string name, params (string Key, object? Value)[] parameters) => Log(name, true, parameters);

    /// <summary>To three services, with what they want to know of every player.</summary>
    internal static void Tell(string name, params (string Key, object? Value)[] parameters)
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
            Duskroll.Engine.Log.Error($"{name} goes out without all that is known of the player", e);
        }
        Raise(name, parameters);
        Module.LogFirebaseEvent(name, texts, numbers, amounts);
    }

    /// <summary>The same, at most once for each installation.</summary>
    internal static void TellOnce(string name)
    {
        var preferences = Host.Current.Get<Preferences>();
        if (preferences.GetInt(name) != 0)
            return;
        preferences.Set(name, 1);
        preferences.Save();
        Tell(name);
        if (name == ActiveThreeDays)
            Tell("fb_mobile_achievement_unlocked");
    }

    /// <summary>To the service that follows players; nothing without one.</summary>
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

    /// <summary>What the player has spent, in whole dollars.</summary>
    private static double ExpenseOf(LocalProfile profile) =>
        decimal.TryParse(profile.estimatedExpenseDollars, NumberStyles.Number, CultureInfo.InvariantCulture, out var expense)
            ? (double)decimal.Ceiling(expense)
            : 0;

    private static void Raise(string name, (string Key, object? Value)[] parameters) =>
        Host.Current.Get<Reports>().Add(name, [.. parameters.Select(p => p.Value)]);

    /// <summary>Where this run's reports can be heard.</summary>
    public sealed class Reports
    {
        /// <summary>The event's name and its values.</summary>
        public event Action<string, object?[]>? Reported;

        internal void Add(string name, object?[] values) => Reported?.Invoke(name, values);
    }
}
