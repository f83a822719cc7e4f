/*
 * Checks the rankings of accounts against lists that are sorted in memory. Each test writes
 * accounts through AccountFile into a database in a temporary folder and reads places back, either
 * from AccountFile itself or from Standings, which merges the accounts with the simulated players
 * of Population. The test framework creates a new instance for each test, so no test finds
 * another's accounts. A test must close its database before Dispose deletes the folder, hence the
 * using declarations.
 */
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.LocalServer.Content;
using Microsoft.Data.Sqlite;

namespace Duskroll.Tests.Accounts;

public sealed class StandingsTests : IDisposable
{
    private const int Accounts = 60;

    private readonly string _folder = Directory.CreateTempSubdirectory("duskroll").FullName;

    private string FilePath => Path.Combine(_folder, AccountServer.FileName);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>A page of a ranking reads only its own rows, but has accounts and simulated players in one order.</summary>
    [Fact]
    public void EachPartOfAListIsThatOfTheWhole()
    {
        using var file = new AccountFile(FilePath);
        var time = new ManualTime();
        var now = time.GetUtcNow().UtcDateTime;
        var people = new Population(GameContent.Read(), PeoplePlan.Read(), now);
        // The simulated players are taken for the same moment that the standings get from the
        // clock, so both lists hold the same people.
        var (standings, others) = (new Standings(file, people, time), people.OfAllTime(now).ToList());
        var random = new Random(7);
        var own = new List<UniqueId>();
        for (var i = 0; i < Accounts; i++)
        {
            // Each account copies the score of a random simulated player. That makes ties between
            // the two kinds, where merging page by page could order them differently than the
            // whole list.
            var account =
                new Account { User = { publicId = UniqueId.Generate(), totalScore = (int)others[random.Next(others.Count)].Score } };
            own.Add(account.User.publicId);
            file.Write(UniqueId.Generate(), account.User.publicId, AccountFile.Pack(account), Standings.ScoresOf(account));
        }

        var whole = standings.OfAllTime(0, int.MaxValue);
        // Counting distinct ids means that an entry listed twice can't make up for one that is
        // missing.
        Assert.Equal(Accounts + others.Count, whole.Select(standing => standing.PublicId).Distinct().Count());
        // The sort is stable, so this demands only that scores never rise. Ties may stand in any
        // order here, but the pages below must repeat that order.
        Assert.Equal(whole.OrderByDescending(standing => standing.Score), whole);
        // Pages of 25 begin every 17 places, so they overlap and cut the list at changing points.
        // The bound lets a page begin beyond the end, where an empty one is expected.
        for (var first = 0; first < whole.Count + 10; first += 17)
            Assert.Equal(whole.Skip(first).Take(25), standings.OfAllTime(first, 25));
        // FindIndex counts from zero and the place from one, so the first of the list is expected
        // at place 1.
        Assert.All(
            own,
            id => Assert.Equal(
                (whole.FindIndex(standing => standing.PublicId == id) + 1, whole.Find(standing => standing.PublicId == id).Score),
                standings.FindOfAllTime(id)));
        Assert.Null(standings.FindOfAllTime(UniqueId.Generate()));
    }

    /// <summary>Each account's place is right while thousands of scores change and accounts come and go, and after a restart.</summary>
    [Fact]
    public void APlaceIsKnownAtAnyTime()
    {
        const string List = "iron:1:2900";
        var (random, scores) = (new Random(7), new Dictionary<UniqueId, int>());
        using (var file = new AccountFile(FilePath))
        {
            for (var i = 0; i < 3000; i++)
            {
                // About a third of the writes go to an account that exists already, which changes
                // its score instead of adding a row.
                var publicId = scores.Count > 0 && random.Next(3) == 0
                    ? scores.Keys.ElementAt(random.Next(scores.Count))
                    : UniqueId.Generate();
                var isLeaving = random.Next(10) == 0;
                // Only 200 different scores for far more accounts give many ties, which only the
                // id can order. An account that leaves gets a score here too, but it is removed
                // below and isn't written.
                scores[publicId] = random.Next(200);
                var document = AccountFile.Pack(new Account { User = { id = publicId, publicId = publicId } });
                // An account leaves the list by being written with no scores at all. Otherwise the
                // text is, for example, { "iron:1:2900": 57 }.
                file.Write(publicId, publicId, document, isLeaving ? "{}" : $$"""{ "{{List}}": {{scores[publicId]}} }""");
                if (isLeaving)
                    scores.Remove(publicId);
                // The result isn't compared here. The call makes lookups alternate with writes, so
                // a place that went stale in between would be noticed in Compare.
                file.Find(List, publicId);
            }
            Compare(file);
        }
        using var again = new AccountFile(FilePath);
        Compare(again);

        void Compare(AccountFile file)
        {
            // The rule for places: the higher score comes first, and among equals the lower id.
            var expected = scores.OrderByDescending(static person => person.Value).ThenBy(static person => person.Key)
                .Select(static person => new Standing(person.Key, person.Value)).ToList();
            Assert.Equal(expected, file.Rank(List));
            // The page holds places 1200 to 1299, so at least 1300 accounts must be left after the
            // loop.
            Assert.Equal(expected[1200..1300], file.Rank(List, 1200, 100));
            // Places are counted from zero here, unlike those of Standings.FindOfAllTime.
            Assert.All(expected.Index(), place => Assert.Equal((place.Index, place.Item.Score), file.Find(List, place.Item.PublicId)));
        }
    }

    /// <summary>An account that can't be parsed is left out of rankings without breaking them.</summary>
    [Fact]
    public void AnUnreadableAccountIsntFound()
    {
        using var file = new AccountFile(FilePath);
        var id = UniqueId.Generate();
        // The document breaks off inside a string, so parsing it fails. Find has to answer null
        // instead of passing the error on.
        file.Write(id, id, "{\"User\":{\"publicId\":\"x"u8.ToArray(), "{}");
        Assert.Null(new LiveAccounts(file).Find(id));
    }

    /// <summary>Databases from before places were stored are upgraded when they are opened.</summary>
    [Fact]
    public void AccountsFromBeforeArePlaced()
    {
        var account = new Account
        {
            User =
            {
                id = UniqueId.Generate(), publicId = UniqueId.Generate(), totalScore = 12, subLeague = "iron:1:2900", leagueScore = "7",
            },
            FormerSubLeague = "iron:1:2899", FormerLeagueScore = "0",
        };
        // Without pooling, the file is released as soon as the connection is disposed, before
        // AccountFile opens it.
        using (var old = new SqliteConnection($"Data Source={FilePath};Pooling=False"))
        {
            old.Open();
            using var command = old.CreateCommand();
            // The old table has no scores, so all places expected below can come only from the
            // document.
            command.CommandText = """
                CREATE TABLE accounts (id TEXT PRIMARY KEY, public_id TEXT NOT NULL UNIQUE, document BLOB NOT NULL);
                INSERT INTO accounts VALUES ($id, $public, $document);
                """;
            command.Parameters.AddWithValue("$id", account.User.id.ToString());
            command.Parameters.AddWithValue("$public", account.User.publicId.ToString());
            command.Parameters.AddWithValue("$document", AccountFile.Pack(account));
            command.ExecuteNonQuery();
        }
        // The first opening upgrades the file, and the second must find the same places in the
        // upgraded one.
        for (var opened = 0; opened < 2; opened++)
        {
            using var file = new AccountFile(FilePath);
            Assert.Equal([new(account.User.publicId, 12)], file.Rank("all"));
            // The week is the last part of the group's name, iron:1:2900, and the score is read
            // from the text "7".
            Assert.Equal((0, 7), file.Find("week 2900", account.User.publicId));
            // The player belongs to the group of a week without battles, but has no place in that week's ranking.
            Assert.Equal((0, 0), file.Find("iron:1:2899", account.User.publicId));
            Assert.Null(file.Find("week 2899", account.User.publicId));
        }
    }
}
