using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Core.Ids;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Tests.Battle;
using Duskroll.Tests.Players;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Rooms;

/// <summary>A room server and its players' clients in one process, on the test's clock. They use an in-memory network; tests of the
/// connection itself use real sockets.</summary>
internal sealed class RoomMatch : IRoomAccounts, IDisposable
{
    /// <summary>Loaded once and shared by all tests, as by all rooms of a server.</summary>
    private static readonly Lazy<RoomContent> _content = new();

    private readonly string? _map;
    private readonly Host _scripted;
    private readonly List<RoomPlayer> _players = [];
    private readonly List<RoomPlayer> _killed = [];
    private readonly MemoryNetwork? _network;
    private bool _wasRunning;

    /// <summary>Reserves each seat for a player whose client hasn't connected yet.</summary>
    public RoomMatch(
        string play = "Team Battle at Harvest Ridge", int seats = 2, bool isPlain = true, bool hasSockets = false,
        Action<UserProfile>? change = null, ulong seed = 1)
    {
        _network = hasSockets ? null : new MemoryNetwork();
        using (var host = new Host(Time))
        {
            var data = host.Get<GameData>().Plays.First(p => ((DataRecord)p).Name == play);
            (Play, _map) = (data.UniqueId, isPlain ? data.MapSceneData.MapScene!.Guid! : null);
        }
        _scripted = new Host(Time);
        Seats =
        [
            .. Enumerable.Range(0, seats)
                .Select(i => new MatchSeat(UniqueId.Generate(), MakeAccount(i, change)) { AccessToken = $"token of player {i}" }),
        ];
        Room = new Room(Play, Seats, [], this, Time, seed, _content.Value);
        Match.Transport = () => OpenLine(Time);
        Room.Host.Logged += Note;
        _scripted.Logged += Note;
        UseMap(Room.Host);
        StepUntil(() => Room.Port.IsCompleted);
    }

    public ManualTime Time { get; } = new();

    public Room Room { get; }

    public UniqueId Play { get; }

    public IReadOnlyList<MatchSeat> Seats { get; }

    public IReadOnlyList<RoomPlayer> Players => _players;

    public List<MatchReport> Reports { get; } = [];

    /// <summary>Log lines of the room and of the clients.</summary>
    public List<string> Logged { get; } = [];

    public List<(UniqueId UserId, int Gold, string What)> Payments { get; } = [];

    /// <summary>True when the account server accepts payments.</summary>
    public bool HasGold { get; set; } = true;

    /// <summary>When set, a payment is answered only after this task has completed.</summary>
    public System.Threading.Tasks.TaskCompletionSource? Answering { get; set; }

    /// <summary>True while the account server can't be reached.</summary>
    public bool AreAccountsAway { get; set; }

    /// <summary>Players who were reported to the account server as having left.</summary>
    public System.Collections.Concurrent.ConcurrentQueue<(UniqueId Who, bool MayComeBack)> Left { get; } = [];

    /// <summary>Players who were reported to the account server as having lost their last life.</summary>
    public System.Collections.Concurrent.ConcurrentQueue<UniqueId> Fallen { get; } = [];

    /// <summary>The match as the server sees it.</summary>
    public TankNetworkManager Match => RoomPlayer.ManagerOf(Room.Host);

    /// <summary>Starts a player's client and joins; <c>line</c> may wrap the transport to simulate a bad connection.</summary>
    public RoomPlayer Join(int seat, Func<INetworkTransport, INetworkTransport>? line = null)
    {
        var player = new RoomPlayer(this, Seats[seat], Seats[seat].AccessToken!, line);
        _players.Add(player);
        player.Host.Logged += Note;
        player.Connect();
        return player;
    }

    /// <summary>Adds a scripted client without a whole game; by default it joins as the seat's own player. <paramref name="relay"/> is the
    /// port of a relay between client and room.</summary>
    public ScriptedPlayer AddScripted(int seat, string? token = null, bool joins = true, int? relay = null)
    {
        var kept = Seats[seat];
        var player = new ScriptedPlayer(Room.Port.Result, kept.PublicId, token ?? kept.AccessToken!)
        {
            Port = relay ?? Room.Port.Result, Joins = joins, Transport = () => OpenLine(Time),
        };
        _scripted.Scenes.Current.Add(player);
        player.StartClient();
        return player;
    }

    public INetworkTransport OpenLine(TimeProvider time) => _network?.Open(time) ?? new UdpTransport(time);

    /// <summary>Keeps the match going: resets the time limit and the players' idle timers, and lets no tank run out of energy. Destroyed
    /// ones respawn: energy alone wouldn't revive them on the clients.</summary>
    public void Prolong()
    {
        // The clock must run on: clients are only told when another second begins.
        if (Room.Host.Scenes.Find<GameStatus>() is { GameTime: < 100 } status)
            status.GameTime = 110;
        foreach (var client in Match.SpawnedOnServer.Values)
        {
            if (client.TankController is { IsDead: true } destroyed)
                destroyed.InstantRespawnTime();
            else
                client.TankController?.Energy = int.MaxValue;
        }
        foreach (var player in _players)
            player.Manager.GameHud.LimitTime = 0;
    }

    /// <summary>Stops all bots, so that only players act.</summary>
    public void StopBots()
    {
        foreach (var bot in Room.Host.Scenes.FindAll<AIController>())
            bot.Enabled = false;
    }

    /// <summary>Kills the player's client: it sends nothing more, not even a disconnect.</summary>
    public void Forget(RoomPlayer player)
    {
        _players.Remove(player);
        _killed.Add(player);
    }

    public void UseMap(Host host)
    {
        if (_map != null)
            host.Scenes.Register(_map, OfflineMatch.MakePlain);
    }

    /// <summary>Runs a step of the server, then a frame of each client.</summary>
    public void Step(int steps = 1)
    {
        for (; steps > 0; steps--)
        {
            AwaitAccounts();
            Time.Advance(Clock.PhysicsDelta);
            foreach (var player in _players)
            {
                player.Time.Advance(Clock.PhysicsDelta);
                player.Host.Step();
            }
            _scripted.Step();
            Room.Step();
        }
    }

    public void StepUntil(Func<bool> condition, float seconds = 60)
    {
        // Work on other threads may need more steps on a busy machine.
        const int Patience = 600;
        for (var left = (int)(seconds * 30) + Patience; !condition(); left--)
        {
            if (left == 0)
                throw new TimeoutException("It takes too long; the log says:\n" + string.Join('\n', Logged.TakeLast(60)));
            if (left <= Patience)
                Room.Host.WaitForWork(TimeSpan.FromMilliseconds(5));
            Step();
        }
    }

    /// <summary>Steps until the condition holds, for work that other threads do in real time.</summary>
    public void StepUntilWorked(Func<bool> condition)
    {
        for (var left = 6000; !condition(); left--)
        {
            if (left == 0)
                throw new TimeoutException("What was waited for did not come");
            Room.Host.WaitForWork(TimeSpan.FromMilliseconds(5));
            Step();
        }
    }

    public void Dispose()
    {
        foreach (var player in _players.Concat(_killed))
            player.Dispose();
        _scripted.Dispose();
        Room.Dispose();
    }

    /// <summary>Stops the clock after the match's end until the accounts have the result, which another thread reports. The players only
    /// get it then.</summary>
    private void AwaitAccounts()
    {
        if (_wasRunning && !Match.IsRunning)
            Room.Host.WaitForWork(TimeSpan.FromMinutes(1));
        _wasRunning = Match.IsRunning;
    }

    private void Note(Log.Level level, string text) => Logged.Add($"{level}: {text}");

    async System.Threading.Tasks.Task<bool> IRoomAccounts.Pay(UniqueId userId, UniqueId battleId, int gold, string what)
    {
        lock (Payments)
            Payments.Add((userId, gold, what));
        if (Answering != null)
            await Answering.Task;
        return HasGold;
    }

    Answer IRoomAccounts.SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Fall(UniqueId userId, UniqueId battleId)
    {
        Fallen.Enqueue(userId);
        return Answer.CompletedTask;
    }

    Answer IRoomAccounts.Leave(UniqueId userId, UniqueId battleId, UsedStock used)
    {
        if (AreAccountsAway)
            throw new IOException("The accounts aren't there");
        Left.Enqueue((userId, used.MayComeBack));
        return Answer.CompletedTask;
    }

    Answer IRoomAccounts.Report(MatchReport report)
    {
        lock (Reports)
            Reports.Add(report);
        return Answer.CompletedTask;
    }

    private static UserProfile MakeAccount(int number, Action<UserProfile>? change)
    {
        var account = SignedIn.Newcomer();
        (account.name, account.publicId) = ($"Player {number}", UniqueId.Generate());
        change?.Invoke(account);
        return account;
    }
}
