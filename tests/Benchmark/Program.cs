using Duskroll.Benchmark.Presses;
using Duskroll.Benchmark.Twice;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Gallery;
using Duskroll.Gallery.Costs;

namespace Duskroll.Benchmark;

/// <summary>Without arguments, measures the rendering of a battle, the gallery's battlefield and 300 widgets at each quality level; with
/// names, that of gallery pages. Prints processor time and the median of allocated bytes, which are also valid on a busy machine, and
/// frames per second, which aren't.
/// "--quality N" only measures one level. Other benchmarks and reports:
/// <code>
/// battle                  offline battles without a window
/// rooms                   battles on a room server
/// line                    the connection to the account server
/// accounts                the account server's requests
/// ranking                 leaderboards with many accounts
/// first                   delays in the first battle of a run
/// waits                   loading times of the game and its windows
/// maps                    win rates of each side, start and tank in each mode
/// balance                 win rates of cards, ammo and skills
/// tanks                   win rates within each tier
/// modes                   rewards of each mode
/// career [modes]          progress from the first tank to the last, also in each mode alone
/// beginners               how often newcomers of different skill win in each mode
/// offers                  offers that players see at home
/// crates                  average contents of crates
/// chances                 average winnings of draws and the tower
/// ordeal 60               kills a server, damages its files and fills its disk for an hour
/// presses 60 4            four simulated players press random controls for an hour; "presses 5 1 SEED" repeats a finding
/// home-twice 60 4         compares the open game with one that was just started, after each step of four players' evenings
/// battle-twice 60 2       battles with and without a lost connection from the same seed, and what a player then sees differently
/// </code></summary>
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
        if (PressBenchmark.Runs.Start(names) || HomeTwiceReport.Runs.Start(names) || BattleTwice.Runs.Start(names))
            return 0;
        if (names.Remove(CareerReport.Name))
        {
            CareerReport.Run(names);
            return 0;
        }
        if (names.Remove(BeginnerReport.Name))
        {
            BeginnerReport.Run(names);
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
        if (names.Remove(BalanceReport.Name))
        {
            BalanceReport.Run(names);
            return 0;
        }
        foreach (var name in new[] { FairnessReport.Maps, FairnessReport.Tanks })
        {
            if (!names.Remove(name))
                continue;
            FairnessReport.Run(name, names);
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

    /// <summary>Measures creating, laying out and painting a window of 300 widgets: the first time, and with cached glyphs.</summary>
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
