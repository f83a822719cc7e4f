using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Tests.Rooms;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Benchmark;

/// <summary>Runs a battle of eight scripted players over real sockets, and prints how many of them this machine could have at once
/// before a step takes longer than it may. It counts processor time: a busy machine gives the same answer.</summary>
internal sealed class RoomBenchmark : IRoomAccounts
{
    public const string Name = "rooms";

    private const int Players = 8;
    private const int WarmUpSteps = 900;
    private const int Steps = 3600;

    public static void Run()
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var (cost, bytes, longest, opening, memory) = new RoomBenchmark().Measure();
        Console.SetError(log);
        var rooms = (int)(Environment.ProcessorCount * Clock.PhysicsDelta / cost.TotalSeconds);
        Console.WriteLine(
            $"a battle of {Players} over the network: {cost.TotalMilliseconds:F2} ms a step, {longest.TotalMilliseconds:F1} ms at most, {bytes} bytes");
        Console.WriteLine($"it is opened in {opening.TotalMilliseconds:F0} ms and takes {memory >> 20} MB");
        Console.WriteLine($"{Environment.ProcessorCount} cores run {rooms} of them at once");
    }

    System.Threading.Tasks.Task<bool> IRoomAccounts.Pay(UniqueId userId, UniqueId battleId, int gold, string what) =>
        Answer.FromResult(true);

    Answer IRoomAccounts.SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) => Answer.CompletedTask;

    Answer IRoomAccounts.Leave(UniqueId userId, UniqueId battleId, UsedStock used) => Answer.CompletedTask;

    Answer IRoomAccounts.Report(MatchReport report) => Answer.CompletedTask;

    private (TimeSpan Step, long Bytes, TimeSpan Longest, TimeSpan Opening, long Memory) Measure()
    {
        var time = new ManualTime();
        using var host = new Host(time);
        var play = host.Get<GameData>().Plays.First(play => play.Mode.GameMode == GameMode.DeathMatch);
        var document = File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json"));
        var seats = Enumerable.Range(0, Players).Select(_ =>
        {
            var account = Json.Read<UserProfile>(document)!;
            account.publicId = UniqueId.Generate();
            return new MatchSeat(UniqueId.Generate(), account) { AccessToken = account.publicId.ToString() };
        }).ToList();
        var memory = GC.GetTotalMemory(forceFullCollection: true);
        var start = ProcessorTime.Now;
        using var room = new Room(play.UniqueId, seats, [], this, time, seed: 1);
        while (!room.Port.IsCompleted)
            Step();
        var opening = ProcessorTime.Now - start;
        foreach (var seat in seats)
            host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, seat.PublicId, seat.AccessToken!)).StartClient();
        for (var i = 0; i < WarmUpSteps; i++)
            Step();
        if (!host.Scenes.FindAll<ScriptedPlayer>().TrueForAll(player => player.IsIn))
            throw new InvalidOperationException("Not all players were let in");
        memory = GC.GetTotalMemory(forceFullCollection: true) - memory;
        var (sum, longest, bytes) = (TimeSpan.Zero, TimeSpan.Zero, 0L);
        for (var i = 0; i < Steps; i++)
        {
            var (cost, allocated) = Step();
            sum += cost;
            bytes += allocated;
            longest = cost > longest ? cost : longest;
        }
        return (sum / Steps, bytes / Steps, longest, opening, memory);

        (TimeSpan, long) Step()
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            var (before, allocated) = (ProcessorTime.Now, GC.GetAllocatedBytesForCurrentThread());
            room.Step();
            return (ProcessorTime.Now - before, GC.GetAllocatedBytesForCurrentThread() - allocated);
        }
    }
}
