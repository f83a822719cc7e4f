using System.Security.Cryptography;
using System.Text;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

public sealed partial class TankNetworkManager
{
    // The player's connection, which may be lost and replaced while the seat is kept.
    public sealed partial class Client
    {
        private const int TokenBytes = 16;

        private readonly List<NetworkObject> _ownedObjects = [];
        private NetworkConnection? _connection;
        private DateTime? _disconnectionTimestamp;

        /// <summary>The reserved seat; null for bots and in offline matches.</summary>
        public MatchSeat? Seat { get; init; }

        /// <summary>Proves a game's right to rejoin the match after a lost connection.</summary>
        public string ReconnectionToken { get; private set; } = "";

        /// <summary>True when the current connection replaced a lost one: the player's game shows the battle already.</summary>
        internal bool IsBack { get; set; }

        public bool Connected => _connection != null;

        [Unused]
        public bool Disconnected => _connection == null;

        /// <summary>Time since the connection was lost; zero while connected.</summary>
        public TimeSpan DisconnectedTime => _disconnectionTimestamp is { } since ? Host.Current.Clock.UtcNow - since : TimeSpan.Zero;

        /// <summary>Setting null keeps the lost connection's objects: they are removed with the player.</summary>
        public NetworkConnection? Connection
        {
            get => _connection;
            set
            {
                if (value != null)
                {
                    ServerLogger.Log($"Registered connection {value.Id} for player {PlayerId}");
                    _disconnectionTimestamp = null;
                    _ownedObjects.Clear();
                    HasLeft = false;
                }
                else
                {
                    ServerLogger.Log($"Registered disconnection for player {PlayerId}");
                    if (_connection is { } lost)
                    {
                        _ownedObjects.Clear();
                        if (lost.Player.Exists())
                            _ownedObjects.Add(lost.Player);
                    }
                    _disconnectionTimestamp = Host.Current.Clock.UtcNow;
                }
                _connection = value;
            }
        }

        /// <summary>Marks the player as gone, without waiting for a reconnection.</summary>
        internal void Leave()
        {
            if (Connected)
                Connection = null;
            HasLeft = true;
        }

        /// <summary>Creates a random token for each join.</summary>
        public string IssueReconnectionToken() => ReconnectionToken = Convert.ToHexString(RandomNumberGenerator.GetBytes(TokenBytes));

        public bool ValidateReconnectionToken(string? token) => token is { Length: > 0 } && ReconnectionToken.Length > 0
            && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(token), Encoding.UTF8.GetBytes(ReconnectionToken));

        public void Cleanup()
        {
            foreach (var owned in _ownedObjects)
            {
                if (!owned.Exists())
                    continue;
                ServerLogger.Log($"Destroying object for client: {owned.Object.Name}");
                owned.Object.Destroy();
            }
            _ownedObjects.Clear();
        }
    }
}
