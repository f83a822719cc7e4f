/*
 * Plays a whole evening with two clients: a squad battle, an invitation to another one, a clash of
 * the legions, and a comparison of what client and server have kept. Prepare sets up the legion,
 * Ben's account and the time on the server; the constructor then starts Ben's client and waits
 * until both know their legion and the war. In runs an action inside one client, Until steps both
 * until a condition holds in one of them, and Fight brings a battle to its end. The steps of the
 * test build on one another, so their order matters.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Social.Legions;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Shell;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using Player = Duskroll.LocalServer.Accounts.Player;

namespace Duskroll.Tests.Social;

/// <summary>Two friends in a legion at war play for an evening: in a squad, in the clash, and again.</summary>
public sealed class EveningTests : OnlineRunTest
{
    private readonly Host _ben;
    /// <summary>
    /// Prepare sets this id, and the constructor needs it to start Ben's client. Prepare must
    /// therefore have run by then, from within the base constructor.
    /// </summary>
    private UniqueId _benId;

    public EveningTests()
    {
        App.InjectMetagame(Accounts.Configuration.Values);
        _ben = new Host(Time);
        StartGame(_ben, _benId);
        In(_ben, () => App.InjectMetagame(Accounts.Configuration.Values));
        // The test may begin only when both clients have a screen, the war and their legion, which
        // arrive over some frames.
        foreach (var game in (Host[])[Host, _ben])
            Until(game, static () => App.ScreenManager is { Count: > 0 } && App.ClanWar != null
                && App.UserProfile!.PlayerClan?.Clan != null);
    }

    public override void Dispose()
    {
        _ben.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// Each wait names the state that the next step relies on, because the clients learn of each
    /// other through the server some frames later.
    /// </summary>
    [Fact]
    public void FriendsFightOneBattleAtATime()
    {
        In(Host, static () => App.ScreenManager!.OpenSquad());
        Until(Host, static () => ToBattle.Verb == "Create squad");
        In(Host, static () => ToBattle.Click());
        Until(Host, static () => App.UserProfile!.CurrentParty != null);
        // Ben creates no squad: opening the screen brings him into the one that his friend has
        // just made.
        In(_ben, static () => App.ScreenManager!.OpenSquad());
        Until(Host, static () => App.UserProfile!.CurrentParty!.members!.Count == 2);
        In(Host, static () => App.ScreenManager!.StartBattle.FindPartyMatchNow());
        Fight(Host, _ben);

        // Ben wants to go on; the other player is already at home and is told.
        In(_ben, static () => Host.Current.Scenes.Find<BattleResultsWindow>()!.Again!());
        In(Host, static () => Host.Current.Scenes.Find<BattleResultsWindow>()!.Continue!());
        Until(Host, static () => Host.Current.Scenes.FindAll<Label>().Exists(
            static label => label.ActiveInScene && label.Text == "Ben is waiting for another battle with you"));

        // Ben joins the clash, and the next squad doesn't take him out of it.
        In(_ben, static () => App.ScreenManager!.JoinClanClash());
        Until(_ben, static () => App.ClanWar!.IsInBattleLobby);
        In(Host, static () => App.ScreenManager!.OpenSquad());
        Until(Host, static () => ToBattle.Verb == "Create squad");
        In(Host, static () => ToBattle.Click());
        // The clash must be running before it can be ended, and the other player must have his new
        // squad while Ben is in the clash.
        Until(Host, static () => App.UserProfile!.CurrentParty != null && App.ClanWar!.syncBattle!.isFought);
        // Ben fights alone here; his friend sits in the squad and would never get a player of his
        // own in this battle.
        Fight(_ben);
        In(_ben, static () => Host.Current.Scenes.Find<BattleResultsWindow>()!.Again!());
        Until(_ben, static () => App.ScreenManager is { Count: > 0 } && App.ClanWar is { IsInBattleLobby: true });
        // The clash has to be over with a victory or a defeat in the other client, too, although
        // that client didn't play it.
        Until(Host, static () => App.ClanWar!.syncBattle is { results: "W" or "L", isFought: false });

        foreach (var (game, id) in (IEnumerable<(Host, UniqueId)>)[(Host, Id), (_ben, _benId)])
        {
            // While a request is still waiting, client and server may rightly differ, so the
            // comparison comes after the last answer.
            Until(game, static () => App.IsMetagameConnected && !App.GetMetagameHandlerClient().IsWaiting);
            var kept = Use(id, static player => Holdings.Of(player.User));
            In(game, () => Assert.Equal(kept, Holdings.Of(App.UserProfile!)));
        }
    }

    protected override void Prepare(Player player)
    {
        // The week's start is a fixed point for the war, whatever day the tests run on.
        Time.Offset += Player.NextMonday(Accounts.Now) - Accounts.Now;
        player.User.levelId = player.Data.PlayerLevels[^1].UniqueId;
        Accounts.Legions.Found(player, "Two at Table", 2, new()
        {
            icon = new() { background = player.Data.ClanBadgeBackgrounds[0].UniqueId, pattern = player.Data.ClanBadgePatterns[0].UniqueId },
            minimumRank = player.Data.Ranks[0].UniqueId,
        });
        _benId = UniqueId.Generate();
        // Ben gets a finished tutorial, the same high level as his friend and one battle, so that
        // his client starts with a player who is past the beginning.
        var publicId = Use(_benId, ben =>
        {
            (ben.User.finishedTutorial, ben.User.name, ben.User.levelId) = (true, "Ben", player.User.levelId);
            ben.AddBattle();
            return ben.User.publicId;
        });
        var legion = player.Legion!.Id;
        Accounts.Legions.Invite(player, legion, publicId);
        Use(_benId, ben =>
        {
            Accounts.Legions.AnswerInvitation(ben, legion, isComing: true);
            return true;
        });
        // Both are members before the clock moves on. A day and a half into the week, CatchUp
        // brings the legions up to the new time.
        Time.Offset += TimeSpan.FromDays(1.5);
        Accounts.Legions.CatchUp();
    }

    /// <summary>
    /// The button is looked up at each use, as the screen may have been rebuilt since.
    /// </summary>
    private static MainButton ToBattle => App.ScreenManager!.LevelSelect.GetAllBelow<MainButton>()[^1];

    private static void In(Host game, Action what)
    {
        using (game.Enter())
            what();
    }

    private T Use<T>(UniqueId id, Func<Player, T> work)
    {
        // The call below blocks this thread, so the client's context is left first; work that had
        // to run in it would wait forever.
        LeaveContext();
        return Accounts.Use(id, work).AsTask().GetAwaiter().GetResult();
    }

    /// <summary>Ends the battle with a victory for one team, and goes on to the results.</summary>
    private void Fight(params Host[] games)
    {
        // Ending a battle that a client hasn't entered yet would leave that client without
        // results.
        foreach (var game in games)
            Until(game, static () => App.NetworkManager.LocalController != null);
        foreach (var room in Rooms.Rooms.Running)
        {
            // The score and the status belong to the room's own host, so the work is posted there
            // instead of being done from the test.
            room.Host.Post(() =>
            {
                App.NetworkManager.TeamScores[GameTeam.A] = 50;
                room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
            });
        }
        foreach (var game in games)
        {
            // The results come in two screens, and a handler that isn't null shows that the screen
            // is ready to be left. Fight stops at the second, where the test chooses between Again
            // and Continue.
            Until(game, static () => Host.Current.Scenes.Find<MachResultScreen>() is { Continue: not null });
            In(game, static () => Host.Current.Scenes.Find<MachResultScreen>()!.Continue!());
            Until(game, static () => Host.Current.Scenes.Find<BattleResultsWindow>() is { Again: not null });
        }
    }

    /// <summary>Steps both clients.</summary>
    private void Until(Host game, Func<bool> condition) => FramesUntil(() =>
    {
        // Time moves on by 0.01 seconds with each check. Ben's client is stepped whichever game is
        // asked about, and may still be null if the base waits before it is made.
        Time.Advance(0.01);
        _ben?.Step();
        using (game.Enter())
            return condition();
    });
}
