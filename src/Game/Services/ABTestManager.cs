using Duskroll.Players;
using Duskroll.Services.Modules;

namespace Duskroll.Services;

/// <summary>Configuration of A/B tests. There is no external source, so all tests are off by default.</summary>
public static class ABTestManager
{
    public enum Test
    {
        BotsCountryFlag = 0,
        Offers = 1,
        RemoteOffers = 2,
        OfflineMatch = 3,
    }

    /// <summary>Returns a test's configuration, or a default one when there is none.</summary>
    public static T GetConfig<T>(Test test) where T : Config, new() => GetConfig<T>(test.ToString());

    public static T GetConfig<T>(string testName) where T : Config, new() =>
        RemoteConfig.Get(testName, Host.Current.Get<Configurations>().ByTest.GetValueOrDefault(testName) as T ?? new T());

    [ForTests]
    public static void SetConfig(Test test, Config config) => Host.Current.Get<Configurations>().ByTest[test.ToString()] = config;

    public class Config
    {
        public bool Enabled { get; init; }
    }

    public sealed class OfflineMatchConfig : Config
    {
        public bool ShortMatch { get; init; }
    }

    public sealed class BotFlagConfig : Config
    {
        /// <summary>Bots get a flag that is a rival of the player's.</summary>
        public bool EnemyFlag { get; init; }
    }

    public sealed class OffersConfig : Config
    {
        public int PacksGroup { get; init; }

        public List<string> ExcludedRemoteOfferIds { get; init; } = [];

        public bool CanShowRemoteOffer(UniqueId id) => !ExcludedRemoteOfferIds.Contains(id.ToString());
    }

    public sealed class RemoteOffersConfig : Config
    {
        public bool AutoOpen { get; init; }

        public int MinBattlesToAutoOpen { get; init; } = 10;

        public bool CanAutoOpen(Profile.BattleStats stats) => AutoOpen && stats.Battles > MinBattlesToAutoOpen;
    }

    private sealed class Configurations
    {
        public Dictionary<string, Config> ByTest { get; } = [];
    }
}
