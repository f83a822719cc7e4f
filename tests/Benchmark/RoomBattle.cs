using System.Threading;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark;

/// <summary>A battle on a room server, in which AI controllers also drive the players' tanks. Server and clients use an in-memory network,
/// so that the result doesn't depend on how busy the machine is.</summary>
internal static class RoomBattle
{
    private const string Token = "report";

    /// <summary>No battle takes longer, loading included.</summary>
    private static readonly TimeSpan _longest = TimeSpan.FromMinutes(10);

    /// <summary>Loaded once and shared by all battles, as by all rooms of a server.</summary>
    private static readonly Lazy<RoomContent> _content = new();

    public static UserProfile Newcomer
    {
        get
        {
            var account = Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json")))!;
            account.publicId = UniqueId.Generate();
            return account;
        }
    }

    /// <summary>A newcomer's account with a tank that has this share of its <paramref name="upgrades"/>.</summary>
    public static UserProfile Equip(TankData tank, float upgrades)
    {
        var account = Newcomer;
        account.activeTankId = tank.UniqueId;
        var level = (int)(tank.Parts.Muzzle.Count * upgrades);
        account.duroz = [new()
        {
            tankId = tank.UniqueId, techUpgrades = [],
            partsLevels = new() { muzzle = level, turret = level, chassis = level, track = level, engine = level },
        }];
        return account;
    }

    /// <summary>Plays a battle and returns the report to the account server. The players behave as bots of the mode
    /// <paramref name="manner"/>, better with a lower <paramref name="exponent"/>.
    /// <paramref name="look"/> is called after each step.</summary>
    public static MatchReport Play(
        PlayData play, IReadOnlyList<UserProfile> players, ulong seed, GameMode manner, float exponent,
        Action<TankNetworkManager, GameStatus> look) => Play(
            play, [.. players.Select(static account => new MatchSeat(UniqueId.Generate(), account))], [], seed,
            tank => BotFactory.AddBot(tank, manner, exponent, NullBotChatHandler.Instance).Enabled = true, look);

    /// <summary>Plays a battle and returns the report to the account server. Bots impersonate <paramref name="people"/>.
    /// <paramref name="drive"/> adds an AI controller to the tank of a player, <paramref name="look"/> is called after each step, and
    /// <paramref name="hear"/> for each kill that the server announces.</summary>
    public static MatchReport Play(
        PlayData play, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people, ulong seed, Action<TankController> drive,
        Action<TankNetworkManager, GameStatus> look, Action<KillEvent>? hear = null)
    {
        var (accounts, time, network, drivers) = (new AcceptingAccounts(), new ManualTime(), new MemoryNetwork(), 0);
        foreach (var seat in seats)
            seat.AccessToken = Token;
        using var host = new Host(time, seed);
        using var room = new Room(play.UniqueId, seats, people, accounts, time, seed, _content.Value);
        TankNetworkManager match;
        using (room.Host.Enter())
            match = App.NetworkManager;
        match.Transport = () => network.Open(time);
        while (!room.Port.IsCompleted)
            Step();
        foreach (var seat in seats)
            host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, seat.PublicId, Token)
            {
                Plays = false, Transport = () => network.Open(time), Killed = seat == seats[0] ? hear : null,
            }).StartClient();
        GameStatus? status = null;
        while (status == null || match.IsRunning)
        {
            Step();
            if (time.GetElapsedTime(0) > _longest)
                throw new TimeoutException("The battle doesn't end");
            using var _ = room.Host.Enter();
            foreach (var client in drivers < seats.Count
                ? match.SpawnedOnServer.Values.Where(static client => client is { IsPlayer: true, IsValid: true }).ToList()
                : [])
            {
                if (client.TankController!.Get<AIController>() != null)
                    continue;
                drive(client.TankController);
                drivers++;
            }
            if (!match.IsRunning)
                continue;
            status ??= room.Host.Scenes.Find<GameStatus>();
            if (status is { GameTime: > 0 } && status.IsGameRolling())
                look(match, status);
        }
        // The report comes from another thread, and the battle would go on meanwhile.
        SpinWait.SpinUntil(() => !accounts.Reports.IsEmpty, TimeSpan.FromMinutes(1));
        for (var i = 0; i < 30; i++)
            Step();
        return accounts.Reports.Count == 1
            ? accounts.Reports.First()
            : throw new InvalidOperationException($"{accounts.Reports.Count} reports");

        void Step()
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            room.Step();
        }
    }
}
