using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Server;

namespace Duskroll.Battle.Net;

// Joining, rejoining and leaving a match on its authority. Only players with a reserved seat can join, each with one connection at a time.
// A disconnected player's tank stays until the reconnection timeout.
public sealed partial class TankNetworkManager
{
    /// <summary>Seconds until a connection that hasn't joined is closed.</summary>
    private const float SecondsToJoin = 10;

    /// <summary>Seconds before a refused connection is closed, so that the answer still arrives.</summary>
    private const float DisconnectDelay = 1.5f;

    /// <summary>Seconds for which the wreck of a player who left stays visible.</summary>
    private const float SecondsOfWreck = 2;

    /// <summary>Players without a tank who may rejoin; their statistics continue.</summary>
    private readonly Dictionary<UniqueId, Client> _departed = [];

    internal MatchSeats Seats { get; } = new();

    /// <summary>The servers around a match on a room server; null elsewhere.</summary>
    public IMatchHost? MatchHost { get; private set; }

    /// <summary>All players who take part or have left, without bots.</summary>
    public IEnumerable<Client> Participants => SpawnedOnServer.Values.Where(client => client.IsPlayer).Concat(_departed.Values);

    public Client? GetClient(NetworkConnection connection)
    {
        foreach (var client in SpawnedOnServer.Values)
        {
            if (client.Connection?.Id == connection.Id)
                return client;
        }
        return null;
    }

    /// <summary>Keeps a disconnected player's tank for reconnection, after the match's end for its result. Returns false when the match
    /// allows none. The stock used so far is reported, since the player may be in the menus already.</summary>
    public bool RegisterDisconnection(NetworkConnection connection)
    {
        if (MatchInfo?.Config is not { ReconnectionEnabled: true })
            return false;
        if (GetClient(connection) is not { } client)
            return true;
        client.Connection = null;
        SendUsedStock(client, mayComeBack: true);
        return true;
    }

    public void RemoveConnection(NetworkConnection connection)
    {
        RemovePlayer(GetClient(connection));
        connection.Disconnect();
    }

    /// <summary>Removes a player from the match. Leaving counts as a death where the tank was hit before or there is no respawn.</summary>
    public void RemovePlayer(Client? client)
    {
        if (client == null)
            return;
        ServerLogger.Log($"Removing player {client.PlayerId}");
        if (ClanWarSyncBattle && client is { IsValid: true, IsPlayer: true, Participation.IsLeavingScored: false })
            ScoreLeaving(client);
        client.Leave();
        SendUsedStock(client);
        if (!client.IsValid || _isMatchOver || !LeaveWreck(client))
            RemoveTank(client);
    }

    private void SendUsedStock(Client client, bool mayComeBack = false)
    {
        if (client is { Participation.HasBegun: true, Seat: { } seat } && !_isMatchOver)
            MatchHost!.ReportLeft(seat, UsedStock.Of(client.UserProfile.Stats) with { MayComeBack = mayComeBack });
    }

    /// <summary>Closes a seat for good and removes its player, who has joined another match.</summary>
    public void GiveUp(MatchSeat seat)
    {
        seat.IsGivenUp = true;
        if (FindClient(seat) is not { HasLeft: false } client)
            return;
        var connection = client.Connection;
        RemovePlayer(client);
        connection?.Disconnect();
    }

    /// <summary>Counts leaving as a death when the tank was damaged before, or when there is no respawn; the kill goes to the tank that did
    /// the most damage. Returns true when the wreck stays for a moment.</summary>
    private bool LeaveWreck(Client client)
    {
        var (tank, isLastLife) = (client.TankController!, StatsController != null);
        // A player who has lost the only life may leave; the result follows in the menus.
        if (tank.IsAlive || !isLastLife)
            client.Participation.End(Clock.Time, tank.SecondsDead);
        if (tank.IsDead || !(tank.WasHurt || isLastLife))
            return isLastLife;
        if (tank.FindTopAttacker() is { } killer)
            ScoreKill(killer, tank, new Hit(0, killer, null));
        else
            RecordDeathWithoutKiller(tank);
        return true;
    }

    /// <summary>Removes the tank. A player who rejoins waits for a new one as after any death; the statistics continue.</summary>
    private void RemoveTank(Client client)
    {
        client.Cleanup();
        if (client.TankController.Exists())
            client.TankController.Object.Destroy();
        SpawnedOnServer.Remove(client.PlayerId);
        if (client.IsPlayer && !_isMatchOver)
        {
            client.TankController = null;
            _departed[client.UserPublicId] = client;
        }
    }

    /// <summary>In battles between legions, leaving gives the other team the score of two kills, once per player.</summary>
    private void ScoreLeaving(Client client)
    {
        client.Participation.IsLeavingScored = true;
        var others = client.UserProfile.Team == GameTeam.A ? GameTeam.B : GameTeam.A;
        UpdateServerTeamScore(GameMode.DeathMatch, others, 2 * ScoresMath.KillScore(false, client.TankController!.Tank!.Tier));
    }

    protected override bool OnServerRequested(ReadOnlySpan<byte> request) => Seats.Admits(request, Port);

    protected override void OnServerConnected(NetworkConnection connection) => After(SecondsToJoin, () =>
    {
        if (connection.IsConnected && GetClient(connection) == null)
            connection.Disconnect();
    });

    /// <summary>Delays the match's state for players without a tank, so that nobody can check the score before joining. After
    /// <see cref="SecondsToJoin"/> the client becomes a spectator for good.</summary>
    protected override bool OnServerReady(NetworkConnection connection)
    {
        if (GetClient(connection) is not { } client)
            return false;
        if (client.IsValid || client.Participation.HasWatched)
            return true;
        After(SecondsToJoin, () =>
        {
            if (client.Connection != connection || client.IsValid)
                return;
            client.Participation.HasWatched = true;
            Server?.MakeReady(connection);
        });
        return false;
    }

    protected override void OnServerAddPlayer(NetworkConnection connection, short player)
    {
        if (GetClient(connection) is not { } client)
        {
            Refuse(connection, $"Unable to add player for client ({connection.Id}); not mapped ({connection.Id})");
            return;
        }
        if (client.IsValid)
        {
            // The game was restarted while its tank was still in the battle.
            ServerLogger.LogWarning($"Adding player an already valid client ({connection.Id}): {client.UserPublicId}");
            AssignTank(connection, client);
            return;
        }
        // The join request may have been accepted long ago.
        if (client.Seat is { } kept && IsTooLate(kept))
        {
            SendMatchOver(connection);
            RemovePlayer(client);
            After(DisconnectDelay, connection.Disconnect);
            return;
        }
        if (ServerFull)
        {
            Refuse(connection, $"Unable to add player for client, server is full ({connection.Id}): {client.UserPublicId}");
            return;
        }
        ServerLogger.Log($"Adding player for new client ({connection.Id})");
        if (InstantiateTank(client.UserProfile, false) is not { } tank)
        {
            Refuse(connection, $"Unable to instantiate tank controller for client ({connection.Id}): {client.UserPublicId}");
            return;
        }
        tank.WaitForRespawn(client.Participation.GetWait(Clock.Time));
        client.TankController = tank;
        CheckNeedRemoveBot(client.Participation.HasBegun);
        if (client is { Participation.HasBegun: false, Seat: { } seat })
            MatchHost!.ReportJoined(seat);
        AssignTank(connection, client);
        ServerLogger.Log($"Added player for new client ({connection.Id})");
        BeginSession(client);
        tank.Ready();
    }

    protected override void OnServerAddPlayer(NetworkConnection connection, short player, NetworkReader extra)
    {
        if (GetClient(connection) is not { } client)
        {
            Refuse(connection, $"Unable to add player for client (reconnection); not mapped ({connection.Id})");
            return;
        }
        if (!client.IsValid || !client.ValidateReconnectionToken(extra.Read<RejoinMessage>().Token))
        {
            Refuse(connection, $"Unable to add player for invalid reconnected client ({connection.Id}): {client.UserPublicId}");
            return;
        }
        ServerLogger.Log($"Adding player for reconnected client ({connection.Id})");
        AssignTank(connection, client);
        SendResult(connection);
        ServerLogger.Log($"Added player for reconnected client ({connection.Id})");
    }

    protected override void OnServerDisconnected(NetworkConnection connection)
    {
        if (RegisterDisconnection(connection))
        {
            ServerLogger.Log($"Registered player disconnection on server disconnection: {connection.Id}");
            return;
        }
        ServerLogger.Log($"Unable to register player disconnection, removing on server disconnection: {connection.Id}");
        RemoveConnection(connection);
    }

    protected override void OnServerError(NetworkConnection connection, int errorCode)
    {
        if (RegisterDisconnection(connection))
        {
            ServerLogger.Log($"Registered player disconnection on server error: {connection.Id} ({errorCode})");
            return;
        }
        ServerLogger.LogWarning($"Unable to register player disconnection, removing on server error: {connection.Id} ({errorCode})");
        RemoveConnection(connection);
    }

    protected override void OnServerRemovePlayer(NetworkConnection connection, NetworkObject player)
    {
        ServerLogger.Log($"Server remove player: {connection.Id}");
        RemoveConnection(connection);
    }

    private void AssignTank(NetworkConnection connection, Client client)
    {
        Server!.AddPlayer(connection, client.TankController!.Network);
        // The player had left and has rejoined.
        if (client.Participation is { HasBegun: true, IsActive: false })
            SendUsedStock(client, mayComeBack: true);
        client.Participation.Begin(Clock.Time);
    }

    private void Refuse(NetworkConnection connection, string reason)
    {
        ServerLogger.LogError(reason);
        RemoveConnection(connection);
    }

    private void OnServerJoin(NetworkConnection connection, JoinMessage message)
    {
        if (FindSeat(connection, message) is not { } seat)
            AnswerError(connection, BattleMessages.Join, ErrorInvalidToken);
        else if (_isMatchOver || IsTooLate(seat))
            AnswerError(connection, BattleMessages.Join, ErrorMatchNotReady);
        else
            Admit(
                connection, BattleMessages.Join, FindClient(seat) ?? CreateClient(seat), static client => client.IssueReconnectionToken());
    }

    private void OnServerRejoin(NetworkConnection connection, RejoinMessage message)
    {
        if (FindSeat(connection, message) is not { } seat)
            AnswerError(connection, BattleMessages.Rejoin, ErrorInvalidToken);
        else if (message.BattleId != MatchInfo!.BattleId || (_isMatchOver && FindClient(seat) is not { HasLeft: false }))
            AnswerError(connection, BattleMessages.Rejoin, ErrorMatchNotReady);
        else if (FindClient(seat) is not { } client)
            AnswerError(connection, BattleMessages.Rejoin, ErrorReconnectionTimeout);
        else if (!client.ValidateReconnectionToken(message.Token))
            AnswerError(connection, BattleMessages.Rejoin, ErrorInvalidToken);
        else
            Admit(connection, BattleMessages.Rejoin, client, static client => client.ReconnectionToken);
    }

    /// <summary>Finds the seat that the connection's ticket authenticates; the message must name the same player.</summary>
    private MatchSeat? FindSeat(NetworkConnection connection, JoinMessage message) =>
        RoomTicket.TryRead(connection.Request.Span, out var ticket) && ticket.PublicId == message.UserPublicId
            ? Seats.Find(ticket.PublicId)
            : null;

    private Client? FindClient(MatchSeat seat) => SpawnedOnServer.Values.FirstOrDefault(client => client.Seat == seat);

    /// <summary>Assigns a connection to a player and closes his former one.</summary>
    private void Admit(NetworkConnection connection, ushort answer, Client client, Func<Client, string> token)
    {
        var former = client.Connection;
        (client.Connection, client.IsBack) = (connection, answer == BattleMessages.Rejoin);
        if (former != null && former != connection)
            former.Disconnect();
        var response = new ConnectionResponse { MatchInfo = MatchInfo, ReconnectionToken = token(client) };
        connection.Send(answer, new NetworkResponseMessage<ConnectionResponse>(response, ErrorNone));
    }

    private static void AnswerError(NetworkConnection connection, ushort answer, short error) =>
        connection.Send(answer, new NetworkResponseMessage<ConnectionResponse>(null, error));

    /// <summary>Tells a client that the match is over, without a result.</summary>
    private static void SendMatchOver(NetworkConnection connection) => AnswerError(connection, BattleMessages.Rejoin, ErrorMatchNotReady);

    private Client CreateClient(MatchSeat seat)
    {
        if (!_departed.Remove(seat.PublicId, out var client))
        {
            var profile = GeneratePlayerUserProfile(seat.Account, Seats.TeamOf(seat));
            client = new Client(profile, seat.UserId, seat.PublicId, null, false) { Seat = seat };
        }
        return SpawnedOnServer[client.PlayerId] = client;
    }

    private void RemoveDisconnectedPlayers()
    {
        var longest = MatchInfo?.Config?.ReconnectionTimeout ?? 0;
        foreach (var client in SpawnedOnServer.Values.Where(static client => client.IsPlayer).ToList())
        {
            var seconds = client.DisconnectedTime.TotalSeconds;
            if (!client.HasLeft && seconds > longest)
                RemovePlayer(client);
            else if (client.HasLeft && StatsController == null && seconds > SecondsOfWreck)
                RemoveTank(client);
        }
    }
}
