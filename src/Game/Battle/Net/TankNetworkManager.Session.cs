using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

// The course of a match on a room server: it is opened, begins with its first player, ends, and leaves nothing behind.
public sealed partial class TankNetworkManager
{
    private const float SecondsForResult = 8;

    /// <summary>A match that nobody has joined by then is called off.</summary>
    private const float SecondsToBegin = 60;

    /// <summary>Seats of players who are expected stay free for so long.</summary>
    private const float SecondsToArrive = 20;

    private bool _isMatchOver;
    private bool _matchStarted;
    private double _sessionBegin;
    private float _nextRollCall;

    /// <summary>The match is over, and everybody has left.</summary>
    public event Action? SessionEnded;

    /// <summary>Opens a match that this run decides for others; bots play the people. It is over when players can come, at
    /// <see cref="NetworkManager.Port"/>.</summary>
    public IEnumerator HostMatch(MatchInfo matchInfo, IReadOnlyList<MatchSeat> seats, IMatchHost host, IReadOnlyList<UserProfile> people)
    {
        ForgetMatch();
        (OfflineMode, MatchHost, _bots) = (false, host, new BotMaker(this, people));
        var play = SetupMatch(matchInfo);
        (Tournament, ClanWarSyncBattle) = (play.Mode.Tournament, play.Mode.ClanWarSyncBattle);
        Seats.Keep(seats, GameRules!.IsTeams);
        Host.Scenes.Load(play.PlayScene!.Guid!);
        yield return Wait.Until(() => Host.Scenes.Find<MapLoader>() is { IsScenesLoaded: true });
        MatchFirstBlood = true;
        SpawnPoints.Find();
        StartServer();
        HearArrivals(Server!);
        new MatchRequests(this).Hear(Server!);
        _sessionBegin = Clock.Time;
    }

    /// <summary>Makes the run as if no match had been played, and puts the first blood of the next one back.</summary>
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

    /// <summary>Leaves the players time for the result, then resets the session once nobody is left.</summary>
    public IEnumerator EnsureSessionReset()
    {
        ServerLogger.Log($"Ensure session reset, num players: {Server?.PlayerCount ?? 0}");
        while (Server is { Connections.Count: > 0 })
        {
            yield return Wait.Seconds(SecondsForResult);
            DisconnectAll();
            yield return null;
        }
        ResetSession();
        SessionEnded?.Invoke();
    }

    /// <summary>It has begun, and nobody has got its result yet.</summary>
    internal bool GoesOn => _matchStarted && !_isMatchOver;

    protected override void OnFrame()
    {
        if (LocalClient?.Connection is { } connection)
            GameHud.SetPing(connection.Ping);
        if (Server == null || _isMatchOver)
            return;
        _nextRollCall -= Clock.Delta;
        if (_nextRollCall > 0)
            return;
        _nextRollCall = 1;
        if (!_matchStarted && Clock.Time - _sessionBegin > SecondsToBegin)
        {
            _isMatchOver = true;
            StartRoutine(EnsureSessionReset());
            return;
        }
        RemoveWhoStaysAway();
        // Bots don't fight on by themselves for a result that nobody waits for. For that of a clash two legions do.
        if (_matchStarted && !ClanWarSyncBattle && !Participants.Any(client => client.Connected || IsAwaited(client))
            && CountAwaited() == 0)
            Utils.FindTypeTag<GameStatus>()?.EndGame(0);
    }

    private void HearArrivals(NetworkServer server)
    {
        server.Handle(BattleMessages.Join, message => OnServerJoin(message.Connection, message.Read<JoinMessage>()));
        server.Handle(BattleMessages.Rejoin, message => OnServerRejoin(message.Connection, message.Read<RejoinMessage>()));
    }

    /// <summary>What a match of any kind leaves in this run must not reach the next one.</summary>
    private void ForgetMatch()
    {
        _offlineMatch?.Stop();
        _onlineMatch?.Stop();
        Map = null;
        MatchHost = null;
        (Tournament, ClanWarSyncBattle) = (null, false);
        (FirstClient, StatsController, Result) = (null, null, null);
        _bots = new BotMaker(this, []);
        (_isMatchOver, _matchStarted, StopRegisteringInputs) = (false, false, false);
        _localPlayerTeam = GameTeam.None;
        GameHud = NullGameHud.Instance;
        SpawnedOnClient.Clear();
        SpawnedOnServer.Clear();
        SpawnPoints.Clear();
        Seats.Clear();
        _departed.Clear();
        _worldEvents.Clear();
        ResetTeamScores();
    }

    /// <summary>The first player who comes begins the match; the others find it going on.</summary>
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
        Server?.SpawnSceneObjects();
        var status = Utils.FindTypeTag<GameStatus>() ?? throw new InvalidOperationException("The battle's scene has no game status");
        status.SetupGame(GameRules!);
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

    /// <summary>Players who were announced and may still come.</summary>
    private int CountAwaited() => Clock.Time - _sessionBegin > SecondsToArrive ? 0
        : Seats.Open.Count(seat => !Participants.Any(client => client.Seat == seat && client.IsValid));

    /// <summary>He may come back; or he has lost the only life that he had, and waits for the result elsewhere.</summary>
    private bool IsAwaited(Client client) => client.HasLeft
        ? client.Stay.GoesOn
        : MatchInfo?.Config is { ReconnectionEnabled: true } config && client.DisconnectedTime.TotalSeconds <= config.ReconnectionTimeout;
}
