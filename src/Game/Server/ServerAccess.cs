namespace Duskroll.Server;

public static class ServerAccess
{
    extension(App)
    {
        /// <summary>The servers that this run talks to.</summary>
        public static AppEnvironment Env => Host.Current.Get<Environments>().Find(AppEnvironment.GetEnvironment());

        /// <summary>The hash of the configuration that the game's data are like; null when there is none.</summary>
        [Unused]
        public static string? MetagameHash => App.GetMetagameHandlerClient().BuiltInHash;

        /// <summary>Whether this run was told of any.</summary>
        public static bool KnowsServers => Host.Current.Get<Environments>().AreKnown;

        /// <summary>The one connection to the account server.</summary>
        public static MetagameHandlerClient GetMetagameHandlerClient() =>
            MetagameHandlerClient.Instance ?? throw new InvalidOperationException("This run is over");

        /// <summary>How far the device's clock is ahead of UTC, in whole hours: that is how the server counts a player's days.</summary>
        public static int GetMinutesTimeZone()
        {
            var time = Host.Current.Clock.Source;
            return time.LocalTimeZone.GetUtcOffset(time.GetUtcNow()).Hours * 60;
        }

        /// <summary>The hosts of each region's rooms.</summary>
        public static Task<Dictionary<string, List<string>>?> GetRoomServerIps() => App.GetMetagameHandlerClient().GetRoomServerIps();

        /// <summary>Whether the run was told of servers yet.</summary>
        public static bool HasEnv => Host.Current.Get<Environments>().Knows(AppEnvironment.GetEnvironment());

        /// <summary>The private id of this device's player; empty before there is an account.</summary>
        public static UniqueId UserGUID => UniqueId.TryParse(App.Env.GUID, out var id) ? id : UniqueId.Empty;

        /// <summary>Has this device belong to another player from the next connection on.</summary>
        public static void SetCurrentPlayer(UniqueId id) => App.Env.GUID = id.ToString();

        /// <summary>The same at once.</summary>
        public static void ChangeCurrentPlayer(UniqueId id)
        {
            App.SetCurrentPlayer(id);
            App.ResyncServer();
        }

        /// <summary>Tells the run of servers; of two with the same name the later one counts.</summary>
        public static void UseEnvironment(AppEnvironment environment) => Host.Current.Get<Environments>().Add(environment);

        /// <summary>What keeps the run from being told of any; nothing as long as all is well.</summary>
        public static ServerFault? ServerFault
        {
            get => Host.Current.Get<Environments>().Fault;
            set => Host.Current.Get<Environments>().Fault = value;
        }
    }

    private sealed class Environments
    {
        private readonly Dictionary<string, AppEnvironment> _byName = [];

        public ServerFault? Fault { get; set; }

        public bool AreKnown => _byName.Count > 0;

        public void Add(AppEnvironment environment) => (_byName[environment.Name], Fault) = (environment, null);

        public bool Knows(string name) => _byName.ContainsKey(name);

        public AppEnvironment Find(string name) =>
            _byName.GetValueOrDefault(name) ?? throw new InvalidOperationException("This run knows no servers");
    }
}
