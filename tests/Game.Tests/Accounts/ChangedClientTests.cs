using System.Net;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Metadata = Duskroll.Players.Records.Clans.Metadata;

namespace Duskroll.Tests.Accounts;

/// <summary>Requests from manipulated clients.</summary>
public sealed class ChangedClientTests : AccountServerTest
{
    private readonly AccountServer _server;

    public ChangedClientTests() =>
        _server = new AccountServer(Data, Time, Path.Combine(Folder, "asked.db"), rooms: _ => new ScriptedRooms { IsThere = false });

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    /// <summary>Sends malformed arguments to each route: they are refused or ignored, and none of them is stored.</summary>
    [Fact]
    public void NothingThatIsAskedMakesTheServerFail()
    {
        LeaveContext();
        var (client, _) = SilentClient.Enter(_server);
        Use(client, static player =>
        {
            Veteran.Become(player);
            (player.User.hardCurrency, player.User.softCurrency) = (1 << 28, 1 << 28);
        });
        var size = SizeOf(client);
        var somebody = Enumerable.Repeat(_server.People.All[0].PublicId, 100);
        var questions = new RandomRequests(Data, client, new RandomSource(12), somebody) { WrongOneOf = 3 };
        var failed = new SortedSet<string>();
        for (var turn = 0; turn < 100 * RandomRequests.Routes; turn++)
        {
            try
            {
                questions.Ask(Time, turn % RandomRequests.Routes);
            }
            catch (Exception e)
            {
                failed.Add(
                    $"{e.GetType().Name} "
                    + e.StackTrace?.Split('\n').FirstOrDefault(static line => line.Contains("Duskroll", StringComparison.Ordinal))?.Trim());
            }
        }
        Assert.True(failed.Count == 0, string.Join('\n', failed));
        // More than half of this are opened crates that the client never acknowledges.
        Assert.InRange(SizeOf(client) - size, -size, 80_000);
    }

    /// <summary>Opened crates are kept until the game has shown them, which a changed one never does.</summary>
    [Fact]
    public void CratesThatAreNeverShownDontFillAnAccount()
    {
        LeaveContext();
        var ((client, _), kept) = (SilentClient.Enter(_server), 0);
        for (var day = 0; day < 365; day++)
        {
            Use(client, static player => player.Open(player.Data.Chests[0]));
            Use(client, player =>
            {
                player.HoldUnseenCrates();
                kept = player.Account.PaidCrates.Count;
            });
        }
        Assert.InRange(kept, 1, 100);
    }

    /// <summary>Other players and battles need the server's time, too. Leaving and coming back doesn't help.</summary>
    [Fact]
    public void WhoAsksWithoutEndWaits()
    {
        LeaveContext();
        var (client, _) = SilentClient.Enter(_server, IPAddress.Parse("203.0.113.7"));
        var answers = Enumerable.Range(0, 1000).Select(_ => client.Handle(MetagameHandler.GetUserSlots, []).AsTask()).ToList();
        Assert.Equal(600, answers.Count(static answer => answer.IsCompletedSuccessfully));
        client.End();
        Time.Advance(1);
        Assert.All(answers.Skip(600), static answer => Assert.Empty(answer.Result));
    }

    /// <summary>Requests cost the sender nothing, so a log line for each would fill the disk.</summary>
    [Fact]
    public void LogLinesForRefusedRequestsAreLimited() => Complete(async () =>
    {
        var ((client, _), route, lines) = (SilentClient.Enter(_server), $"nobody.answers{UniqueId.Generate()}", 0);
        void Count(Log.Level level, string text) => lines += text.Contains(route, StringComparison.Ordinal) ? 1 : 0;
        Log.Written += Count;
        for (var i = 0; i < 1000; i++)
            Assert.Equal(404, (int)(await client.Handle(route, []))["code"]!);
        Log.Written -= Count;
        Assert.InRange(lines, 1, 50);
    });

    /// <summary>Random requests gain no more than what any new player gets, and no answer contains another player's private id, which is
    /// enough to sign in.</summary>
    [Fact]
    public void AskingAloneMakesNobodyRichOrAnotherPlayer()
    {
        LeaveContext();
        var ((client, line), (other, _)) = (SilentClient.Enter(_server), SilentClient.Enter(_server));
        var (own, others) = (Use(client, static _ => { }).publicId, Use(other, static _ => { }).publicId);
        var (questions, answers) = (new RandomRequests(
            Data, client, new RandomSource(5), [own, others]), new RandomRequests(Data, other, new RandomSource(6), [own, others]));
        for (var turn = 0; turn < 15_000; turn++)
        {
            var (route, answer) = questions.Ask(Time);
            Assert.False(answer.Contains(other.AccountId.ToString(), StringComparison.Ordinal), route);
            if (turn % 5 == 0)
                answers.Ask(Time);
        }
        Assert.DoesNotContain(line.Bodies, body => body.Contains(other.AccountId.ToString(), StringComparison.Ordinal));
        var user = Use(client, static _ => { });
        Assert.InRange(user.hardCurrency, 0, 100);
        Assert.InRange(user.softCurrency, 0, 5000);
        Assert.InRange(user.totalBattles, 0, 10);
        Assert.Single(user.duroz!);
    }

    /// <summary>Data that the client reports is only stored where the server can't know it, and is limited there.</summary>
    [Fact]
    public void AnAccountGrowsOnlyByWhatHappensToIt()
    {
        SignIn();
        var (before, filler) = (Size(), new string('x', 100_000));
        for (var i = 0; i < 30; i++)
        {
            Time.Offset += TimeSpan.FromMinutes(2);
            Profile.PacksStates =
                Enumerable.Range(0, 1000).ToDictionary(_ => UniqueId.Generate(), static _ => new UserProfile.AdState { cycleCount = 7 });
            Settle();
            Profile.ActivityLogs =
                new() { activityLogs = new() { ["hardDouble"] = [new() { startAt = $"{i}{filler}" }], [$"{i}"] = [new()] } };
            Result(Client.SyncActivityLogs(null));
            var result = new MatchEndUserInfo { UserId = Profile.Id, Kills = i }.CreatePlayerJson();
            result["more"] = filler;
            Result(Client.OfflineMatchEnd(result));
        }
        Assert.InRange(Size() - before, 0, 20_000);

        // A limit for the whole account catches everything else.
        Assert.Throws<Refusal>(() => Change(player => player.Account.SentLetters.Add(new string('x', 2_000_000))));

        int Size()
        {
            var size = 0;
            Change(player => size = AccountFile.Pack(player.Account).Length);
            return size;
        }
    }

    /// <summary>New accounts are limited for each address, with room for several players behind one router. Existing accounts can sign in
    /// from anywhere.</summary>
    [Fact]
    public void NobodyFillsTheDiskWithNewAccounts() => Complete(async () =>
    {
        var (door, other) = (IPAddress.Parse("192.168.0.7"), IPAddress.Parse("192.168.0.8"));
        var clients = Enumerable.Range(0, 70).Select(_ => SilentClient.Enter(_server, door).Client).ToList();
        var codes = new List<int>();
        foreach (var client in clients)
            codes.Add((int?)(await client.Handle("metagame.userHandler.getInventory", []))["code"] ?? 200);
        Assert.Equal((60, 10), (codes.Count(static code => code == 200), codes.Count(static code => code == 400)));
        Assert.Null((await clients[0].Handle("metagame.userHandler.getInventory", []))["code"]);
        Assert.Null((await SilentClient.Enter(_server, other).Client.Handle("metagame.userHandler.getInventory", []))["code"]);
    });

    /// <summary>Without a sign-in only the routes that lead to one answer. Signed-in clients get each player and legion once, however often
    /// they list it.</summary>
    [Fact]
    public void WhoIsNotSignedInLearnsNothingOfAnybody() => Complete(async () =>
    {
        var open = new List<string>();
        foreach (var route in RouteTable.Names)
        {
            var answer = await SilentClient.Call(_server).Handle(route, []);
            if ((string?)answer["error"]?["error"] != "Nobody is signed in")
                open.Add(route);
        }
        Assert.Equal([MetagameHandler.GetMetadataHash, MetagameHandler.GetRoomAvailableRegions, UserHandler.CreateUser], open.Order());

        var (somebody, legion) = (_server.People.All[0].PublicId, _server.Legions.Ranked()[0].Id);
        var body = new JsonObject
        {
            ["users"] = Json.Write(Enumerable.Repeat(somebody, 100)), ["clanIds"] = Json.Write(Enumerable.Repeat(legion, 100)),
        };
        var client = SilentClient.Enter(_server).Client;
        Assert.Single((await client.Handle(MetagameHandler.GetUsersBasicInfoForRankings, body))["users"]!.AsArray());
        Assert.Single((await client.Handle(ClanHandler.ListClansSummaries, body))["clans"]!.AsArray());
    });

    /// <summary>A client with another protocol version could sign in but enter no battle, so it is asked to update.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(ProtocolVersion.Current - 1)]
    [InlineData(ProtocolVersion.Current + 1)]
    public void AGameOfAnotherVersionIsSentAway(int? protocol) => Complete(async () =>
    {
        var client = SilentClient.Call(_server);
        var greeting = client.Greet(new() { ["userId"] = UniqueId.Generate().ToString(), ["protocol"] = protocol });
        Assert.Equal(("update_available", ProtocolVersion.Current), ((string?)greeting["status"], (int)greeting["protocol"]!));
        Assert.Null(greeting["accessToken"]);
        Assert.Equal("Nobody is signed in", (string?)(await client.Handle(UserHandler.GetUser, []))["error"]?["error"]);
    });

    /// <summary>Names need visible characters, descriptions are cleaned, and invitations are limited, since each answer about a legion
    /// contains them all.</summary>
    [Fact]
    public void ALegionHasANameAndInvitesNoCrowds()
    {
        var (client, _) = SilentClient.Enter(_server);
        Use(client, player =>
        {
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
            var about = new Metadata
            {
                icon = new() { background = Data.ClanBadgeBackgrounds[0].UniqueId, pattern = Data.ClanBadgePatterns[0].UniqueId },
                minimumRank = Data.Ranks[0].UniqueId,
            };
            Assert.Throws<Refusal>(() => _server.Legions.Found(player, "\u200B\u200B\u200B\u200B", 0, about));
            about.description = "We \u202Eturn\u200B\u001b[31m\nback ";
            var legion = _server.Legions.Found(player, "Locksmiths", 0, about);
            Assert.Equal("We turn [31m back", legion.Description);
            var alone = _server.People.All.Where(somebody => _server.Legions.Of(somebody.PublicId) == null).ToList();
            foreach (var somebody in alone.Take(55))
                _server.Legions.Invite(player, legion.Id, somebody.PublicId);
            Assert.Equal(50, _server.Legions.Find(legion.Id)!.Invitations.Count);
            // Each invitation is pushed to all members.
            Assert.Throws<Refusal>(() => alone.ForEach(somebody => _server.Legions.Invite(player, legion.Id, somebody.PublicId)));
        });
    }

    /// <summary>Clients are disconnected when their waiting requests take too much memory, by number or by size: empty lists take forty
    /// times as much memory once they are parsed.</summary>
    [Theory]
    [InlineData(201, 0)]
    [InlineData(1, 80_000)]
    public void WhoAsksOnAndOnIsCutOff(int requests, int lists)
    {
        var shopper = Shopper.Enter(_server).AsTask().GetAwaiter().GetResult();
        var end = HoldAnswers(_server, _server.PlayerIds.Single());
        var answers = Enumerable.Range(0, requests).Select(_ => shopper.Ask(UserHandler.GetUser, new()
        {
            ["more"] = new JsonArray([.. Enumerable.Range(0, lists).Select(static _ => new JsonArray())]),
        })).ToList();
        FramesUntil(() => answers.TrueForAll(static answer => answer.IsCompleted));
        end.Set();
        Assert.All(answers, static answer => Assert.Null(answer.Result));
    }

    /// <summary>A claim is retried while its battle isn't reported yet. A client that sends hundreds without a battle would keep the server
    /// busy long after it has gone.</summary>
    [Fact]
    public void FewRequestsAreRetriedAndNoneOfAClosedConnection() => Complete(async () =>
    {
        var (client, _) = SilentClient.Enter(_server);
        var place = Data.AdsPlacements.First(static place => place.DoublesBattle).UniqueId;
        var answers = Enumerable.Range(0, 20)
            .Select(_ => client.Handle(UserHandler.GetExtraBattleReward, new() { ["adid"] = $"{place}", ["scoreToGive"] = 1 }).AsTask())
            .ToList();
        Assert.InRange(answers.Count(static answer => !answer.IsCompleted), 2, 10);
        client.End();
        Time.Advance(TimeSpan.FromSeconds(0.2));
        await System.Threading.Tasks.Task.WhenAll(answers).WaitAsync(TimeSpan.FromMinutes(1));
    });

    /// <summary>After a lost connection the client sends many requests at once, which must not disconnect it.</summary>
    [Fact]
    public void AGameThatIsBackMayAskForMuchAtOnce()
    {
        var shopper = Shopper.Enter(_server).AsTask().GetAwaiter().GetResult();
        var somebody = Json.Write(_server.People.All.Take(100).Select(static person => person.PublicId).ToList());
        var answers = Enumerable.Range(0, 150)
            .Select(_ => shopper.Ask(MetagameHandler.GetUsersBasicInfoForRankings, new() { ["users"] = somebody!.DeepClone() })).ToList();
        FramesUntil(() => answers.TrueForAll(static answer => answer.IsCompleted));
        Assert.All(answers, static answer => Assert.Equal(100, answer.Result!["users"]!.AsArray().Count));
    }

    private int SizeOf(Client client)
    {
        var size = 0;
        Use(client, player => size = AccountFile.Pack(player.Account).Length);
        return size;
    }

    private UserProfile Use(Client client, Action<Player> change) => _server.Use(client.AccountId, player =>
    {
        change(player);
        return player.User;
    }).AsTask().GetAwaiter().GetResult();
}
