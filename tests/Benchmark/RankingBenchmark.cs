/*
 * Fills an account file with 100,000 players of one league, then times three leaderboards on a
 * server that reads it. A first server only supplies the name of a valid league; it must be closed
 * before Fill writes to the same file, and the second is opened after that. Measure lets one
 * player open a leaderboard repeatedly while Work sends another player's requests in parallel, so
 * that the longest of these shows how much a ranking holds up everyone else.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Server.Routes;
using Duskroll.Tests.Accounts;
using Reply = System.Threading.Tasks.Task<System.Text.Json.Nodes.JsonObject?>;

namespace Duskroll.Benchmark;

/// <summary>Opens all leaderboards on a server with many accounts, and measures how long another player has to wait meanwhile.</summary>
internal static class RankingBenchmark
{
    public const string Name = "ranking";

    private const int Accounts = 100_000;
    /// <summary>
    /// Repetitions of each measurement; half of it is the index of the median.
    /// </summary>
    private const int Rounds = 20;

    public static void Run()
    {
        // The error output is silenced during the run and restored at the end, so that the
        // servers' messages don't mix with the results.
        var (log, folder) = (Console.Error, Directory.CreateTempSubdirectory("duskroll"));
        Console.SetError(TextWriter.Null);
        var path = Path.Combine(folder.FullName, AccountServer.FileName);
        var data = GameContent.Read();
        string group;
        // The server assigns a league to a new player, and its name is then given to all generated
        // accounts.
        using (var server = new AccountServer(data, TimeProvider.System, path))
            group = server.Use(UniqueId.Generate(), static player => player.User.subLeague!).AsTask().GetAwaiter().GetResult();
        Fill(path, group);
        using (var server = new AccountServer(data, TimeProvider.System, path))
        {
            // Two players, because the waiting time is only meaningful for someone other than the
            // reader.
            var (reader, other) =
                (Shopper.Enter(server).AsTask().GetAwaiter().GetResult(), Shopper.Enter(server).AsTask().GetAwaiter().GetResult());
            // The part after the last colon is the week: "a:b:12" gives 12. Parsing throws if it
            // isn't a number.
            var week = int.Parse(group.Split(':')[^1]);
            // The same body serves the list and the place request, so it carries the league under
            // both keys.
            Measure(
                reader, other, "my league", MetagameHandler.GetUsersBetweenPositionsInLeagueRanking,
                UserHandler.GetUserPositionAndScoreInLeagueRanking,
                new() { ["league"] = group, ["leagueId"] = group });
            Measure(
                reader, other, "this week", MetagameHandler.GetUsersBetweenPositionsInWeeklyRanking,
                UserHandler.GetUserPositionAndScoreInWeeklyRanking,
                new() { ["week"] = week });
            Measure(
                reader, other, "best players", MetagameHandler.GetUsersBetweenPositionsInGlobalRanking,
                UserHandler.GetUserPositionAndScoreInGlobalRanking, []);
            reader.HangUp();
            other.HangUp();
        }
        Console.SetError(log);
        // Only possible after the server has been disposed and has let go of its file.
        folder.Delete(recursive: true);
    }

    /// <summary>Creates accounts in the same league, each as large as that of an experienced player.</summary>
    private static void Fill(string path, string group)
    {
        using var file = new AccountFile(path);
        var veteran = File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json"));
        // One account object is changed and packed again for each row, which saves reading the
        // profile 100,000 times. The fixed seed gives the same scores in each run.
        var (account, random) = (new Account { User = Json.Read<Players.Records.UserProfile>(veteran)! }, new Random(1));
        (account.User.id, account.User.subLeague) = (UniqueId.Generate(), group);
        for (var i = 0; i < Accounts; i++)
        {
            // A new public id keeps the rows apart. League scores have only 50,000 possible values
            // for 100,000 accounts, so the ranking must also cope with ties.
            account.User.publicId = UniqueId.Generate();
            (account.User.totalScore, account.User.leagueScore) = (random.Next(1_000_000), $"{random.Next(50_000)}");
            file.Write(UniqueId.Generate(), account.User.publicId, AccountFile.Pack(account), Standings.ScoresOf(account));
        }
    }

    private static void Measure(Shopper reader, Shopper other, string tab, string listRoute, string placeRoute, JsonObject about)
    {
        var times = new List<double>();
        using var end = new System.Threading.CancellationTokenSource();
        // Runs on another thread, since the loop below blocks this one.
        var waits = System.Threading.Tasks.Task.Run(() => Work(other, end.Token));
        for (var round = 0; round < Rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            // Times the whole sequence of requests that Read sends, not just the list.
            Read(reader, listRoute, placeRoute, about).GetAwaiter().GetResult();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // Stops the other player before the place is timed alone; a request already under way is
        // still completed, and its result is collected below.
        end.Cancel();
        var place = Stopwatch.GetTimestamp();
        for (var round = 0; round < Rounds; round++)
            reader.Ask(placeRoute, about.DeepClone().AsObject()).GetAwaiter().GetResult();
        // This is the mean of all rounds, whereas the next line prints the median: the eleventh of
        // twenty sorted times.
        Console.WriteLine($"{tab}: one's own place takes {Stopwatch.GetElapsedTime(place).TotalMilliseconds / Rounds:F1} ms");
        Console.WriteLine(
            $"{tab} among {Accounts:N0}: {times.Order().ElementAt(Rounds / 2):F0} ms in the median, {times.Max():F0} ms at most; "
            + $"another player waited {waits.GetAwaiter().GetResult():F0} ms at most");
    }

    /// <summary>The requests for one leaderboard: its first hundred rows, their players, and the player's own position.</summary>
    private static async Reply Read(Shopper reader, string listRoute, string placeRoute, JsonObject about)
    {
        // Works on a copy, as the bounds would otherwise remain in the body that later requests
        // share. Both bounds are inclusive, which makes 100 rows.
        var body = about.DeepClone().AsObject();
        (body["from"], body["to"]) = (0, 99);
        var list = await reader.Ask(listRoute, body) ?? throw new IOException("The server doesn't answer");
        // Takes the plain strings and wraps them anew, because a JsonNode can't belong to two
        // parents.
        var users =
            new JsonArray([.. list["ranking"]!.AsObject().Select(static place => (JsonNode)place.Value!["userId"]!.GetValue<string>())]);
        // A missing reply or list yields null, which also differs from 100 and throws, so an
        // incomplete leaderboard is never timed as a fast one. There must be at least 100
        // accounts.
        if (users.Count != 100
            || (await reader.Ask(
                MetagameHandler.GetUsersBasicInfoForRankings, new() { ["users"] = users }))?["users"]?.AsArray().Count != 100)
            throw new InvalidDataException("There are rows missing");
        return await reader.Ask(placeRoute, about.DeepClone().AsObject());
    }

    private static async System.Threading.Tasks.Task<double> Work(Shopper shopper, System.Threading.CancellationToken end)
    {
        var longest = 0d;
        // Sends one request after another, so a stall of the server appears as a single long wait.
        // The token is only checked between requests; the last one therefore still counts.
        for (var turn = 0; !end.IsCancellationRequested; turn++)
        {
            var start = Stopwatch.GetTimestamp();
            await shopper.Equip(turn);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return longest;
    }
}
