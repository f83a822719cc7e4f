using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using Duskroll.Tests.Rooms;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Benchmark;

/// <summary>A battle on a room server over real sockets, in which AI controllers also drive the players' tanks.</summary>
internal sealed class RoomBattle : IRoomAccounts
{
    private const string Token = "report";

    /// <summary>Loaded once and shared by all battles, as by all rooms of a server.</summary>
    private static readonly Lazy<RoomContent> _content = new();

    private volatile MatchReport? _report;

    private RoomBattle()
    {
    }

    public static UserProfile Newcomer
    {
        get
        {
            var account = Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json")))!;
            account.publicId = UniqueId.Generate();
            return account;
        }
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
    /// <paramref name="drive"/> adds an AI controller to the tank of a player, <paramref name="look"/> is called after each step.</summary>
    public static MatchReport Play(
        PlayData play, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people, ulong seed, Action<TankController> drive,
        Action<TankNetworkManager, GameStatus> look)
    {
        var (battle, time, drivers) = (new RoomBattle(), new ManualTime(), 0);
        foreach (var seat in seats)
            seat.AccessToken = Token;
        using var host = new Host(time, seed);
        using var room = new Room(play.UniqueId, seats, people, battle, time, seed, _content.Value);
        while (!room.Port.IsCompleted)
            Step();
        foreach (var seat in seats)
            host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, seat.PublicId, Token) { Plays = false }).StartClient();
        while (battle._report == null)
        {
            Step();
            using var _ = room.Host.Enter();
            var match = App.NetworkManager;
            foreach (var client in drivers < seats.Count
                ? match.SpawnedOnServer.Values.Where(static client => client is { IsPlayer: true, IsValid: true }).ToList()
                : [])
            {
                if (client.TankController!.Get<AIController>() != null)
                    continue;
                drive(client.TankController);
                drivers++;
            }
            if (room.Host.Scenes.Find<GameStatus>() is { GameTime: > 0 } status && status.IsGameRolling())
                look(match, status);
        }
        return battle._report;

        void Step()
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            room.Step();
        }
    }

    System.Threading.Tasks.Task<bool> IRoomAccounts.Pay(UniqueId userId, UniqueId battleId, int gold, string what) =>
        Answer.FromResult(true);

    Answer IRoomAccounts.SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Fall(UniqueId userId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Leave(UniqueId userId, UniqueId battleId, UsedStock used) => Answer.CompletedTask;

    Answer IRoomAccounts.Report(MatchReport report)
    {
        _report = report;
        return Answer.CompletedTask;
    }
}
