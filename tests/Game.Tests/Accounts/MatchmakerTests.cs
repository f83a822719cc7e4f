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

/// <summary>Players who look for a battle, and who else is in it.</summary>
public sealed class MatchmakerTests : AccountServerTest
{
    private static ModeData TeamBattle => Data.Modes.First(
        mode => mode is { GameMode: GameMode.DeathMatch, UnlockedLevel: null, Tournament: null, ClanWarSyncBattle: false });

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
        // Both ask before either waits: on a busy machine the first room might be gone by then.
        var ours = Client.FindMatch(mode, default);
        Assert.True(Answer(theirs).Success && Answer(ours).Success);
        Until(() => rooms.Count == 2);
        Assert.True(rooms[0].IsValid);
        Assert.Single(rooms.Select(room => (room.Host, room.Port, room.MapId)).Distinct());
        Assert.Contains(Data.Plays, play => play.ModeId == rooms[0].ModeId && play.MapSceneId == rooms[0].MapId);
        // It wasn't entered, so it has cost nothing.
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

    /// <summary>The rooms are a server of their own, which isn't there.</summary>
    [Fact]
    public void NobodyWaitsForABattleThatCantCome()
    {
        SignIn();
        using var rooms = new RemoteRooms(Server.Rooms, Folder);
        Assert.Throws<Refusal>(() => new Matchmaker(Server, rooms).Seek([Profile.Id], TeamBattle, Data.Plays));
    }

    /// <summary>Nobody has to fight against more than half of those who are in the battle.</summary>
    [Fact]
    public void SquadsOfThreeMakeRoomForOneMoreEach()
    {
        SignIn();
        var rooms = new ScriptedRooms();
        var matches = new Matchmaker(Server, rooms);
        // They have to look within the same moment.
        var squads = ((int[])[3, 3, 2, 1, 1])
            .Select(size => Enumerable.Range(0, size).Select(_ => SilentClient.Enter(Server).Client.AccountId).ToList()).ToList();
        foreach (var squad in squads)
            matches.Seek(squad, TeamBattle, Data.Plays.Where(play => play.Mode == TeamBattle).Take(1).ToList());
        FramesUntil(() => rooms.Opened.Count == 2);
        // Either can be the first to open.
        var seats = rooms.Opened.OrderByDescending(static seats => seats.Count).ToList();
        Assert.Equal([8, 2], seats.Select(static seats => seats.Count));
        Assert.Equal([3, 3, 1, 1], seats[0].GroupBy(static seat => seat.Squad == UniqueId.Empty ? seat.PublicId : seat.Squad)
            .Select(static squad => squad.Count()).OrderDescending());
    }

    /// <summary>A game that asks again and again, whoever plays it, has one battle wait for it.</summary>
    [Fact]
    public void ANewSearchClosesTheRoomThatNobodyEntered()
    {
        SignIn();
        using var rooms = new RoomServer(Server.Rooms, TimeProvider.System);
        var matches = new Matchmaker(Server, rooms);
        var (client, line) = SilentClient.Enter(Server);
        for (var search = 1; search <= 4; search++)
        {
            matches.Seek([client.AccountId], TeamBattle, Data.Plays.Where(play => play.Mode == TeamBattle).Take(1).ToList());
            FramesUntil(() => Told() == search);
        }
        FramesUntil(() => rooms.Count == 1);

        int Told()
        {
            lock (line.Told)
                return line.Told.Count(static route => route == "battle.start");
        }
    }

    /// <summary>Each of them would be a battle with its map. Who presses in haste waits for a moment, and is never refused.</summary>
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

    /// <summary>Whoever was on one of two maps last is sent to the other one, however often he asks.</summary>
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
            Change(player => player.Account.Battles.Insert(0, new() { modeId = fought.ModeId, mapId = fought.UniqueId }));
        }
        Assert.All(rooms.Zip(rooms.Skip(1)), pair => Assert.NotEqual(pair.First.MapId, pair.Second.MapId));
    }

    /// <summary>Only who believes that he has the fuel is sent to fetch his account: the game asks again by itself after that.</summary>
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
        // Who is taken for a bot is asked to prove that he is none.
        Change(player => player.Account.IsTakenForBot = true);
        Assert.True(Result(Client.FindMatch(TeamBattle.UniqueId, default)).Error.HasCustomError(HandlerErrorCode.BotFlag));
    }
}
