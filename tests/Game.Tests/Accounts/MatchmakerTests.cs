using System.Net;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;

namespace Duskroll.Tests.Accounts;

/// <summary>Matchmaking for single players and squads.</summary>
public sealed class MatchmakerTests : AccountServerTest
{
    private static ModeData TeamBattle => Data.Modes.First(
        mode => mode is { GameMode: GameMode.DeathMatch, UnlockedLevel: null, Tournament: null, ClanWarSyncBattle: false });

    /// <summary>Only games on the server's machine fight on "this device"; the others read the server's address.</summary>
    [Theory]
    [InlineData("127.0.0.1", "This device")]
    [InlineData("192.168.0.7", "127.0.0.1")]
    public void AGameReadsOnWhichMachineItFights(string game, string read)
    {
        LeaveContext();
        var regions = SilentClient.Enter(Server, IPAddress.Parse(game)).Client.Handle(MetagameHandler.GetRoomAvailableRegions, [])
            .AsTask().GetAwaiter().GetResult();
        Assert.Equal(read, App.CommonLocalizedTexts.GetRegion(regions.First(static region => region.Value is JsonArray).Key));
    }

    [Fact]
    public void TwoGamesThatLookForTheSameModeMeetInOneRoom()
    {
        SignIn();
        var (mode, rooms) = (TeamBattle.UniqueId, new List<MetagameHandlerClient.RoomInfo>());
        Listen();
        Task<AsyncRoomResponse> theirs;
        using var other = new Host(Time);
        using (other.Enter())
        {
            App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
            App.Env.GUID = "";
            Answer(Client.Connect(App.Env));
            App.InitializeUserProfile(Answer(Client.GetUserProfile(Answer(Client.CreateUser())))!);
            Client.User = Profile;
            Listen();
            theirs = Client.FindMatch(mode, default);
        }
        // Both search before either waits for an answer: on a busy machine the first room might be closed by then.
        var ours = Client.FindMatch(mode, default);
        Assert.True(Answer(theirs).Success && Answer(ours).Success);
        Until(() => rooms.Count == 2);
        Assert.True(rooms[0].IsValid);
        Assert.Single(rooms.Select(room => (room.Host, room.Port, room.MapId)).Distinct());
        Assert.Contains(Data.Plays, play => play.ModeId == rooms[0].ModeId && play.MapSceneId == rooms[0].MapId);
        // Fuel is only charged when the player enters the battle.
        Assert.Equal(10, Kept().energy);

        T Answer<T>(Task<T> task)
        {
            Until(() => task.IsFinished);
            return task.Result;
        }

        void Until(Func<bool> condition) => FramesUntil(() =>
        {
            other.Step();
            return condition();
        });

        void Listen() => Client.EventPushReceived += (route, body) =>
        {
            if (route == "battle.start")
                rooms.Add(new(body!["action"]!.AsObject()));
        };
    }

    /// <summary>A game accepts datagrams only from the address that it sends its own to. The server has several, and its system answers
    /// from the one that is nearest to the game.</summary>
    [Fact]
    public void AGameIsSentToTheAddressThatAnswersIt()
    {
        var (client, line) = SilentClient.Enter(Server);
        line.LocalAddress = IPAddress.Parse("127.0.0.2");
        Server.Matches.Search([client.AccountId], TeamBattle, Data.Plays.Where(play => play.Mode == TeamBattle).Take(1).ToList());
        FramesUntil(() => line.Count("battle.start") == 1);
        Assert.Equal("127.0.0.1", (string?)line.Last("battle.start")!["action"]!["host"]);
    }

    /// <summary>Its router forwards the ports, so the server only knows an address that nobody reaches from outside.</summary>
    [Theory]
    [InlineData("203.0.113.5", "203.0.113.5")]
    [InlineData("203.0.113.5/elsewhere", "127.0.0.1")]
    [InlineData("::1", "127.0.0.1")]
    public void AGameOutsideTheNetworkIsSentToTheAddressThatItHasReached(string reached, string told)
    {
        var (client, line) = SilentClient.Enter(Server, reached: reached);
        Server.Matches.Search([client.AccountId], TeamBattle, Data.Plays.Where(play => play.Mode == TeamBattle).Take(1).ToList());
        FramesUntil(() => line.Count("battle.start") == 1);
        Assert.Equal(told, (string?)line.Greeting["httpHost"]);
        Assert.Equal(told, (string?)line.Last("battle.start")!["action"]!["host"]);
    }

    /// <summary>The server for the rooms can't be reached.</summary>
    [Fact]
    public void NobodyWaitsForABattleThatCantCome()
    {
        SignIn();
        using var rooms = new RemoteRooms(Server.Rooms, Folder);
        Assert.Throws<Refusal>(() => new Matchmaker(Server, rooms).Search([Profile.Id], TeamBattle, Data.Plays));
    }

    /// <summary>Nobody has to fight against more than half of those who are in the battle.</summary>
    [Fact]
    public void SquadsOfThreeMakeRoomForOneMoreEach()
    {
        SignIn();
        var rooms = new ScriptedRooms();
        var matches = new Matchmaker(Server, rooms);
        // All squads have to search at the same moment.
        var squads = ((int[])[3, 3, 2, 1, 1])
            .Select(size => Enumerable.Range(0, size).Select(_ => SilentClient.Enter(Server).Client.AccountId).ToList()).ToList();
        foreach (var squad in squads)
            matches.Search(squad, TeamBattle, Data.Plays.Where(play => play.Mode == TeamBattle).Take(1).ToList());
        FramesUntil(() => rooms.Opened.Count == 2);
        // Either room may open first.
        var seats = rooms.Opened.OrderByDescending(static seats => seats.Count).ToList();
        Assert.Equal([8, 2], seats.Select(static seats => seats.Count));
        Assert.Equal([3, 3, 1, 1], seats[0].GroupBy(static seat => seat.Squad == UniqueId.Empty ? seat.PublicId : seat.Squad)
            .Select(static squad => squad.Count()).OrderDescending());
    }

    /// <summary>The map may be the one on which a player has just fought.</summary>
    [Fact]
    public void WhoMeetsFightsOnAMapThatIsOpenToAll()
    {
        SignIn();
        var rooms = new ScriptedRooms();
        var matches = new Matchmaker(Server, rooms);
        var plays = Data.Plays.Where(static play => play.Mode == TeamBattle).DistinctBy(static play => play.MapSceneId).Take(2).ToList();
        var (veteran, beginner) = (SilentClient.Enter(Server).Client.AccountId, SilentClient.Enter(Server).Client.AccountId);
        Use(veteran, player => player.Battles.Insert(0, new() { modeId = plays[1].ModeId, mapId = plays[1].UniqueId }));
        matches.Search([veteran], TeamBattle, plays);
        matches.Search([beginner], TeamBattle, [plays[1]]);
        FramesUntil(() => !rooms.Opened.IsEmpty);
        Assert.Equal([plays[1].UniqueId], rooms.Plays);
        Assert.Equal(2, rooms.Opened.Single().Count);
    }

    /// <summary>Repeated searches leave one open room for each player.</summary>
    [Fact]
    public void ANewSearchClosesTheRoomThatNobodyEntered()
    {
        SignIn();
        using var rooms = new RoomServer(Server.Rooms, TimeProvider.System);
        var matches = new Matchmaker(Server, rooms);
        var (client, line) = SilentClient.Enter(Server);
        for (var search = 1; search <= 4; search++)
        {
            matches.Search([client.AccountId], TeamBattle, Data.Plays.Where(play => play.Mode == TeamBattle).Take(1).ToList());
            FramesUntil(() => Told() == search);
        }
        FramesUntil(() => rooms.Count == 1);

        int Told()
        {
            lock (line.Told)
                return line.Told.Count(static route => route == "battle.start");
        }
    }

    /// <summary>Searches are rate-limited, since each opens a room with its map. One over the limit is delayed, not refused.</summary>
    [Fact]
    public void WhoAsksOnAndOnOpensFewRooms()
    {
        var rooms = new ScriptedRooms();
        using var server = new AccountServer(Data, Time, Path.Combine(Folder, "asked.db"), rooms: _ => rooms);
        var (client, start) = (SilentClient.Enter(server).Client, Time.GetUtcNow());
        for (var search = 1; search <= 30; search++)
        {
            var wish = new JsonObject { ["modeId"] = $"{TeamBattle.UniqueId}", ["energy"] = 10 };
            var answer = client.Handle(MetagameHandler.GetRoomServer, wish).AsTask();
            while (!answer.IsCompleted)
            {
                Host.WaitForWork(TimeSpan.FromMilliseconds(1));
                Frame(0.1);
            }
            Assert.True((bool?)answer.Result["success"]);
            FramesUntil(() => rooms.Opened.Count == search);
        }
        Assert.True(Time.GetUtcNow() - start > TimeSpan.FromMinutes(1));
    }

    /// <summary>With two maps to choose from, the player is sent to the one that wasn't the last.</summary>
    [Fact]
    public void TheNextBattleIsOnAnotherMap()
    {
        SignIn();
        IReadOnlyList<PlayData> open = [];
        Change(player => open = player.RequirePlays(TeamBattle));
        Assert.Equal(["Team Battle at Quarry Nine", "Team Battle at Harvest Ridge"], open.Select(static play => ((DataRecord)play).Name));
        var rooms = new List<MetagameHandlerClient.RoomInfo>();
        Client.EventPushReceived += (route, body) =>
        {
            if (route == "battle.start")
                rooms.Add(new(body!["action"]!.AsObject()));
        };
        for (var battle = 1; battle <= 6; battle++)
        {
            Assert.True(Result(Client.FindMatch(TeamBattle.UniqueId, default)).Success);
            FramesUntil(() => rooms.Count == battle);
            var fought = open.First(play => play.MapSceneId == rooms[^1].MapId);
            Change(player => player.Battles.Insert(0, new() { modeId = fought.ModeId, mapId = fought.UniqueId }));
        }
        Assert.All(rooms.Zip(rooms.Skip(1)), pair => Assert.NotEqual(pair.First.MapId, pair.Second.MapId));
    }

    /// <summary>The client is told to fetch the profile only if it believes to have enough fuel, since it repeats the search after
    /// that.</summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(0, false)]
    public void WithoutFuelThereIsNoBattle(int believed, bool hasToFetch)
    {
        SignIn();
        Change(player => (player.User.energy, player.User.nextEnergy) = (0, player.Now.AddHours(1)));
        Profile.Energy = believed;
        var answer = Result(Client.FindMatch(TeamBattle.UniqueId, default));
        Assert.Equal((false, hasToFetch), (answer.Success, answer.Error.IsMismatch()));
    }

    [Fact]
    public void AVipFightsForLess()
    {
        SignIn();
        Change(player =>
        {
            player.AddVipTime(TimeSpan.FromDays(1));
            player.User.energy = player.FuelFor(TeamBattle.UniqueId);
        });
        Fetch();
        Assert.True(Result(Client.FindMatch(TeamBattle.UniqueId, default)).Success);
    }

    [Fact]
    public void WhatIsLockedCantBeFought()
    {
        SignIn();
        var locked = Data.Modes.First(mode => mode.UnlockedLevel is { Level: > 3 });
        Assert.False(Result(Client.FindMatch(locked.UniqueId, default)).Success);
        Assert.False(
            Result(Client.FindMatch(TeamBattle.UniqueId, Data.Maps.First(map => map.UnlockedLevel is { Level: > 3 }).UniqueId)).Success);
        // Players suspected of being bots have to solve a captcha first.
        Change(player => player.Account.IsTakenForBot = true);
        Assert.True(Result(Client.FindMatch(TeamBattle.UniqueId, default)).Error.HasCustomError(HandlerErrorCode.BotFlag));
    }
}
