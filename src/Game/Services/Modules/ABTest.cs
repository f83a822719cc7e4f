/*
 * Merges the configured A/B tests into the list stored on the device, then reports the result. The
 * constructor passes the stored versions to the configuration source, so they are there before any
 * update arrives. Each update loads the stored list, merges the configured tests by name, logs the
 * groups, passes on the versions and saves the list. Configuration, storage and logging sit behind
 * interfaces, whose defaults use RemoteConfig, Preferences and Analytics.
 */
using System.Text;
using Duskroll.Engine.Storage;
using Duskroll.Services.Modules.AnalyticsModule;

namespace Duskroll.Services.Modules;

/// <summary>Assigns the player to groups of A/B tests and keeps these assignments.</summary>
public sealed class ABTest
{
    private const string AttributionEvent = "ABTestAttribution";

    private readonly IConfig _config;
    private readonly ITestSerializer _testSerializer;
    private readonly IAnalyticsLogger _logger;

    public ABTest() : this(null, null, null)
    {
    }

    public ABTest(IConfig? config, ITestSerializer? testSerializer, IAnalyticsLogger? logger)
    {
        _config = config ?? new DefaultConfig();
        _testSerializer = testSerializer ?? new DefaultSerializer();
        _logger = logger ?? new DefaultLogger();
        // The handler uses the serializer and the logger, so both are set before subscribing.
        _config.Update += OnConfigUpdated;
        TellVersions(_testSerializer.Load(), update: false);
    }

    /// <summary>Source of the tests' configuration.</summary>
    public interface IConfig
    {
        event Action Update;

        Config Get();

        void AddCustomParameters(IReadOnlyDictionary<string, string> parameters, bool update);
    }

    public interface ITestSerializer
    {
        void Save(IReadOnlyList<Test> tests);

        Test[] Load();

        void Clear();
    }

    public interface IAnalyticsLogger
    {
        void LogEvent(string eventId, IReadOnlyDictionary<string, object?> parameters);
    }

    /// <summary>
    /// Kept in memory only, so it is true again in the next run. OnConfigUpdated reads it when it
    /// meets an unknown test; tests added by an earlier update are not affected.
    /// </summary>
    private bool UpdateAllowed { get; set; } = true;

    /// <summary>Loads the stored tests and reports the player's groups.</summary>
    public static void Initialize() => Host.Current.Get<ABTest>();

    /// <summary>Excludes this run from tests that start from now on.</summary>
    public static void DisableNewTests() => Host.Current.Get<ABTest>().UpdateAllowed = false;

    private void OnConfigUpdated()
    {
        // Without a list of tests, the stored ones stay as they are and nothing is logged.
        if (_config.Get().tests is not { } configured)
            return;
        var known = _testSerializer.Load().ToList();
        var burned = false;
        foreach (var test in configured)
        {
            // A known test takes over the configured values even when new tests are disabled.
            // Tests missing from the configuration stay in the list unchanged. A name that is
            // configured twice also ends up here the second time, which keeps names unique for
            // TellVersions.
            if (known.Find(t => t.name == test.name) is { } old)
            {
                (old.version, old.group, old.state) = (test.version, test.group, test.state);
                continue;
            }
            known.Add(test);
            if (UpdateAllowed)
                continue;
            // Burned before the logging and saving below, so both see the negative version: 3
            // becomes -3, while 0 stays 0.
            test.Burn();
            burned = true;
        }
        // Covers the whole merged list at each update, and relies on the logger to drop
        // repetitions.
        foreach (var test in known.Where(t => t.IsTrackable))
            _logger.LogEvent(
                AttributionEvent,
                new Dictionary<string, object?> { ["name"] = test.name, ["version"] = test.version, ["group"] = test.FormatedGroup });
        TellVersions(known, burned);
        _testSerializer.Save(known);
    }

    /// <summary>
    /// Version 3 of a test named "speed" becomes the parameter "abt[speed]" with the value "3", or
    /// "-3" when burned. The invariant culture keeps the minus sign the same in all languages. Two
    /// unfinished tests of the same name would make ToDictionary throw.
    /// </summary>
    private void TellVersions(IEnumerable<Test> known, bool update) =>
        _config.AddCustomParameters(
            known.Where(t => !t.IsFinished).ToDictionary(t => $"abt[{t.name}]", t => Invariant($"{t.version}")), update);

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);

    public sealed class Config
    {
        public Test[]? tests;
    }

    public sealed class Test
    {
        public string name = "";
        public string group = "";
        public int version;
        public string state = "";

        public bool IsFinished => state == "finished";

        /// <summary>
        /// A test in the state "noanalytics" isn't logged, but its version is still passed on as a
        /// parameter, because only finished tests are left out there.
        /// </summary>
        public bool IsTrackable => state is not ("noanalytics" or "finished");

        public string FormatedGroup => string.IsNullOrEmpty(group) ? "(undef)" : group;

        /// <summary>Excludes the player from the test by making its version negative.</summary>
        public void Burn() => version = version > 0 ? -version : version;
    }

    public sealed class DefaultConfig : IConfig
    {
        public event Action Update
        {
            add => RemoteConfig.Changed += value;
            remove => RemoteConfig.Changed -= value;
        }

        public Config Get() => RemoteConfig.Get<Config>("KelvoABTests");

        /// <summary>Does nothing, since there is no external configuration.</summary>
        public void AddCustomParameters(IReadOnlyDictionary<string, string> parameters, bool update)
        {
        }
    }

    /// <summary>Stores the tests in the preferences.</summary>
    public sealed class DefaultSerializer : ITestSerializer
    {
        private const string Key = "ABTest.KnowTests";

        private readonly Preferences _preferences = Host.Current.Get<Preferences>();

        public void Save(IReadOnlyList<Test> tests) =>
            _preferences.Set(Key, Convert.ToBase64String(Encoding.UTF8.GetBytes(Json.Text(tests))));

        public Test[] Load()
        {
            if (_preferences.GetText(Key) is not { Length: > 0 } text)
                return [];
            // Damaged text is deleted and counts as no tests, so that it can't stop the
            // constructor or the next update. Other exceptions pass through.
            try
            {
                return Json.Read<Test[]>(Encoding.UTF8.GetString(Convert.FromBase64String(text))) ?? [];
            }
            catch (Exception e) when (e is FormatException or System.Text.Json.JsonException)
            {
                Clear();
                return [];
            }
        }

        public void Clear() => _preferences.Delete(Key);
    }

    /// <summary>Logs each event only once per device for the same values.</summary>
    public sealed class DefaultLogger : IAnalyticsLogger
    {
        public void LogEvent(string eventId, IReadOnlyDictionary<string, object?> parameters)
        {
            var preferences = Host.Current.Get<Preferences>();
            // The key joins the event and its values, so a changed version or group is logged
            // again, while the same ones are skipped in later runs, too.
            var once = $"ABTestLogEvent{eventId}{string.Concat(parameters.Values)}";
            if (preferences.Has(once))
                return;
            preferences.Set(once, 1);
            Analytics.LogEvent(eventId, parameters, oneTime: false);
        }
    }
}
