using Duskroll.Benchmark.Presses;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Gallery;
using Duskroll.Gallery.Costs;

namespace Duskroll.Benchmark;

/// <summary>Prints what a frame costs at each quality level, for a battle, the gallery's battlefield and 300 widgets, or for the
/// gallery's pages that are named: processor time, which tells something on a busy machine, too, and frames a second, which
/// don't. "battle" plays battles without a window, "rooms" over the network, "line" measures the line to the account server
/// and "accounts" what stands behind it, "ranking" how long the best lists take among many players, "first" how a run's first
/// battle is held up, "waits" where players wait,
/// "maps" tells how bots fight on each map, and where, "conquest" how long the end of one stays open, "balance"
/// what cards, ammo and skills are worth, "tanks" how those of a tier do against each other, "modes" what a battle of each mode
/// brings, "career" walks from the first tank to the last one, "career modes" does so in each mode alone, "offers" tells what
/// players are offered at home, "crates" opens ten thousand of each kind, and "chances" draws and climbs a hundred thousand times.
/// "ordeal 60" kills, damages and fills a server for an hour. "presses 60 4" has four players press whatever can be pressed for an
/// hour, in the whole game, and tells what they find with the seed that leads there again: "presses 5 1 SEED". "--quality N" keeps to
/// one level.</summary>
internal static class Program
{
    private static readonly string[] _pages = ["battle/fight", "scenes/battlefield", "benchmark/widgets", "benchmark/routines"];

    private static int Main(string[] args)
    {
        Scratch.Begin();
        var names = args.ToList();
        if (OrdealBenchmark.IsAsked(names))
        {
            OrdealBenchmark.Run(names);
            return 0;
        }
        if (PressBenchmark.IsAsked(names))
        {
            PressBenchmark.Run(names);
            return 0;
        }
        if (names.Remove(CareerReport.Name))
        {
            CareerReport.Run(names);
            return 0;
        }
        if (names.Remove(ModeReport.Name))
        {
            ModeReport.Run(names);
            return 0;
        }
        if (names.Remove(OfferReport.Name))
        {
            OfferReport.Run(names);
            return 0;
        }
        if (names.Remove(CrateReport.Name))
        {
            CrateReport.Run();
            return 0;
        }
        if (names.Remove(ChanceReport.Name))
        {
            ChanceReport.Run();
            return 0;
        }
        if (names.Remove(TankReport.Name))
        {
            TankReport.Run(names);
            return 0;
        }
        if (names.Remove(BalanceReport.Name))
        {
            BalanceReport.Run(names);
            return 0;
        }
        if (names.Remove(ConquestReport.Name))
        {
            ConquestReport.Run(names);
            return 0;
        }
        if (names.Remove(MapReport.Name))
        {
            MapReport.Run(names);
            return 0;
        }
        var levels = Enumerable.Range(0, Graphics.Levels).ToArray();
        if (names.IndexOf("--quality") is var option and >= 0 && option + 1 < names.Count)
        {
            levels = [int.Parse(names[option + 1])];
            names.RemoveRange(option, 2);
        }
        var isWhole = names.Count == 0;
        if (names.Remove(BattleBenchmark.Name) || isWhole)
            BattleBenchmark.Run();
        if (names.Remove(RoomBenchmark.Name) || isWhole)
            RoomBenchmark.Run();
        if (names.Remove(LineBenchmark.Name) || isWhole)
            LineBenchmark.Run();
        if (names.Remove(AccountBenchmark.Name) || isWhole)
            AccountBenchmark.Run();
        if (names.Remove(RankingBenchmark.Name) || isWhole)
            RankingBenchmark.Run();
        if (names.Count == 0 && !isWhole)
            return 0;
        try
        {
            using var window = new NativeWindow("Duskroll benchmark", 1280, 720);
            if (names.Remove(FirstBattleBenchmark.Name))
                FirstBattleBenchmark.Run(window);
            if (names.Remove(WaitsBenchmark.Name))
                WaitsBenchmark.Run(window);
            if (names.Count == 0 && !isWhole)
                return 0;
            Console.WriteLine($"""
                {Environment.ProcessorCount} cores, {window.Processor}, 1280 × 720. Milliseconds of processor time a frame:
                {"",-27}{"game",7}{"game's thread",15}{"longest",9}{"all threads",13}{"bytes",8}{"frames/s",10}
                """);
            foreach (var name in isWhole ? _pages : [.. names])
            {
                foreach (var level in levels)
                    PageBenchmark.Run(window, Pages.Find(name)!, level);
            }
            if (isWhole)
                MeasureOpening(window);
            return 0;
        }
        catch (DesktopException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    /// <summary>What it costs to make the window of 300 widgets, lay it out and paint it: the first time, and once its letters are
    /// known.</summary>
    private static void MeasureOpening(NativeWindow window)
    {
        using var show = new Show(window);
        show.Open(Pages.Find("benchmark/routines")!, TimeProvider.System);
        show.Loop!.RunFrame();
        var times = new List<double>();
        for (var i = 0; i < 20; i++)
        {
            var start = ProcessorTime.Now;
            Canvas opened;
            using (show.Host!.Enter())
                opened = show.Host.Scenes.Current.Add(WidgetsPage.MakeWindow());
            show.Loop.RunFrame();
            times.Add((ProcessorTime.Now - start).TotalMilliseconds);
            opened.Object.Destroy();
            show.Loop.RunFrame();
        }
        Console.WriteLine($"Opening 300 widgets: {times[0]:F1} ms the first time, {times.Skip(5).Order().ElementAt(7):F1} ms later");
    }
}
