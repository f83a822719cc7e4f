/*
 * Sends server messages into a signed-in session and checks which events they raise and what the
 * static App state holds afterwards. Push delivers a route with a JSON body, handlers leave a note
 * for each event, and Told waits until everything pushed has been handled before it returns the
 * notes. Where an answer and a push must cross, the test holds the answer back in a
 * TaskCompletionSource, sends the push, and only then completes the answer.
 */
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;
using Duskroll.Shell;
using Duskroll.Social.Legions;
using Duskroll.Tests.Server;

namespace Duskroll.Tests.Shell;

/// <summary>Pushes from the server reach the parts of the game that they concern.</summary>
public sealed class PushTests : ServerTest
{
    private static readonly UniqueId _ours = UniqueId.Generate();
    private static readonly UniqueId _theirs = UniqueId.Generate();

    public PushTests()
    {
        ConnectionKeeper.Make(StatusScreens.Make(Host.Scenes.Lasting));
        SignIn();
        // Told depends on this handler: its closing push leaves a note here as well, which it cuts
        // off again.
        App.PartyUpdated += body => Note(Json.Text(body!));
    }

    [Fact]
    public void ARoomIsPassedOnAlsoWhenThereIsNone()
    {
        // A body without an action still raises the event, with a room that has no host, port 0
        // and isn't valid, hence ":0 False".
        App.BattleStart += room => Note($"{room.Host}:{room.Port} {room.IsValid}");
        Push("battle.start", """{"action":{"host":"10.0.0.1","port":7777}}""");
        Push("battle.start", "{}");
        Assert.Equal(["10.0.0.1:7777 True", ":0 False"], Told());
    }

    [Fact]
    public void TheClansCommonBattleIsKeptUpToDate()
    {
        var war = new UserProfile.ClanWar { syncBattle = new() { joinStates = [new() { clanId = _ours }], lobby = new() } };
        App.ClanWar = war;
        App.ClanWarUpdated += () => Note("war");
        // The body leaves out the lobby, and "ready" for the second clan. The lobby known before
        // must then be gone, and the missing "ready" must count as false.
        Push("syncbattle.update", $$"""{"action":{"joinStates":[{"clanId":"{{_ours}}","ready":true},{"clanId":"{{_theirs}}"} ] } }""");
        Assert.Equal(["war"], Told());
        // Read from the object that the test made, so the update has to change that war itself and
        // not just put another one into App.ClanWar.
        var battle = war.syncBattle;
        Assert.Equal([(_ours, true), (_theirs, false)], battle.joinStates!.Select(state => (state.clanId, state.ready)));
        Assert.Null(battle.lobby);
    }

    /// <summary>The push about entering the lobby overtakes the answer about the war, which is outdated then.</summary>
    [Fact]
    public void AnAnswerFromBeforeAPushIsAskedForAgain()
    {
        var (answers, own) = (new List<System.Threading.Tasks.TaskCompletionSource<JsonObject>>(), App.UserProfile!.PublicId);
        Answers[UserHandler.GetCurrentClanWar] = _ =>
        {
            // Each request gets an answer of its own that stays open, so the length of the list
            // tells how often the game has asked.
            answers.Add(new());
            return new(answers[^1].Task);
        };
        App.ClanWar = new() { clanId = _ours };
        App.Instance.StartRoutine(App.FetchClanWar(_ours));
        // The first request must be under way before the push is sent, otherwise its answer
        // wouldn't be outdated.
        FramesUntil(() => answers.Count == 1);
        var lobby = $$"""{"lobby":{"players":[{"publicId":"{{own}}","clanId":"{{_ours}}"} ] } }""";
        Push("syncbattle.update", $$"""{"action":{{lobby}} }""");
        // Called only to wait until the push has been handled; the notes don't matter here.
        Told();
        answers[0].SetResult((JsonObject)Json.Parse("""{"clanWar":{"clanName":"before","syncBattle":{} } }""")!);
        // The outdated answer leads to a second request. Its empty syncBattle must not remove the
        // player from the lobby in the meantime.
        FramesUntil(() => answers.Count == 2);
        Assert.True(App.ClanWar?.IsInBattleLobby);
        answers[1].SetResult((JsonObject)Json.Parse($$"""{"clanWar":{"clanName":"after","syncBattle":{{lobby}} } }""")!);
        FramesUntil(static () => App.ClanWar?.clanName == "after");
    }

    /// <summary>The push about entering the lobby arrives before the request for the war fails.</summary>
    [Fact]
    public void AFailureFromBeforeAPushTakesNothingAway()
    {
        var answer = new System.Threading.Tasks.TaskCompletionSource<JsonObject>();
        Answers[UserHandler.GetCurrentClanWar] = _ => new(answer.Task);
        App.ClanWar = new() { clanId = _ours };
        var fetch = App.Instance.StartTask(App.FetchClanWar(_ours));
        // Gives the request time to go out before the push.
        Frames(10);
        Push("syncbattle.update",
            $$"""{"action":{"lobby":{"players":[{"publicId":"{{App.UserProfile!.PublicId}}","clanId":"{{_ours}}"} ] } } }""");
        Told();
        answer.SetResult((JsonObject)Json.Parse("""{"error":{"message":"He asks too often"} }""")!);
        FramesUntil(() => fetch.IsFinished);
        Assert.True(App.ClanWar?.IsInBattleLobby);
    }

    /// <summary>The won war stays visible until its crates are collected; pushes about the next war must not change it.</summary>
    [Fact]
    public void AWonWarStaysWonWhenTheNextOneGoesOn()
    {
        // The war ended an hour ago with 200 to 180 points. The results "WWLWLW" hold four wins
        // and two losses, which agrees with the two win counts.
        App.ClanWar = new()
        {
            clanId = _ours, clanScore = 200, opponentScore = 180, endDate = App.ServerTime.AddHours(-1), clanSyncBattleWins = 4,
            opponentSyncBattleWins = 2, syncBattle = new() { results = "WWLWLW" },
        };
        var before = Json.Text(Json.Write(App.ClanWar)!);
        Push("syncbattle.update", $$"""{"action":{"joinStates":[{"clanId":"{{_ours}}","ready":true}],"results":"LL"} }""");
        // Told also waits for the push to be handled, so the comparison below can't come too
        // early.
        Assert.Empty(Told());
        Assert.Equal(before, Json.Text(Json.Write(App.ClanWar)!));
    }

    /// <summary>Joining a clan, an update, a failed request, and leaving.</summary>
    [Fact]
    public void TheOwnClanIsFetchedAndKeptWhenTheServerFails()
    {
        var player = App.UserProfile!;
        player.ClanChanged += () => Note("changed");
        player.ClanUpdated += () => Note("updated");
        // The same clan is listed twice among the invites, and the profile keeps it once, hence
        // the count of 1 below.
        Answer(
            ClanHandler.GetUserClans,
            $$"""{"clans":{"approved":[{"clanId":"{{_ours}}","name":"Foxes"}],"pendingInvites":[{"clanId":"{{_theirs}}"},{"clanId":"{{_theirs}}"} ] } }""");
        Answer(ClanHandler.GetClan, """{"name":"Foxes","roster":[{"level":3,"user":{"name":"Ann"}}],"clanWar":{"participating":true}}""");
        Push("clan.update", "{}");
        FramesUntil(() => player.HasClan);
        Assert.Equal(["updated", "changed"], Told());
        Assert.Equal(
            (_ours, 1, "Ann", true),
            (player.ClanId, player.PlayerClan!.PendingInvites!.Count, player.PlayerClan.Clan!.members![0].Name, App.ClanWarParticipation));

        // The refused request must leave the clan in place and raise neither event.
        Answer(ClanHandler.GetUserClans, """{"code":500}""");
        Push("clan.update", "{}");
        FramesUntil(() => Logged.Exists(line => line.Contains("getUserClans is refused")));
        Assert.Empty(Told());
        Assert.True(player.HasClan);

        // No approved clan means that the player has left. The answer doesn't mention invites, so
        // the one known before remains.
        Answer(ClanHandler.GetUserClans, """{"clans":{"approved":[]}}""");
        Push("clan.update", "{}");
        FramesUntil(() => !player.HasClan);
        Assert.Equal(["updated", "changed"], Told());
        Assert.Single(player.PlayerClan.PendingInvites);
    }

    private void Push(string route, string body) => Handler.Session.Push(route, (JsonObject)Json.Parse(body)!);

    /// <summary>Events that the pushes so far have raised. A last push marks the end, since pushes keep their order.</summary>
    private string[] Told()
    {
        var isOver = false;
        App.PartyUpdated += _ => isOver = true;
        // The constructor's handler was registered first, so the note of this push is already
        // there when isOver becomes true.
        Push("party.update", """{"last":true}""");
        FramesUntil(() => isOver);
        return [.. Taken().SkipLast(1)];
    }
}
