using System.Globalization;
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

/// Has rooms play conquests among bots, and prints how long each map keeps its end open: whoever changes an area, the places
/// around it or the bots looks here.
internal sealed class ConquestReport : IRoomAccounts
{
    public const string Name = "conquest";

    /// Seconds before the end at which the lead is looked at.
    private const int LastPart = 45;

    private static readonly string[] _maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];

    /// Takes the number of battles (200 without) and the names of maps. With "stray" one of the tanks of team A hunts all over the
    /// map, as many a player does.
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var count = options.Select(option => int.TryParse(option, out var number) ? number : 0).FirstOrDefault(number => number > 0, 200);
        var maps = _maps.Where(options.Contains).DefaultIfEmpty("").First().Length > 0 ? [.. _maps.Where(options.Contains)] : _maps;
        Console.WriteLine($"""
            {count} conquests. Open: {LastPart} s before the end the side behind could still win. Turned: it wasn't the side ahead at half time
            that won. Held: seconds in which somebody held the area. Area: the tanks in it, on average.
            {"",-20}{"open",6}{"turned",8}{"lead at half",14}{"lead at end",13}{"held",6}{"changes",9}{"area",6}{"A won",7}{"B won",7}
            """);
        var all = Enumerable.Range(0, count).AsParallel().WithDegreeOfParallelism(4)
            .Select(i => (Map: maps[i % maps.Length], Course: new ConquestReport().Play(maps[i % maps.Length], (ulong)(i / maps.Length) + 1, options.Contains("stray")))).ToList();
        foreach (var map in maps)
            Print(map, [.. all.Where(battle => battle.Map == map).Select(battle => battle.Course)]);
        Print("all", [.. all.Select(battle => battle.Course)]);
        Console.SetError(log);
    }

    System.Threading.Tasks.Task<bool> IRoomAccounts.Pay(UniqueId userId, UniqueId battleId, int gold, string what) => Answer.FromResult(true);

    Answer IRoomAccounts.SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Report(MatchReport report) => Answer.CompletedTask;

    private static void Print(string name, List<List<Moment>> battles) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
        {name,-20}{Share(battles, b => Math.Abs(b[^LastPart].Lead) < LastPart),5:F0}%{Share(battles, b => b[b.Count / 2].Lead * b[^1].Lead < 0),7:F0}%{battles.Average(b => Math.Abs(b[b.Count / 2].Lead)),14:F0}{battles.Average(b => Math.Abs(b[^1].Lead)),13:F0}{battles.Average(b => b.Count(m => m.Holder != GameTeam.None)),6:F0}{battles.Average(b => b.Zip(b.Skip(1)).Count(m => m.First.Lead * m.Second.Lead <= 0 && m.First.Lead != m.Second.Lead)),9:F1}{battles.Average(b => b.Average(m => m.Inside)),6:F1}{battles.Count(b => b[^1].Lead > 0),7}{battles.Count(b => b[^1].Lead < 0),7}
        """));

    private static float Share(List<List<Moment>> battles, Func<List<Moment>, bool> isSo) => battles.Count(isSo) * 100f / battles.Count;

    /// What happened in each second.
    private List<Moment> Play(string map, ulong seed, bool isStray)
    {
        var time = new ManualTime();
        using var host = new Host(time, seed);
        var play = host.Get<GameData>().Plays.First(play => play.Mode.GameMode == GameMode.Conquest && play.MapSceneData.Name == map);
        var account = Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json")))!;
        account.publicId = UniqueId.Generate();
        using var room = new Room(play.UniqueId, [new MatchSeat(UniqueId.Generate(), account) { AccessToken = "report" }], [], this, time, seed);
        while (!room.Port.IsCompleted)
            Step();
        host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, account.publicId, "report") { Plays = false }).StartClient();
        var (course, isDriven, second) = (new List<Moment>(), false, 0);
        while (true)
        {
            Step();
            using var _ = room.Host.Enter();
            var match = App.NetworkManager;
            var tanks = match.SpawnedOnServer.Values.Where(client => client.IsValid).Select(client => client.TankController!).ToList();
            if (!isDriven && tanks.Find(tank => tank.Get<AIController>() == null) is { } player)
                (isDriven, BotFactory.AddBot(player, isStray ? GameMode.DeathMatch : GameMode.Conquest, 2, NullBotChatHandler.Instance).Enabled) = (true, true);
            if (room.Host.Scenes.Find<GameStatus>() is not { } status || !status.IsGameRolling() || match.ConquestController is not { } area)
                continue;
            if (match.Result != null || status.GameTime <= 0)
                return course;
            if (status.GameTime == second)
                continue;
            second = status.GameTime;
            course.Add(new(match.TeamScores.GetValueOrDefault(GameTeam.A) - match.TeamScores.GetValueOrDefault(GameTeam.B), area.ScoringTeam, tanks.Count(area.IsInsideArea)));
        }

        void Step()
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            room.Step();
        }
    }

    private readonly record struct Moment(int Lead, GameTeam Holder, int Inside);
}
