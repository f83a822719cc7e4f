using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Accounts.Routes;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Tests.Accounts;

/// <summary>Squads of two clients from one legion.</summary>
public sealed class PartyTests : AccountServerTest
{
    private static readonly ModeData _mode = Data.Modes.First(
        mode => mode is { GameMode: GameMode.DeathMatch, UnlockedLevel: null, Tournament: null, ClanWarSyncBattle: false });

    [Fact]
    public void TheLeaderTakesHisSquadIntoOneTeam()
    {
        SignIn();
        var clan = EnterLegion();
        var (own, others) = (Listen(), new List<(string Route, JsonObject Body)>());
        using var other = new Host(Time);
        using (other.Enter())
        {
            App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
            App.Env.GUID = "";
            Answer(Client.Connect(App.Env));
            App.InitializeUserProfile(Answer(Client.GetUserProfile(Answer(Client.CreateUser())))!);
            Client.User = Profile;
            others = Listen();
            EnterLegion();
        }

        Assert.False(Answer(Client.CreateFriendlyBattleParty(UniqueId.Generate(), _mode.UniqueId, default)).successful);
        Assert.True(Answer(Client.CreateFriendlyBattleParty(clan, _mode.UniqueId, default)).successful);
        var party = AwaitParties(1)[^1];
        Assert.True(Assert.Single(party.members!).leader);
        using (other.Enter())
        {
            Assert.Equal(party.party, Assert.Single(Answer(Client.GetPartiesForClan(clan))!.parties!).party);
            Assert.Equal(2, Answer(Client.JoinFriendlyBattleParty(party.party, clan)).party!.members!.Count);
            // Only the leader can start the search.
            Assert.False(Answer(Client.FindPartyMatch(party.party, clan)).Success);
            Assert.True(Answer(Client.ReadyOnFriendlyBattleParty(party.party)));
        }
        Assert.True(AwaitParties(3)[^1].members![1].ready);
        Assert.True(Answer(Client.FindPartyMatch(party.party, clan)).Success);
        Until(() => HasGone(own) && HasGone(others));
        // In the opposite order, the clients would start searches of their own.
        Assert.True(others.FindIndex(push => push.Route == "battle.start") < others.FindLastIndex(push => push.Route == "party.update"));

        // Each client gets the pushes over its own connection, at different times.
        static bool HasGone(List<(string Route, JsonObject Body)> pushes) =>
            Count(pushes, "battle.start") == 1 && Parties(pushes) is [.., { members: [] }];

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

        List<FriendlyBattleParty.Party> AwaitParties(int count)
        {
            Until(() => Count(own, "party.update") >= count);
            return Parties(own);
        }
    }

    /// <summary>A player who searches alone leaves the squad; the others stay in it.</summary>
    [Fact]
    public void WhoGoesAloneLeavesTheSquadToTheOthers()
    {
        var (leader, clan, party) = JoinSquad();
        var pushes = Listen();
        Assert.True(Result(Client.FindMatch(_mode.UniqueId, default)).Success);
        FramesUntil(() => Count(pushes, "battle.start") == 1 && Count(pushes, "party.update") > 0);
        var left = Assert.Single(Result(Client.GetPartiesForClan(clan))!.parties!);
        Assert.Equal((party, leader.PublicId), (left.party, Assert.Single(left.members!).publicId));
    }

    /// <summary>A mate who is in a battle counts as online without a connection to the account server, since the client returns to it
    /// afterwards.</summary>
    [Fact]
    public void AMateWhoFightsIsntAwayThoughHisLineHasBroken()
    {
        var mate = SignInAfterMate();
        Assert.Equal(MateStatus.Away, Result(Client.GetMateStatus(mate.PublicId)));
        var play = Data.Plays.First(static play => play.Mode == _mode).UniqueId;
        var seat = Use(mate.Id, static player => player.TakeSeat(_mode, default, ""));
        var battle = Server.OpenRoom(play, [seat], []).GetAwaiter().GetResult().BattleId;
        Use(mate.Id, player => player.BeginBattle(battle, play));
        Assert.Equal(MateStatus.Fighting, Result(Client.GetMateStatus(mate.PublicId)));
        Use(mate.Id, player => player.LeaveBattle(battle, new([], []) { MayComeBack = true }));
        Assert.Equal(MateStatus.Away, Result(Client.GetMateStatus(mate.PublicId)));
    }

    /// <summary>A manipulated client asks without end whether a mate is away, and each time the mate is told that somebody waits.</summary>
    [Fact]
    public void WhoWaitsForAMateCantFloodHim()
    {
        var mate = SignInAfterMate();
        var (_, line) = SilentClient.Enter(Server, id: mate.Id);
        Change(player =>
        {
            for (var i = 0; i < 200; i++)
                BattleRoutes.IsMateAway(player, Server, mate.PublicId);
        });
        Assert.InRange(line.Count("party.awaited"), 1, 100);
    }

    /// <summary>The leader's game only lets the squad fight modes that are unlocked for all members: for VIPs all of them, for others those
    /// of their level. A member may reach one when the battle ends that he has left early.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatAMemberUnlocksIsOpenToHisSquad(bool isVip)
    {
        JoinSquad();
        var (pushes, former) = (Listen(), Kept().levelId);
        Change(player =>
        {
            if (isVip)
                player.AddVipTime(TimeSpan.FromDays(1));
            while (!isVip && player.User.levelId == former)
                player.AddBattle();
        });
        FramesUntil(() => Parties(pushes) is [.., var squad]
            && (squad.members![1].isAllMapsUnlocked, squad.members[1].levelId) == (isVip, Kept().levelId));
    }

    /// <summary>The leader's first attempt is refused. After that his game knows which member can't fight the mode.</summary>
    [Theory]
    [InlineData("Conquest", null)]
    [InlineData("Team Battle", "Old Harbour")]
    public void AMemberWhoseVipTimeEndsIsKnownToHisLeader(string mode, string? map)
    {
        var (leader, _, party) = JoinSquad();
        var pushes = Listen();
        Use(leader.Id, static player => player.AddVipTime(TimeSpan.FromDays(1)));
        Change(static player => player.AddVipTime(TimeSpan.FromHours(1)));
        var play = Data.Plays.First(play => play.Mode.Name == mode && (map == null || play.MapSceneData.Name == map));
        Use(leader.Id, player => Server.Parties.Choose(player, party, play.Mode, map == null ? default : play.MapSceneId));
        FramesUntil(() => Parties(pushes) is [.., var squad] && squad.modeId == play.ModeId && squad.members![1].isAllMapsUnlocked);
        Time.Offset += TimeSpan.FromHours(2);
        Assert.Throws<Refusal>(() => Use(leader.Id, player => Server.Parties.Fight(player, party, player.User.energy)));
        FramesUntil(() => !Parties(pushes)[^1].members![1].isAllMapsUnlocked);
    }

    /// <summary>Opening squads is rate-limited, since each one is pushed to the whole legion.</summary>
    [Fact]
    public void WhoOpensSquadAfterSquadHasToWait()
    {
        SignIn();
        var clan = EnterLegion();
        var opened = 0;
        while (Result(Client.CreateFriendlyBattleParty(clan, _mode.UniqueId, default)).successful)
        {
            Assert.InRange(++opened, 1, 10);
            Assert.True(Result(Client.LeaveFriendlyBattleParty(default, clan)));
        }
        Time.Advance(TimeSpan.FromMinutes(1));
        SignIn(Profile.Id);
        Assert.True(Result(Client.CreateFriendlyBattleParty(clan, _mode.UniqueId, default)).successful);
    }

    /// <summary>The squads can't be written to disk.</summary>
    [Fact]
    public void SquadsGoOnThoughTheyCantBeKept()
    {
        SignIn();
        var clan = EnterLegion();
        Directory.CreateDirectory(Path.Combine(Folder, "accounts", "squads.json.new", "what lies in the way"));
        Assert.True(Result(Client.CreateFriendlyBattleParty(clan, _mode.UniqueId, default)).successful);
        Assert.True(Result(Client.LeaveFriendlyBattleParty(default, clan)));
        Assert.Empty(Server.Parties.Of(Server.Legions.Find(clan)!).parties!);
    }

    /// <summary>Players leave their squad some time after losing the connection, also when the server was restarted in between.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoLosesHisLineLosesHisPlaceAfterAWhile(bool isRestarted)
    {
        SignIn();
        var clan = EnterLegion();
        Assert.True(Result(Client.CreateFriendlyBattleParty(clan, _mode.UniqueId, default)).successful);
        if (isRestarted)
        {
            RestartServer();
            SignIn(Profile.Id);
            Assert.Equal(
                Profile.PublicId, Assert.Single(Assert.Single(Result(Client.GetPartiesForClan(clan))!.parties!).members!).publicId);
        }
        Client.Disconnect();
        FramesUntil(() => Server.PlayersHere == 0);
        Assert.Single(Server.Parties.Of(Server.Legions.Find(clan)!).parties!);
        Frame(31);
        FramesUntil(() => Server.Parties.Of(Server.Legions.Find(clan)!).parties!.Count == 0);
    }

    /// <summary>A member without a connection can't follow the squad into battle, so the leader has to see that he isn't ready.</summary>
    [Fact]
    public void WhoLosesHisLineIsNoLongerReady()
    {
        var (_, clan, party) = JoinSquad();
        Assert.True(Result(Client.ReadyOnFriendlyBattleParty(party)));
        Client.Disconnect();
        FramesUntil(() => Server.PlayersHere == 0);
        Assert.True(IsReady());
        Frame(4);
        FramesUntil(() => !IsReady());

        bool IsReady() => Server.Parties.Of(Server.Legions.Find(clan)!).parties![0].members![1].ready;
    }

    /// <summary>A member loses his connection just after the leader has pressed "Battle", or so long before that he has lost his
    /// place.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoMissesHisSquadsBattleIsLeftNoSquadToLead(bool isLongAway)
    {
        var (leader, clan, party) = JoinSquad();
        var own = Profile.Id;
        var (_, line) = SilentClient.Enter(Server, id: leader.Id);
        // Matchmaking waits a moment for a third player.
        SilentClient.Enter(Server);
        if (!isLongAway)
            Use(leader.Id, player => Server.Parties.Fight(player, party, player.User.energy));
        Client.Disconnect();
        FramesUntil(() => Server.PlayersHere == 2);
        if (isLongAway)
        {
            Frame(31);
            FramesUntil(() => Server.Parties.Of(Server.Legions.Find(clan)!).parties!.Single().members!.Count == 1);
            Use(leader.Id, player => Server.Parties.Fight(player, party, player.User.energy));
        }
        Frame(3);
        FramesUntil(() => line.Count("battle.start") == 1 && Server.Parties.Of(Server.Legions.Find(clan)!).parties!.Count == 0);
        SignIn(own);
        Assert.Equal(party, Result(Client.GetPartiesForClan(clan))!.fought);
    }

    /// <summary>A member arrives in a battle of his own when the leader has just pressed "Battle". The squad's battle would take him out
    /// again.</summary>
    [Fact]
    public void WhoHasArrivedInABattleIsNotCalledIntoHisSquads()
    {
        var (leader, _, party) = JoinSquad();
        var (pushes, (_, line)) = (Listen(), SilentClient.Enter(Server, id: leader.Id));
        // Matchmaking waits a moment for a third player.
        SilentClient.Enter(Server);
        Use(leader.Id, player => Server.Parties.Fight(player, party, player.User.energy));
        Change(static player => player.TakeSeat(_mode, default, ""));
        Server.Rooms.SpendFuel(Profile.Id, Data.Plays.First(static play => play.Mode == _mode).UniqueId, UniqueId.Generate()).Wait();
        Frame(3);
        FramesUntil(() => line.Count("battle.start") == 1);
        Frame(1);
        Result(Client.GetInventory());
        Assert.Equal(0, Count(pushes, "battle.start"));
    }

    /// <summary>While a search lasts, a game isn't told to fetch the profile.</summary>
    [Fact]
    public void WhoWasAwayWhenHisSquadWentNoLongerSearches()
    {
        var (leader, _, party) = JoinSquad();
        var own = Profile.Id;
        var (_, line) = SilentClient.Enter(Server, id: leader.Id);
        Client.Disconnect();
        FramesUntil(() => Server.PlayersHere == 1);
        Use(leader.Id, player => Server.Parties.Fight(player, party, player.User.energy));
        FramesUntil(() => line.Count("battle.start") == 1);
        FramesUntil(() => !Server.IsSearching(own));
    }

    /// <summary>The former server's timeout for a lost connection may end after its shutdown, when the next server already has the
    /// squads.</summary>
    [Fact]
    public void AServerThatHasEndedSendsNobodyAway()
    {
        SignIn();
        var legion = Server.Legions.Find(EnterLegion())!;
        Assert.True(Result(Client.CreateFriendlyBattleParty(legion.Id, _mode.UniqueId, default)).successful);
        var ended = Server.Parties;
        RestartServer();
        ended.Leave(Profile.Id);
        Assert.Single(ended.Of(legion).parties!);
    }

    /// <summary>Signs in two members of a legion, one after the other, and returns the first.</summary>
    private LocalProfile SignInAfterMate()
    {
        SignIn();
        EnterLegion();
        var mate = Profile;
        SignIn();
        EnterLegion();
        return mate;
    }

    /// <summary>Signs in as a member of a squad that a mate leads.</summary>
    private (LocalProfile Leader, UniqueId Clan, UniqueId Party) JoinSquad()
    {
        var leader = SignInAfterMate();
        Use(leader.Id, player => Server.Parties.Create(player, player.Legion!, _mode, default));
        var clan = Server.Legions.Of(leader.PublicId)!.Id;
        var party = Result(Client.GetPartiesForClan(clan))!.parties![0].party;
        Assert.Equal(2, Result(Client.JoinFriendlyBattleParty(party, clan)).party!.members!.Count);
        return (leader, clan, party);
    }

    private static List<FriendlyBattleParty.Party> Parties(List<(string Route, JsonObject Body)> pushes) =>
        [.. pushes.Where(push => push.Route == "party.update").Select(push => Json.Read<FriendlyBattleParty.Party>(push.Body["action"])!)];

    private static int Count(List<(string Route, JsonObject Body)> pushes, string route) => pushes.Count(push => push.Route == route);

    private static List<(string Route, JsonObject Body)> Listen()
    {
        var pushes = new List<(string Route, JsonObject Body)>();
        Client.EventPushReceived += (route, body) => pushes.Add((route, body!));
        return pushes;
    }
}
