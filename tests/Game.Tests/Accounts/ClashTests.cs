using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Tests.Rooms;

namespace Duskroll.Tests.Accounts;

/// <summary>Common battles of legion wars, beside everything else that their players can fight, with the rooms in a server of their
/// own.</summary>
public sealed class ClashTests : AccountServerTest
{
    private static readonly ModeData _mode = Data.Modes.First(
        mode => mode is { GameMode: GameMode.DeathMatch, UnlockedLevel: null, Tournament: null, ClanWarSyncBattle: false });

    private RoomHost? _rooms;
    private UniqueId _legion;

    /// <summary>No player enters the battle in time. Until it is over they count as fighting and get no notice that would make the client
    /// reconnect; then the lobby opens again.</summary>
    [Fact]
    public void AClashThatNobodyEntersLeavesTheWarOpen()
    {
        var (client, line) = EnterWar(1)[0];
        Ask(client, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => line.Count("syncBattle.start") == 1 && Lobby(line).isFought);
        Assert.True(IsFighting(client));
        Assert.NotNull(Reply(client, BattleHandler.JoinSyncBattleLobby)["error"]);
        Ask(client, MetagameHandler.GetNewPlayerScoreActivity);
        Assert.Equal(0, line.Count("game.newVersion"));
        Server.AnnounceNewVersion();
        PassUntil(() => !Lobby(line).isFought);
        Assert.False(IsFighting(client));
        FramesUntil(() => line.Count("game.newVersion") == 1);
        Ask(client, BattleHandler.JoinSyncBattleLobby);

        static bool IsFighting(Client client) => (bool)Ask(client, BattleHandler.IsFighting)["isFighting"]!;
    }

    /// <summary>Joining a full lobby again succeeds for players who are in it, since clients repeat requests.</summary>
    [Fact]
    public void WhoIsInAFullLobbyFindsBack()
    {
        var players = EnterWar(5).ConvertAll(static player => player.Client);
        players[..^1].ForEach(static player => Ask(player, BattleHandler.JoinSyncBattleLobby));
        Assert.NotNull(Reply(players[^1], BattleHandler.JoinSyncBattleLobby)["error"]);
        Ask(players[0], BattleHandler.JoinSyncBattleLobby);
    }

    /// <summary>A line that breaks for a moment must not cost the legion a fighter.</summary>
    [Fact]
    public void WhoIsBackSoonIsStillInTheLobby()
    {
        var players = EnterWar(2);
        players.ForEach(static player => Ask(player.Client, BattleHandler.JoinSyncBattleLobby));
        var gone = players[1].Client;
        gone.End();
        Frame(2);
        var (_, line) = SilentClient.Enter(Server, id: gone.AccountId);
        PassUntil(() => line.Count("syncBattle.start") == 1);
    }

    /// <summary>A line that breaks again and again: half a minute after the first time the player is away once more, but not for
    /// long.</summary>
    [Fact]
    public void APlaceIsLostAfterOneLongAbsenceNotAfterSeveralShortOnes()
    {
        var players = EnterWar(2);
        var ((leader, line), (mate, _)) = (players[0], players[1]);
        Gather(leader, mate);
        mate.End();
        Frame(10);
        SilentClient.Enter(Server, id: mate.AccountId).Client.End();
        Frame(21);
        Frames(20);
        Assert.Equal(2, Members(line).Count);
        Frame(10);
        FramesUntil(() => Members(line).Count == 1);
    }

    /// <summary>When a squad's leader starts a battle, a mate who fights in a clash stays there: leaving would cost the legion
    /// points.</summary>
    [Fact]
    public void ASquadsLeaderTakesNobodyOutOfAClash()
    {
        var players = EnterWar(2);
        var ((leader, ledLine), (mate, line)) = (players[0], players[1]);
        var squad = Gather(leader, mate);
        Ask(mate, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => line.Count("syncBattle.start") == 1);
        var tank = Host.Scenes.Current.Add(new ScriptedPlayer(
            (int)line.Last("syncBattle.start")!["action"]!["port"]!, mate.PublicId, mate.AccessToken));
        tank.StartClient();
        FramesUntil(() => tank.IsIn);
        Ask(leader, BattleHandler.GetRoomServer, ("partyId", squad), ("expectedEnergy", 10));
        FramesUntil(() => ledLine.Count("battle.start") == 1);
        Frames(200);
        Assert.Equal((0, true), (line.Count("battle.start"), tank.Connection is { }));
    }

    [Fact]
    public void WhoJoinsASquadIsNotCalledToTheClash()
    {
        var players = EnterWar(2);
        var ((leader, _), (mate, line)) = (players[0], players[1]);
        Ask(mate, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => Lobby(line).lobby!.players!.Count > 1);
        var squad = Gather(leader, mate);
        Assert.Empty(Lobby(line).lobby!.players!);
        Ask(leader, BattleHandler.GetRoomServer, ("partyId", squad), ("expectedEnergy", 10));
        PassUntil(() => line.Count("battle.start") == 1);
        var end = Time.GetUtcNow().AddSeconds(40);
        PassUntil(() => Time.GetUtcNow() > end);
        Assert.Equal(0, line.Count("syncBattle.start"));
    }

    /// <summary>The clash has called its players, and their games count down. His defeat would count for the legion that he has left. Once
    /// it's over, it is no longer mentioned.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoIsThrownOutWhileAClashBeginsStaysOut(bool isOver)
    {
        var players = EnterWar(2);
        var (owner, (mate, line)) = (players[0].Client, players[1]);
        Ask(mate, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => line.Count("syncBattle.start") == 1 && (!isOver || !Lobby(line).isFought));
        Ask(owner, ClanHandler.KickMember, ("clanId", _legion), ("playerId", mate.PublicId));
        Assert.Equal(isOver ? 0 : 1, line.Count("battle.start"));
        if (isOver)
            return;
        Assert.NotNull(line.Last("battle.start")!["action"]!["error"]);
        var tank = Host.Scenes.Current.Add(new ScriptedPlayer(
            (int)line.Last("syncBattle.start")!["action"]!["port"]!, mate.PublicId, mate.AccessToken));
        tank.StartClient();
        FramesUntil(() => _rooms!.Rooms.Count == 0);
        Assert.False(tank.IsIn);
    }

    /// <summary>A player joins a squad while his clash counts down, or the clash's lobby in the moment in which his squad is called. Either
    /// would take him out of the battle that he fights.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoFightsWaitsForNoOtherBattle(bool isClash)
    {
        var players = EnterWar(2);
        var ((leader, _), (mate, line)) = (players[0], players[1]);
        var call = isClash ? "syncBattle.start" : "battle.start";
        if (isClash)
            Ask(mate, BattleHandler.JoinSyncBattleLobby);
        else
            Ask(leader, BattleHandler.GetRoomServer, ("partyId", Gather(leader, mate)), ("expectedEnergy", 10));
        PassUntil(() => line.Count(call) == 1);
        if (isClash)
            Gather(leader, mate);
        else
            Ask(mate, BattleHandler.JoinSyncBattleLobby);
        Assert.True(IsWaiting());
        var tank = Host.Scenes.Current.Add(new ScriptedPlayer((int)line.Last(call)!["action"]!["port"]!, mate.PublicId, mate.AccessToken));
        tank.StartClient();
        FramesUntil(() => tank.IsIn);
        // A lobby would close by itself some time later.
        var end = Time.GetUtcNow().AddSeconds(20);
        FramesUntil(() => !IsWaiting() || Time.GetUtcNow() > end);
        Assert.False(IsWaiting());

        bool IsWaiting() => isClash
            ? Members(line).Exists(member => member.publicId == mate.PublicId)
            : Lobby(line).lobby!.players!.Exists(player => player.publicId == mate.PublicId);
    }

    /// <summary>He couldn't connect to the room. Until the clash was over, his game would lead to the lobby instead of other
    /// battles.</summary>
    [Fact]
    public void WhoDoesNotReachHisClashLeavesTheLobby()
    {
        var (client, line) = EnterWar(1)[0];
        Ask(client, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => line.Count("syncBattle.start") == 1);
        Assert.Contains(Lobby(line).lobby!.players!, player => player.publicId == client.PublicId);
        Ask(client, BattleHandler.LeaveSyncBattleLobby);
        Assert.Empty(Lobby(line).lobby!.players!);
    }

    /// <summary>A mate who leaves during the search isn't called, or the client would enter that battle even from another squad.</summary>
    [Theory]
    [InlineData(BattleHandler.LeaveParty)]
    [InlineData(ClanHandler.LeaveClan)]
    public void WhoLeavesASquadThatLooksForABattleIsNotCalledToIt(string way)
    {
        var players = EnterWar(3);
        var ((leader, ledLine), (mate, line)) = (players[0], players[1]);
        var squad = Gather(leader, mate);
        Ask(leader, BattleHandler.GetRoomServer, ("partyId", squad), ("expectedEnergy", 10));
        Ask(mate, way, ("partyId", squad), ("clanId", _legion));
        PassUntil(() => ledLine.Count("battle.start") == 1);
        Frames(200);
        Assert.Equal(0, line.Count("battle.start"));
    }

    /// <summary>The answer to a request may be older than a squad update that was pushed meanwhile, and must not replace it.</summary>
    [Fact]
    public void WhatAGameHearsLastOfItsSquadIsTrue()
    {
        var players = EnterWar(2);
        var ((leader, line), (mate, _)) = (players[0], players[1]);
        var squad = Gather(leader, mate);
        LeaveContext();
        leader.Handle(BattleHandler.UpdateEquippedPowerUps, new() { ["partyId"] = $"{squad}" }).AsTask().GetAwaiter().GetResult();
        Ask(mate, BattleHandler.ChangeStateOnParty, ("partyId", squad), ("ready", true), ("expectedEnergy", 10));
        leader.Answered();
        Assert.True(Members(line)[1].ready);
    }

    /// <summary>Changing to a mode that costs more fuel resets the mates' ready state, since they agreed to the lower price.</summary>
    [Fact]
    public void WhoWasReadyForLessFuelIsAskedAgain()
    {
        var players = EnterWar(2);
        var ((leader, line), (mate, _)) = (players[0], players[1]);
        var squad = Gather(leader, mate);
        Use(leader.AccountId, static player => player.User.levelId = Data.PlayerLevels[^1].UniqueId);
        var (cheap, dear) = (_mode, Data.Modes.First(static mode => mode is { IsTeam: true, EnergyCost: > 1, Tournament: null }));
        Ask(mate, BattleHandler.ChangeStateOnParty, ("partyId", squad), ("ready", true), ("expectedEnergy", 10));
        var isReady = new List<bool>();
        foreach (var mode in (ModeData[])[cheap, dear])
        {
            Ask(leader, BattleHandler.UpdatePartyMap, ("partyId", squad), ("modeId", mode.UniqueId));
            isReady.Add(Members(line)[1].ready);
        }
        Assert.Equal([true, false], isReady);
        Assert.True(Members(line)[0].ready);
    }

    /// <summary>The client asks every ten seconds whether the leader is still online; the leader is told who is waiting.</summary>
    [Fact]
    public void TheLeaderHearsWhoWaitsForHim()
    {
        var players = EnterWar(2);
        var ((leader, line), (mate, _)) = (players[0], players[1]);
        Assert.False((bool)Ask(mate, BattleHandler.IsMateAway, ("mateId", leader.PublicId))["isAway"]!);
        Assert.Equal($"{mate.PublicId}", (string?)line.Last("party.awaited")!["by"]);
    }

    /// <summary>A player who searches for a battle while the clash opens ends up in only one room, or the same power-up card could be used
    /// in both.</summary>
    [Fact]
    public void WhoLooksForABattleWhileTheClashOpensHasOne()
    {
        var (client, line) = EnterWar(1)[0];
        Ask(client, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => Lobby(line).isFought);
        var start = Time.GetUtcNow();
        for (var search = 1; search <= 3; search++)
        {
            Ask(client, MetagameHandler.GetRoomServer, ("modeId", _mode.UniqueId), ("energy", 10));
            FramesUntil(() => line.Count("battle.start") == search);
        }
        FramesUntil(() => _rooms!.Rooms.Count == 1);
        // An empty room would close by itself after a minute.
        Assert.InRange((Time.GetUtcNow() - start).TotalSeconds, 0, 50);
    }

    /// <summary>Two rooms may be opened for one player at the same time; the first one is closed.</summary>
    [Fact]
    public void TheLaterCallCounts()
    {
        var (client, _) = EnterWar(1)[0];
        var (play, start) = (Data.Plays.First(static play => play.Mode == _mode), Time.GetUtcNow());
        var seat = Use(client.AccountId, player => player.TakeSeat(_mode, default, ""));
        var rooms = Enumerable.Range(0, 2).Select(_ => Server.OpenRoom(play.UniqueId, [seat], []).GetAwaiter().GetResult()).ToList();
        foreach (var room in rooms)
            Server.Matches.Call(client.AccountId, "battle.start", play, room);
        FramesUntil(() => _rooms!.Rooms.Count == 1);
        Assert.Equal(rooms[1].BattleId, _rooms!.Rooms.Running.Single().BattleId);
        Assert.InRange((Time.GetUtcNow() - start).TotalSeconds, 0, 50);
    }

    /// <summary>Each connection has a token of its own, and the room was opened with the former one.</summary>
    [Fact]
    public void WhoReconnectsWhileHisBattleIsOpenedIsLetIn()
    {
        var (former, _) = EnterWar(1)[0];
        var play = Data.Plays.First(static play => play.Mode == _mode);
        var seat = Use(former.AccountId, player => player.TakeSeat(_mode, default, former.AccessToken));
        former.End();
        var (client, line) = SilentClient.Enter(Server, id: former.AccountId);
        var room = Server.OpenRoom(play.UniqueId, [seat], []).GetAwaiter().GetResult();
        Server.Matches.Call(client.AccountId, "syncBattle.start", play, room);
        var tank = Host.Scenes.Current.Add(new ScriptedPlayer(
            (int)line.Last("syncBattle.start")!["action"]!["port"]!, former.PublicId, client.AccessToken));
        tank.StartClient();
        FramesUntil(() => tank.IsIn);
    }

    /// <summary>The server notices a dead connection only after some seconds, and has called the player over it.</summary>
    [Fact]
    public void ACallThatALostConnectionSwallowedIsRepeated()
    {
        var (former, lost) = EnterWar(1)[0];
        Ask(former, BattleHandler.JoinSyncBattleLobby);
        PassUntil(() => lost.Count("syncBattle.start") == 1);
        var (client, line) = SilentClient.Enter(Server, id: former.AccountId);
        Ask(client, UserHandler.GetUser);
        var tank = Host.Scenes.Current.Add(new ScriptedPlayer(
            (int)line.Last("syncBattle.start")!["action"]!["port"]!, client.PublicId, client.AccessToken));
        tank.StartClient();
        FramesUntil(() => tank.IsIn);
        FramesUntil(() => Server.Find(client.PublicId)!.StandsInBattle);
        Ask(client, UserHandler.GetUser);
        Assert.Equal(1, line.Count("syncBattle.start"));
    }

    protected override IRooms OpenRooms(IRoomAccounts accounts)
    {
        if (_rooms == null)
        {
            _rooms = new RoomHost(Folder, Time);
            Time.Await(_rooms.Rooms);
        }
        return new RemoteRooms(accounts, Folder);
    }

    public override void Dispose()
    {
        _rooms!.Dispose();
        base.Dispose();
    }

    private static JsonObject Ask(Client client, string route, params (string Key, object Value)[] about)
    {
        var reply = Reply(client, route, about);
        Assert.Null(reply["error"]);
        return reply;
    }

    private static JsonObject Reply(Client client, string route, params (string Key, object Value)[] about)
    {
        LeaveContext();
        var body = new JsonObject(about.Select(static member => KeyValuePair.Create(member.Key, Json.Write(member.Value))));
        var reply = client.Handle(route, body).AsTask().GetAwaiter().GetResult();
        client.Answered();
        return reply;
    }

    private static UserProfile.ClanWarSyncBattleState Lobby(SilentClient line) =>
        Json.Read<UserProfile.ClanWarSyncBattleState>(line.Last("syncbattle.update")?["action"]) ?? new();

    private static List<FriendlyBattleParty.Party.Member> Members(SilentClient line) =>
        Json.Read<FriendlyBattleParty.Party>(line.Last("party.update")!["action"])!.members!;

    /// <summary>Players of one legion whose war began yesterday.</summary>
    private List<(Client Client, SilentClient Line)> EnterWar(int players)
    {
        Time.Offset += UntilMonday;
        var ids = new List<UniqueId>();
        for (var i = 0; i < players; i++)
        {
            SignIn();
            _legion = EnterLegion();
            ids.Add(Profile.Id);
        }
        Client.Disconnect();
        Time.Offset += TimeSpan.FromDays(1.5);
        return ids.ConvertAll(id =>
        {
            var entered = SilentClient.Enter(Server, id: id);
            // The request makes the server know the player's public id.
            Ask(entered.Client, MetagameHandler.GetNewPlayerScoreActivity);
            return entered;
        });
    }

    private UniqueId Gather(Client leader, Client mate)
    {
        Ask(leader, BattleHandler.CreateParty, ("clanId", _legion), ("modeId", _mode.UniqueId), ("expectedEnergy", 10));
        var squad = Server.Parties.Of(Server.Legions.Find(_legion)!).parties!.Single().party;
        Ask(mate, BattleHandler.JoinParty, ("clanId", _legion), ("partyId", squad));
        return squad;
    }

    /// <summary>Advances the clock quickly. The clients here have no connection that could time out.</summary>
    private void PassUntil(Func<bool> condition) => FramesUntil(() =>
    {
        Time.Advance(0.2);
        return condition();
    });
}
