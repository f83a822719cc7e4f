using System.Diagnostics;
using System.Threading.Tasks;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Tests.Accounts;

namespace Duskroll.Benchmark;

/// <summary>Load test of the account server with its database on disk: a single player, then many who buy and equip in parallel, then many
/// whose connections are cut during purchases.</summary>
internal static class AccountBenchmark
{
    public const string Name = "accounts";

    private const int Players = 200;
    private const int Requests = 100;
    private const int CutLinesAtOnce = 50;
    private const int Cuts = 1000;

    public static void Run()
    {
        var (log, folder) = (Console.Error, Directory.CreateTempSubdirectory("duskroll"));
        Console.SetError(TextWriter.Null);
        using (var server = new AccountServer(GameContent.Read(), TimeProvider.System, Path.Combine(folder.FullName, "accounts.db")))
        {
            // The first thousands of requests run on code that isn't optimised yet.
            Ask(server, Players);
            Console.WriteLine($"one player: {Ask(server, 1)}");
            Console.WriteLine($"{Players} players at once: {Ask(server, Players)}");
            Cut(server);
        }
        Console.SetError(log);
        folder.Delete(recursive: true);
    }

    private static string Ask(AccountServer server, int players)
    {
        var shoppers = Wait(Enumerable.Range(0, players).Select(_ => Shopper.Enter(server).AsTask()));
        var start = Stopwatch.GetTimestamp();
        var times = Wait(shoppers.Select(shopper => System.Threading.Tasks.Task.Run(() => Ask(shopper)))).SelectMany(t => t).Order()
            .ToList();
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        var counts = Wait(shoppers.Select(shopper => shopper.Count().AsTask()));
        foreach (var shopper in shoppers)
            shopper.HangUp();
        var lost = counts.Count(count => count.Paid != count.Got || count.Paid != CutLines.Purchases);
        return $"{times.Count / seconds:F0} requests a second; {times[times.Count / 2]:F2} ms in the median, {times[times.Count * 99 / 100]:F2} ms at the 99th percentile; {lost} lost something";
    }

    private static async System.Threading.Tasks.Task<List<double>> Ask(Shopper shopper)
    {
        var times = new List<double>();
        for (var i = 0; i < Requests; i++)
        {
            var start = Stopwatch.GetTimestamp();
            await (i % (Requests / CutLines.Purchases) == 0 ? shopper.BuyShells() : shopper.Equip(i));
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return times;
    }

    private static void Cut(AccountServer server)
    {
        var wrong = 0;
        for (var done = 0; done < Cuts; done += CutLinesAtOnce)
        {
            var first = done;
            wrong += Wait(Enumerable.Range(0, CutLinesAtOnce).Select(i =>
                System.Threading.Tasks.Task.Run(async () => await CutLines.BuyUntilCut(server, new Random(first + i)))))
                    .Count(count => count.Paid != count.Got);
        }
        Console.WriteLine($"{Cuts} lines cut in the middle of purchases: {wrong} accounts are wrong");
    }

    private static T[] Wait<T>(IEnumerable<System.Threading.Tasks.Task<T>> tasks) =>
        System.Threading.Tasks.Task.WhenAll(tasks).GetAwaiter().GetResult();
}
