using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Benchmark;

/// <summary>Simulates offline battles without a window, one physics step per frame. Prints the speed relative to real time on one core, the
/// duration of a step, and how often a step allocates memory.</summary>
internal static class BattleBenchmark
{
    public const string Name = "battle";

    private const ulong WarmUps = 6;
    private const ulong Battles = 10;

    /// <summary>Warm-up steps in which the tanks are prepared.</summary>
    private const int FirstSteps = 30;

    public static void Run()
    {
        // Logging would take longer than the battles.
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var cost = new Cost();
        for (ulong seed = 1; seed <= WarmUps + Battles; seed++)
        {
            if (seed == WarmUps + 1)
                cost = new Cost();
            Play(seed, cost);
        }
        Console.SetError(log);
        var seconds = cost.Time.TotalSeconds;
        Console.WriteLine($"{Battles} offline battles: {cost.Steps * Clock.PhysicsDelta / seconds:F0} times real time on one core");
        Console.WriteLine(
            $"a step: {seconds * 1e6 / cost.Steps:F1} µs, {cost.Bytes / cost.Steps} bytes; "
            + $"{100.0 * cost.Clean / cost.Steps:F0} % allocate nothing");
    }

    private static void Play(ulong seed, Cost cost)
    {
        var time = new ManualTime();
        using var host = new Host(time, seed);
        InstalledContent.Open(host);
        var data = GameData.Current;
        var player = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default)
        {
            EquippedTank = data.Tanks.First(tank => tank.Tier == 3).CreateItem(),
            EquippedAmmoDatas = [data.StandardAmmo!.CreateItem()],
        };
        var battle = OfflineBattle.Start(host, player, data.OfflineBattle);
        for (var running = 0; !battle.IsOver; running += battle.Player != null ? 1 : 0)
        {
            time.Advance(Clock.PhysicsDelta);
            var (start, bytes) = (ProcessorTime.Now, GC.GetAllocatedBytesForCurrentThread());
            host.Step();
            if (running < FirstSteps)
                continue;
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            cost.Time += ProcessorTime.Now - start;
            cost.Bytes += bytes;
            cost.Clean += bytes == 0 ? 1 : 0;
            cost.Steps++;
        }
    }

    private sealed class Cost
    {
        public TimeSpan Time { get; set; }

        public long Bytes { get; set; }

        public int Steps { get; set; }

        /// <summary>Number of steps without allocations.</summary>
        public int Clean { get; set; }
    }
}
