namespace Duskroll.Services;

/// What is being tried out on some of the players. Without a word from outside every test is off.
public static class ABTestManager
{
    public enum Test
    {
        BotsCountryFlag = 0,
        Offers = 1,
        RemoteOffers = 2,
        OfflineMatch = 3,
    }

    /// This run's configuration of a test, or one in which nothing is set.
    public static T GetConfig<T>(Test test) where T : Config, new() =>
        Host.Current.Get<Configurations>().ByTest.GetValueOrDefault(test) as T ?? new T();

    public static void SetConfig(Test test, Config config) => Host.Current.Get<Configurations>().ByTest[test] = config;

    public class Config
    {
        public bool Enabled { get; init; }
    }

    public sealed class BotFlagConfig : Config
    {
        /// Bots carry a flag that the player's has a rivalry with.
        public bool EnemyFlag { get; init; }
    }

    private sealed class Configurations
    {
        public Dictionary<Test, Config> ByTest { get; } = [];
    }
}
