using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

// The life cycle of a match on a room server: opened, started by its first player, finished and reset.
public sealed partial class TankNetworkManager
{
    /// <summary>Seconds for which the room stays open after the result was sent.</summary>
    internal const float SecondsForResult = 8;

    /// <summary>Seconds until a match without players is cancelled.</summary>
    private const float SecondsToBegin = 60;

    /// <summary>Seconds for which the seats of expected players are kept free of bots.</summary>
    private const float SecondsToArrive = 20;

    private bool _isMatchOver;
    private bool _matchStarted;
    private double _sessionBegin;
    private float _nextCheck;

    /// <summary>Raised when the match is over and all players are disconnected.</summary>
    public event Action? SessionEnded;

    /// <summary>Loads a match with this process as its authority; bots impersonate <paramref name="people"/>. Ends when players can join at
    /// <see cref="NetworkManager.Port"/>.</summary>
    public IEnumerator HostMatch(MatchInfo matchInfo, IReadOnlyList<MatchSeat> seats, IMatchHost host, IReadOnlyList<UserProfile> people)
    {
        ResetMatch();
        (OfflineMode, MatchHost, _bots) = (false, host, new BotMaker(this, people));
        var play = SetupMatch(matchInfo);
        (Tournament, ClanWarSyncBattle) = (play.Mode.Tournament, play.Mode.ClanWarSyncBattle);
        Seats.Reserve(seats, GameRules!.IsTeams);
        Host.Scenes.Load(play.PlayScene!.Guid!);
        yield return Wait.Until(() => Host.Scenes.Find<MapLoader>() is { IsScenesLoaded: true });
        MatchFirstBlood = true;
        SpawnPoints.Find();
        StartServer();
        RegisterJoinHandlers(Server!);
        new MatchRequests(this).RegisterHandlers(Server!);
        _sessionBegin = Clock.Time;
    }

    /// <summary>Resets the state for the next match, including the first blood.</summary>
    public void ResetSession()
    {
        ServerLogger.Log("Started session reset");
        StopRoutines();
        RemoveAllBots();
        ResetTeamScores();
        MatchFirstBlood = true;
        if (GameRules != null)
            Utils.FindTypeTag<GameStatus>()?.ResetStatus(GameRules);
        _worldEvents.Clear();
        _pickups.End();
        SpawnedOnServer.Clear();
        _departed.Clear();
        ServerLogger.Log("Finished session reset");
    }

    public void DisconnectAll()
    {
        if (Server is not { } server)
            return;
        ServerLogger.Log($"Disconnect remaining players ({server.PlayerCount})");
        foreach (var connection in server.Connections)
            connection.Disconnect();
    }

    /// <summary>Disconnects players after they had time to receive the result, also over a new connection, then resets the
    /// session.</summary>
    public IEnumerator EnsureSessionReset()
    {
        ServerLogger.Log($"Ensure session reset, num players: {Server?.PlayerCount ?? 0}");
        var isAwaiting = Participants.Any(static client => client is { Connected: false, HasLeft: false });
        while (isAwaiting || Server is { Connections.Count: > 0 })
        {
            isAwaiting = false;
            yield return Wait.Seconds(SecondsForResult);
            DisconnectAll();
            yield return null;
        }
        ResetSession();
        SessionEnded?.Invoke();
    }

    /// <summary>True from the first player's arrival until the result.</summary>
    internal bool IsRunning => _matchStarted && !_isMatchOver;

    protected override void OnFrame()
    {
        if (LocalClient?.Connection is { } connection)
            GameHud.SetPing(connection.Ping);
        if (Server == null || _isMatchOver)
            return;
        _nextCheck -= Clock.Delta;
        if (_nextCheck > 0)
            return;
        _nextCheck = 1;
        if (!_matchStarted && Clock.Time - _sessionBegin > SecondsToBegin)
        {
            _isMatchOver = true;
            StartRoutine(EnsureSessionReset());
            return;
        }
        RemoveDisconnectedPlayers();
        // Ends a match without players: only bots are left. Battles between legions go on, since the result counts for both.
        if (_matchStarted && !ClanWarSyncBattle && !Participants.Any(client => client.Connected || IsAwaited(client))
            && CountAwaited() == 0)
            Utils.FindTypeTag<GameStatus>()?.EndGame(0);
    }

    private void RegisterJoinHandlers(NetworkServer server)
    {
        server.Handle(BattleMessages.Join, message => OnServerJoin(message.Connection, message.Read<JoinMessage>()));
        server.Handle(BattleMessages.Rejoin, message => OnServerRejoin(message.Connection, message.Read<RejoinMessage>()));
    }

    /// <summary>Resets everything that a former match, online or offline, has left.</summary>
    private void ResetMatch()
    {
        _offlineMatch?.Stop();
        _onlineMatch?.Stop();
        Map = null;
        MatchHost = null;
        (Tournament, ClanWarSyncBattle) = (null, false);
        (Result, _finalResult) = (null, null);
        _bots = new BotMaker(this, []);
        (_isMatchOver, _matchStarted, StopRegisteringInputs) = (false, false, false);
        _localPlayerTeam = GameTeam.None;
        ForgetScene();
        Seats.Clear();
        _departed.Clear();
        _worldEvents.Clear();
        ResetTeamScores();
    }

    /// <summary>Clears all references to objects of the match's scene.</summary>
    internal void ForgetScene()
    {
        (FirstClient, StatsController) = (null, null);
        GameHud = NullGameHud.Instance;
        SpawnedOnClient.Clear();
        SpawnedOnServer.Clear();
        SpawnPoints.Clear();
        _pickups = new MatchPickups();
    }

    /// <summary>The first player to join starts the match.</summary>
    private void BeginSession(Client client)
    {
        if (_matchStarted)
            return;
        FirstClient = client;
        _sessionBegin = Clock.Time;
        InitMatch();
        StartRoutine(SpawnBots());
    }

    private void InitMatch()
    {
        var status = Utils.FindTypeTag<GameStatus>() ?? throw new InvalidOperationException("The battle's scene has no game status");
        status.SetupGame(GameRules!);
        Server?.SpawnSceneObjects();
        if (OfflineMode)
            status.SimulateNetwork();
        InitMode();
        _pickups.Begin();
        (_isMatchOver, _matchStarted) = (false, true);
        if (GameRules!.CanRespawn || Utils.FindTypeTag<PlayerStatsController>() is not { } controller)
            return;
        StatsController = controller;
        controller.Decided += () => status.GameTime = SecondsAfterDecision;
        controller.Init();
    }

    private void InitMode()
    {
        if (ConquestController is { } conquest)
            conquest.InitServer(this);
        Utils.FindTypeTag<CaptureTheFlagController>()?.Activate();
        if (OfflineMode)
            ShowMode();
    }

    /// <summary>Number of expected players who may still join.</summary>
    private int CountAwaited() => Clock.Time - _sessionBegin > SecondsToArrive ? 0
        : Seats.Open.Count(seat => !Participants.Any(client => client.Seat == seat && client.IsValid));

    /// <summary>True for a player who may still reconnect, or who lost his only life and waits for the result elsewhere.</summary>
    private bool IsAwaited(Client client) => client.HasLeft
        ? client.Participation.IsActive
        : MatchInfo?.Config is { ReconnectionEnabled: true } config && client.DisconnectedTime.TotalSeconds <= config.ReconnectionTimeout;
}
