/*
 * Measures how fast an account server with a temporary database answers, and checks that no
 * purchase goes missing. Run puts the same server through all rounds in turn. In a timed round,
 * Ask lets its shoppers enter, times their requests and then compares what was paid with what was
 * received. Cut makes that comparison for purchases on lines that break, without timing them. Both
 * start their tasks through Wait, which blocks until the last one is done.
 */
using System.Diagnostics;
using System.Threading.Tasks;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;
using Duskroll.Tests.Accounts;

namespace Duskroll.Benchmark;

/// <summary>Load test of the account server with its database on disk: a single player, then many who buy and equip in parallel, with new
/// accounts and with old ones, then many whose connections are cut during purchases.</summary>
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
        // The block ends before the folder is deleted, so the server is disposed while its
        // database file still exists.
        using (var server = new AccountServer(GameContent.Read(), TimeProvider.System, Path.Combine(folder.FullName, "accounts.db")))
        {
            // The first thousands of requests run on code that isn't optimised yet.
            Ask(server, Players);
            Console.WriteLine($"one player: {Ask(server, 1)}");
            Console.WriteLine($"{Players} players at once: {Ask(server, Players)}");
            Console.WriteLine($"the same after a year: {Ask(server, Players, Age)}");
            Cut(server);
        }
        Console.SetError(log);
        folder.Delete(recursive: true);
    }

    /// <summary>Fills the mailbox and the battle history, which take up most of an old account.</summary>
    private static void Age(Player player)
    {
        for (var i = 0; i < 100; i++)
            Mailer.SendNotice(player, "events.seven-days");
        for (var i = 0; i < 20; i++)
        {
            player.Battles.Add(new()
            {
                matchResults = new()
                {
                    botsResults =
                    [
                        .. Enumerable.Range(0, 12).Select(static bot => new UserBattleHistory.Result
                        {
                            publicId = UniqueId.Generate(), result = new() { nickname = $"Bot {bot}" },
                        }),
                    ],
                },
            });
        }
    }

    private static string Ask(AccountServer server, int players, Action<Player>? prepare = null)
    {
        // Entering, and ageing the accounts, is over before the clock starts, so neither counts
        // towards the times.
        var shoppers = Wait(Enumerable.Range(0, players).Select(_ => Shopper.Enter(server, prepare).AsTask()));
        var (start, processor) = (Stopwatch.GetTimestamp(), ProcessorTime.OfAllThreads);
        var times = Wait(shoppers.Select(shopper => System.Threading.Tasks.Task.Run(() => Ask(shopper)))).SelectMany(t => t).Order()
            .ToList();
        var (seconds, work) = (Stopwatch.GetElapsedTime(start).TotalSeconds, (ProcessorTime.OfAllThreads - processor) / times.Count);
        var counts = Wait(shoppers.Select(shopper => shopper.Count().AsTask()));
        foreach (var shopper in shoppers)
            shopper.HangUp();
        // A round has a fixed number of purchases, so counts that agree but are too low are a loss
        // as well.
        var lost = counts.Count(count => count.Paid != count.Got || count.Paid != CutLines.Purchases);
        // One player gives 100 sorted times, so the 99th percentile is index 99, the slowest
        // request. For 200 players it is index 19,800 of 20,000.
        return $"{times.Count / seconds:F0} requests a second; {times[times.Count / 2]:F2} ms in the median, "
            + $"{times[times.Count * 99 / 100]:F2} ms at the 99th percentile; {work.TotalMilliseconds:F2} ms of processor each; "
            + $"{lost} lost something";
    }

    private static async System.Threading.Tasks.Task<List<double>> Ask(Shopper shopper)
    {
        var times = new List<double>();
        for (var i = 0; i < Requests; i++)
        {
            var start = Stopwatch.GetTimestamp();
            // Purchases are spread evenly among the requests. Their number has to divide Requests,
            // or the check in the caller fails: 3 would give a step of 33 and four purchases, at
            // 0, 33, 66 and 99.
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
            // Seeds run from 0 to 999 without repeating: the second batch has 50 to 99. A cut can
            // come at any purchase, so only paid and received are compared, not the total.
            wrong += Wait(Enumerable.Range(0, CutLinesAtOnce).Select(i =>
                System.Threading.Tasks.Task.Run(async () => await CutLines.BuyUntilCut(server, new Random(first + i)))))
                    .Count(count => count.Paid != count.Got);
        }
        Console.WriteLine($"{Cuts} lines cut in the middle of purchases: {wrong} accounts are wrong");
    }

    private static T[] Wait<T>(IEnumerable<System.Threading.Tasks.Task<T>> tasks) =>
        System.Threading.Tasks.Task.WhenAll(tasks).GetAwaiter().GetResult();
}
