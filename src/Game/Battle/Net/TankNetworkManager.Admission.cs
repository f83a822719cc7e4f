using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Server;

namespace Duskroll.Battle.Net;

// Who gets into a match that this run decides for others, and what becomes of those who vanish. Only players for whom a seat
// is kept come in, each over one connection. A tank waits for its player as long as the match's configuration says.
public sealed partial class TankNetworkManager
{
    /// <summary>Whoever connects and then says nothing is sent away.</summary>
    private const float SecondsToJoin = 10;

    /// <summary>What was said last still arrives before the line is closed.</summary>
    private const float SecondsToHear = 1.5f;

    /// <summary>The wreck of who has left is seen to burn for so long.</summary>
    private const float SecondsOfWreck = 2;

    /// <summary>Players whose tank was removed. Who comes back goes on with what they did so far.</summary>
    private readonly Dictionary<UniqueId, Client> _departed = [];

    internal MatchSeats Seats { get; } = new();

    /// <summary>The servers around a match on a room server; none elsewhere.</summary>
    public IMatchHost? MatchHost { get; private set; }

    /// <summary>Players who are in the match or have left it, not bots.</summary>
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

    /// <summary>Keeps the tank of a player who vanished. Answers false when nobody may come back any more. He may be home already, and
    /// see what he has left.</summary>
    public bool RegisterDisconnection(NetworkConnection connection)
    {
        if (_isMatchOver || MatchInfo?.Config is not { ReconnectionEnabled: true })
            return false;
        if (GetClient(connection) is not { } client)
            return true;
        client.Connection = null;
        TellUsed(client, mayComeBack: true);
        return true;
    }

    public void RemoveConnection(NetworkConnection connection)
    {
        RemovePlayer(GetClient(connection));
        connection.Disconnect();
    }

    /// <summary>Takes a player out of the match, with all that was theirs. It saves him neither his tank nor his life.</summary>
    public void RemovePlayer(Client? client)
    {
        if (client == null)
            return;
        ServerLogger.Log($"Removing player {client.PlayerId}");
        if (ClanWarSyncBattle && client is { IsValid: true, IsPlayer: true, Stay.IsPaidFor: false })
            PayForLeaver(client);
        client.Leave();
        TellUsed(client);
        if (!client.IsValid || _isMatchOver || !LeaveWreck(client))
            TakeTank(client);
    }

    private void TellUsed(Client client, bool mayComeBack = false)
    {
        if (client is { Stay.HasBegun: true, Seat: { } seat } && !_isMatchOver)
            MatchHost!.Leave(seat, UsedStock.Of(client.UserProfile.Stats) with { MayComeBack = mayComeBack });
    }

    /// <summary>A player fights elsewhere from now on: here he is out, and nobody gets in for him.</summary>
    public void GiveUp(MatchSeat seat)
    {
        seat.IsGivenUp = true;
        if (FindClient(seat) is not { HasLeft: false } client)
            return;
        var connection = client.Connection;
        RemovePlayer(client);
        connection?.Disconnect();
    }

    /// <summary>Who leaves after he was hit has been destroyed by who took most from him. Where a life is all one has, who leaves alive
    /// falls in any case, and nobody gets his place: when he comes back he watches. Answers whether his wreck stays for now.</summary>
    private bool LeaveWreck(Client client)
    {
        var (tank, isLastLife) = (client.TankController!, StatsController != null);
        // Who has lost his only life may go, and waits for his result elsewhere.
        if (tank.IsAlive || !isLastLife)
            client.Stay.End(Clock.Time, tank.SecondsDead);
        if (tank.IsDead || !(tank.WasHurt || isLastLife))
            return isLastLife;
        if (tank.FindWorstEnemy() is { } killer)
            ScoreKill(killer, tank, new Hit(0, killer, null));
        else
            BuryWithoutKiller(tank);
        return true;
    }

    /// <summary>When he comes back he waits for another one as after any death, and goes on with what he did so far.</summary>
    private void TakeTank(Client client)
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

    /// <summary>In a clan war a player who leaves is worth two kills to the others, however often he does.</summary>
    private void PayForLeaver(Client client)
    {
        client.Stay.IsPaidFor = true;
        var others = client.UserProfile.Team == GameTeam.A ? GameTeam.B : GameTeam.A;
        UpdateServerTeamScore(GameMode.DeathMatch, others, 2 * ScoresMath.KillScore(false, client.TankController!.Tank!.Tier));
    }

    protected override bool OnServerRequested(ReadOnlySpan<byte> request) => Seats.Admits(request);

    protected override void OnServerConnected(NetworkConnection connection) => After(SecondsToJoin, () =>
    {
        if (connection.IsConnected && GetClient(connection) == null)
            connection.Disconnect();
    });

    /// <summary>Nobody looks first how the battle stands, and then takes a tank or goes home. Who asks for none wants to watch, and gets
    /// none any more.</summary>
    protected override bool OnServerReady(NetworkConnection connection)
    {
        if (GetClient(connection) is not { } client)
            return false;
        if (client.IsValid || client.Stay.HasWatched)
            return true;
        After(SecondsToJoin, () =>
        {
            if (client.Connection != connection || client.IsValid)
                return;
            client.Stay.HasWatched = true;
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
            // The game was started again while its tank still stood in the battle.
            ServerLogger.LogWarning($"Adding player an already valid client ({connection.Id}): {client.UserPublicId}");
            Give(connection, client);
            return;
        }
        // He may have sat down long ago.
        if (client.Seat is { } kept && IsTooLate(kept))
        {
            TellOver(connection);
            RemovePlayer(client);
            After(SecondsToHear, connection.Disconnect);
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
        tank.AwaitLife(client.Stay.GetWait(Clock.Time));
        client.TankController = tank;
        CheckNeedRemoveBot(client.Stay.HasBegun);
        if (client is { Stay.HasBegun: false, Seat: { } seat })
            MatchHost!.Begin(seat);
        Give(connection, client);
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
        Give(connection, client);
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

    private void Give(NetworkConnection connection, Client client)
    {
        Server!.AddPlayer(connection, client.TankController!.Network);
        // He had left, and fights on after all.
        if (client.Stay is { HasBegun: true, GoesOn: false })
            TellUsed(client, mayComeBack: true);
        client.Stay.Begin(Clock.Time);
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
        else if (_isMatchOver || message.BattleId != MatchInfo!.BattleId)
            AnswerError(connection, BattleMessages.Rejoin, ErrorMatchNotReady);
        else if (FindClient(seat) is not { } client)
            AnswerError(connection, BattleMessages.Rejoin, ErrorReconnectionTimeout);
        else if (!client.ValidateReconnectionToken(message.Token))
            AnswerError(connection, BattleMessages.Rejoin, ErrorInvalidToken);
        else
            Admit(connection, BattleMessages.Rejoin, client, static client => client.ReconnectionToken);
    }

    /// <summary>The seat that the connection itself proved to be theirs; what the message names must be the same.</summary>
    private MatchSeat? FindSeat(NetworkConnection connection, JoinMessage message) =>
        RoomTicket.TryRead(connection.Request.Span, out var ticket) && ticket.PublicId == message.UserPublicId
            ? Seats.Find(ticket.PublicId)
            : null;

    private Client? FindClient(MatchSeat seat) => SpawnedOnServer.Values.FirstOrDefault(client => client.Seat == seat);

    /// <summary>Gives a player's place to a connection. An older one of the same player ends.</summary>
    private void Admit(NetworkConnection connection, ushort answer, Client client, Func<Client, string> token)
    {
        var former = client.Connection;
        client.Connection = connection;
        if (former != null && former != connection)
            former.Disconnect();
        var response = new ConnectionResponse { MatchInfo = MatchInfo, ReconnectionToken = token(client) };
        connection.Send(answer, new NetworkResponseMessage<ConnectionResponse>(response, ErrorNone));
    }

    private static void AnswerError(NetworkConnection connection, ushort answer, short error) =>
        connection.Send(answer, new NetworkResponseMessage<ConnectionResponse>(null, error));

    /// <summary>For this player the battle is over, and his game shows no result.</summary>
    private static void TellOver(NetworkConnection connection) => AnswerError(connection, BattleMessages.Rejoin, ErrorMatchNotReady);

    private Client CreateClient(MatchSeat seat)
    {
        if (!_departed.Remove(seat.PublicId, out var client))
        {
            client = new Client(
                GeneratePlayerUserProfile(seat.Account, Seats.TeamOf(seat)), seat.UserId, seat.PublicId, null, false) { Seat = seat };
        }
        return SpawnedOnServer[client.PlayerId] = client;
    }

    private void RemoveWhoStaysAway()
    {
        var longest = MatchInfo?.Config?.ReconnectionTimeout ?? 0;
        foreach (var client in SpawnedOnServer.Values.Where(static client => client.IsPlayer).ToList())
        {
            var seconds = client.DisconnectedTime.TotalSeconds;
            if (!client.HasLeft && seconds > longest)
                RemovePlayer(client);
            else if (client.HasLeft && StatsController == null && seconds > SecondsOfWreck)
                TakeTank(client);
        }
    }
}
