using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using Duskroll.Tests.Rooms;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Benchmark;

/// <summary>A battle on a room server over real sockets, in which bots also control the players' tanks.</summary>
internal sealed class RoomBattle : IRoomAccounts
{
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
        Action<TankNetworkManager, GameStatus> look)
    {
        var (battle, time, drivers) = (new RoomBattle(), new ManualTime(), 0);
        using var host = new Host(time, seed);
        using var room = new Room(
            play.UniqueId,
            [.. players.Select(static account => new MatchSeat(UniqueId.Generate(), account) { AccessToken = "report" })],
            [], battle, time, seed);
        while (!room.Port.IsCompleted)
            Step();
        foreach (var account in players)
            host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, account.publicId, "report") { Plays = false }).StartClient();
        while (battle._report == null)
        {
            Step();
            using var _ = room.Host.Enter();
            var match = App.NetworkManager;
            foreach (var client in drivers < players.Count
                ? match.SpawnedOnServer.Values.Where(static client => client is { IsPlayer: true, IsValid: true }).ToList()
                : [])
            {
                if (client.TankController!.Get<AIController>() != null)
                    continue;
                BotFactory.AddBot(client.TankController, manner, exponent, NullBotChatHandler.Instance).Enabled = true;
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
