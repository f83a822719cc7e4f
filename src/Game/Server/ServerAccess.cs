namespace Duskroll.Server;

public static class ServerAccess
{
    extension(App)
    {
        /// <summary>The server environment of this run.</summary>
        public static AppEnvironment Env => Host.Current.Get<Environments>().Find(AppEnvironment.GetEnvironment());

        /// <summary>Hash of the configuration that the game's data match; null when there is none.</summary>
        [Unused]
        public static string? MetagameHash => App.GetMetagameHandlerClient().BuiltInHash;

        /// <summary>True when this run has any server environment.</summary>
        public static bool KnowsServers => Host.Current.Get<Environments>().AreKnown;

        /// <summary>The client of the account server.</summary>
        public static MetagameHandlerClient GetMetagameHandlerClient() =>
            MetagameHandlerClient.Instance ?? throw new InvalidOperationException("This run is over");

        /// <summary>The device's offset from UTC in minutes, rounded towards zero to whole hours: the server counts the player's days by
        /// it.</summary>
        public static int GetMinutesTimeZone()
        {
            var time = Host.Current.Clock.Source;
            return time.LocalTimeZone.GetUtcOffset(time.GetUtcNow()).Hours * 60;
        }

        /// <summary>Room servers' host names by region.</summary>
        public static Task<Dictionary<string, List<string>>?> GetRoomServerIps() => App.GetMetagameHandlerClient().GetRoomServerIps();

        /// <summary>True when the current environment is known.</summary>
        public static bool HasEnv => Host.Current.Get<Environments>().Knows(AppEnvironment.GetEnvironment());

        /// <summary>Private id of this device's player; empty before there is an account.</summary>
        public static UniqueId UserGUID => UniqueId.TryParse(App.Env.GUID, out var id) ? id : UniqueId.Empty;

        /// <summary>Sets the account that the next connection signs in to.</summary>
        public static void SetCurrentPlayer(UniqueId id) => App.Env.GUID = id.ToString();

        /// <summary>Sets the account and signs in to it at once.</summary>
        public static void ChangeCurrentPlayer(UniqueId id)
        {
            App.SetCurrentPlayer(id);
            App.ResyncServer();
        }

        /// <summary>Adds a server environment, or replaces the one with the same name.</summary>
        public static void UseEnvironment(AppEnvironment environment) => Host.Current.Get<Environments>().Add(environment);

        /// <summary>Why the run has no servers; null without a fault.</summary>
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
