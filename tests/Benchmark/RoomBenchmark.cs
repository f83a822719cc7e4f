/*
 * Connects scripted players to rooms in the same process, driven by a manual clock. Run lets
 * Measure time one battle with full seats, then MeasureMemory open a row of smaller ones, and
 * prints figures from both. In either method a step advances the clock, then steps the host with
 * the players, then a room; opening and joining get on only through these steps. The cost of a
 * step covers the room's part alone.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark;

/// <summary>Measures a battle of eight scripted players over real sockets. Prints how many players this machine could serve before a step
/// takes too long, and the memory for each. Uses processor time, so that other load doesn't matter.</summary>
internal sealed class RoomBenchmark
{
    public const string Name = "rooms";

    private const int Players = 8;
    private const int WarmUpSteps = 900;
    private const int Steps = 3600;

    /// <summary>Number of parallel battles for measuring their memory.</summary>
    private const int Neighbours = 20;

    /// <summary>
    /// Passed to each room. It exists before the first memory count, so it isn't charged to the
    /// further battles.
    /// </summary>
    private readonly RoomContent _content = new();

    public static void Run()
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var benchmark = new RoomBenchmark();
        var (cost, bytes, longest, opening) = benchmark.Measure();
        var memory = benchmark.MeasureMemory() / (double)(1 << 20);
        Console.SetError(log);
        // A core can serve as many battles as their step costs fit into one physics step. With 8
        // cores, a step of 0.02 s and a cost of 0.001 s, that gives 160. The cast rounds down.
        var rooms = (int)(Environment.ProcessorCount * Clock.PhysicsDelta / cost.TotalSeconds);
        Console.WriteLine(
            $"a battle of {Players} over the network: {cost.TotalMilliseconds:F2} ms a step, {longest.TotalMilliseconds:F1} ms at most, "
            + $"{bytes} bytes");
        Console.WriteLine($"it is opened in {opening.TotalMilliseconds:F0} ms and takes {memory:F1} MB beside others");
        Console.WriteLine($"{Environment.ProcessorCount} cores run {rooms} of them at once");
    }

    /// <summary>Memory for each further battle of one player and bots, in bytes.</summary>
    private long MeasureMemory()
    {
        var (time, rooms) = (new ManualTime(), new List<Room>());
        using var host = new Host(time);
        var play = host.Get<GameData>().Plays.First(play => play.Mode.GameMode == GameMode.DeathMatch);
        Open();
        var before = Count();
        // One battle is already open at the first count and bears what is set up only once. The
        // loop stops at 21 rooms, so exactly 20 were added, which is the divisor below.
        while (rooms.Count <= Neighbours)
            Open();
        var taken = Count() - before;
        rooms.ForEach(static room => room.Dispose());
        return taken / Neighbours;

        void Open()
        {
            var seat = new MatchSeat(UniqueId.Generate(), RoomBattle.Newcomer) { AccessToken = "report" };
            var room = new Room(play.UniqueId, [seat], [], new AcceptingAccounts(), time, seed: 1, _content);
            rooms.Add(room);
            while (!room.Port.IsCompleted)
                Step(room);
            host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, seat.PublicId, seat.AccessToken)).StartClient();
            // Only the newest room is stepped. Earlier ones stay in the list, so they still hold
            // their memory at the second count.
            for (var i = 0; i < WarmUpSteps; i++)
                Step(room);
        }

        void Step(Room room)
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            room.Step();
        }

        static long Count()
        {
            // Garbage would otherwise count as memory of the battles. The aggressive mode demands
            // the highest generation, blocking and compacting. The working set also includes
            // memory outside the managed heap.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            return Environment.WorkingSet;
        }
    }

    private (TimeSpan Step, long Bytes, TimeSpan Longest, TimeSpan Opening) Measure()
    {
        var time = new ManualTime();
        using var host = new Host(time);
        var play = host.Get<GameData>().Plays.First(play => play.Mode.GameMode == GameMode.DeathMatch);
        var document = File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "newcomer.json"));
        // The profile is parsed anew for each seat, so each can have its own id. Without ToList,
        // every enumeration would generate other ids and tokens, and the players would not match
        // the room's seats.
        var seats = Enumerable.Range(0, Players).Select(_ =>
        {
            var account = Json.Read<UserProfile>(document)!;
            account.publicId = UniqueId.Generate();
            return new MatchSeat(UniqueId.Generate(), account) { AccessToken = account.publicId.ToString() };
        }).ToList();
        var start = ProcessorTime.Now;
        using var room = new Room(play.UniqueId, seats, [], new AcceptingAccounts(), time, seed: 1, _content);
        while (!room.Port.IsCompleted)
            Step();
        var opening = ProcessorTime.Now - start;
        foreach (var seat in seats)
            host.Scenes.Current.Add(new ScriptedPlayer(room.Port.Result, seat.PublicId, seat.AccessToken!)).StartClient();
        for (var i = 0; i < WarmUpSteps; i++)
            Step();
        // With a player missing, the averages would describe a lighter battle.
        if (!host.Scenes.FindAll<ScriptedPlayer>().TrueForAll(player => player.IsIn))
            throw new InvalidOperationException("Not all players were let in");
        var (sum, longest, bytes) = (TimeSpan.Zero, TimeSpan.Zero, 0L);
        for (var i = 0; i < Steps; i++)
        {
            var (cost, allocated) = Step();
            sum += cost;
            bytes += allocated;
            longest = cost > longest ? cost : longest;
        }
        return (sum / Steps, bytes / Steps, longest, opening);

        (TimeSpan, long) Step()
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
            // Read after the host's step, so the players' work isn't counted. Allocations are
            // those of this thread only.
            var (before, allocated) = (ProcessorTime.Now, GC.GetAllocatedBytesForCurrentThread());
            room.Step();
            return (ProcessorTime.Now - before, GC.GetAllocatedBytesForCurrentThread() - allocated);
        }
    }
}
