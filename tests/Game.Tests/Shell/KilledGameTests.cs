/*
 * Runs the game against an account kept on the local server, disposes its host at awkward moments
 * and starts a new one on the same preferences, then checks that nothing was lost, paid twice or
 * shown again. Prepare fills the account, and each test plays up to a critical point and mostly
 * goes on through Restart. A restarted host has to be entered before App is used for it, and it is
 * stepped by Until and Step, which take the host as an argument. The checks compare what the
 * server keeps, read by Kept, with the profile that the running game holds.
 */
using System.Numerics;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Shell;
using Duskroll.Social.Mail;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>The game is killed at any moment, and restarted.</summary>
public sealed class KilledGameTests : OnlineRunTest
{
    /// <summary>
    /// Also the pattern by which CollectCrates recognizes the letter, which needs a constant, and
    /// the base of the counts that the tests expect.
    /// </summary>
    private const int Crates = 2;

    /// <summary>The battle stays open for a minute. Meanwhile, home already shows that the card was used.</summary>
    [Fact]
    public void TheLastCardThatHePlayedIsNoMoreInItsPlace()
    {
        GoIntoBattle();
        FramesUntil(() =>
        {
            // Repeated in each frame until the power-up's controller is in the scene, since one
            // call need not take effect at once.
            App.NetworkManager.LocalController!.ActivateCardPowerUp(0, Vector3.Zero);
            return Host.Scenes.Find<PowerUpControllerBase>() != null;
        });
        using var again = Restart(Host);
        using var _ = again.Enter();
        // Prepare gave a single copy of the card in slot 0, so playing it once has to empty the
        // slot.
        Until(again, static () => App.UserProfile!.BattleDeck?[0] == null);
        Assert.Single(Rooms.Rooms.Running);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    /// <summary>The first battle is fought offline. The connection breaks at its end, before the report arrives or before its
    /// answer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFirstBattleIsPaidOnce(bool hasArrived)
    {
        // With no battles counted, the next one is the offline battle that this test needs.
        Kept(static player => player.User.totalBattles = 0);
        using var line = ConnectOverRelay();
        var silver = Kept().softCurrency;
        App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
        FramesUntil(static () => App.NetworkManager.SpawnedOnClient.Count == App.NetworkManager.MaxCount);
        // If the report has arrived, only its answer is lost, and the server has already counted
        // the battle. Otherwise the connection is gone before the battle ends, and the server
        // still counts 0.
        if (hasArrived)
            line.LoseAnswerTo(MetagameHandler.OfflineMatchEnded);
        else
            App.GetMetagameHandlerClient().Disconnect();
        Host.Scenes.Find<GameStatus>()!.EndGame(0);
        FramesUntil(static () => App.NetworkManager.Result != null && !App.IsMetagameConnected);
        Assert.Equal(hasArrived ? 1 : 0, Kept().totalBattles);

        var game = Host;
        // The first restart has to settle the unsent report; the second shows that it isn't paid
        // or counted again. Both passes expect the same totals: one battle, and the silver from
        // before it plus one reward for a loss.
        for (var i = 0; i < 2; i++)
        {
            game = Restart(game);
            using var _ = game.Enter();
            Until(game, () => game.Get<StatusScreens>().Connecting == 0);
            Assert.Equal((1, null), (Kept().totalBattles, App.UnsentOfflineMatch));
            Assert.Equal(silver + App.UserProfile!.League.RewardLose, Kept().softCurrency);
            Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
        }
        game.Dispose();
    }

    /// <summary>The game is killed after the player has opened one crate of a letter, and again while home opens the other one: it stays
    /// until it has been seen.</summary>
    [Fact]
    public void ACrateThatNobodySawOpensAtHome()
    {
        var popUp = CollectCrates();
        popUp.OpenChest();
        Assert.Equal(1, LookAtCrates(Host));
        Until(Host, () => popUp is { ActiveInScene: true, Appearing: false });
        var game = Restart(Host);
        // The game is left while the second crate is on view but not closed, so that crate still
        // counts as unseen. The scope ends before the next Restart disposes this host.
        using (game.Enter())
            Until(game, static () => App.ScreenManager!.Take<ChestOpeningView>().ActiveInScene);
        // With two crates, the first pass finds the one that was interrupted, and the second finds
        // 0 because it has been seen by then.
        foreach (var left in (int[])[Crates - 1, 0])
        {
            game = Restart(game);
            using var _ = game.Enter();
            Assert.Equal(left, LookAtCrates(game));
            Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
        }
        game.Dispose();
    }

    /// <summary>A coupon and an unused item are marked until the player has looked.</summary>
    [Fact]
    public void WhatWasSeenIsNoNewsAfterARestart()
    {
        var news = FindNews(Host);
        Assert.Equal(2, news.Count);
        foreach (var badge in news)
        {
            badge.GetAbove<Button>()!.Click();
            Until(Host, static () =>
            {
                App.ScreenManager!.Back();
                // A count of one means that the windows opened by the click are closed again and
                // only the bottom one is left.
                return App.ScreenManager!.Count == 1;
            });
        }
        using var again = Restart(Host);
        using var _ = again.Enter();
        Assert.Empty(FindNews(again));

        static List<AlertBadge> FindNews(Host game) =>
            [.. game.Scenes.Find<TopBar>()!.GetAllBelow<AlertBadge>(), .. game.Scenes.Find<LoadoutButton>()!.GetAllBelow<AlertBadge>()];
    }

    /// <summary>The squad's leader starts a battle before the crates are opened.</summary>
    [Fact]
    public void CratesThatABattleInterruptedOpenAfterIt()
    {
        CollectCrates();
        GoIntoBattle();
        EndBattle();
        LeaveResults();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        // The offer to open the crates was never accepted, so both are still waiting.
        Assert.Equal(Crates, LookAtCrates(Host));
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(App.UserProfile!));
    }

    protected override void Prepare(Player player)
    {
        var card = player.Data.Cards.First(static card => card.Name == "Nitro").UniqueId;
        player.AddCards(card, 1);
        player.User.battleDeck = [card, null, null];
        player.User.levelId = player.Data.PlayerLevels.First(static level => level.Level == 7).UniqueId;
        player.Keep(player.Data.UnlimitedEnergyPacks[0].UniqueId);
        ((IOwner)player).AddCoupon(player.Data.RewardCoupons[0].CreateItem());
        player.Letters.Add(new()
        {
            emailId = UniqueId.Generate(), title = "Crates", body = "", status = Email.EMAIL_AVAILABLE_REWARD, startTime = player.Now,
            annex = new() { chests = [.. player.Data.Chests.Take(Crates).Select(static crate => crate.UniqueId)] },
        });
    }

    /// <summary>Collects the letter's crates. The returned window offers to open them.</summary>
    private ClanWarClaimRewardPopUp CollectCrates()
    {
        var letters = App.GetUserEmails();
        Until(Host, () => letters.IsFinished);
        var letter = App.UserEmails.First(static letter => letter.annex is { chests.Count: Crates });
        var gift = App.ReceiveEmailReward(letter.emailId);
        Until(Host, () => gift.IsFinished);
        var popUp = App.ScreenManager!.Take<ClanWarClaimRewardPopUp>();
        App.UserProfile!.ApplyAnnexReward(letter.annex!, gift.Result, popUp);
        Until(Host, () => popUp is { ActiveInScene: true, Appearing: false });
        return popUp;
    }

    /// <summary>Kills a game, and waits until the next one has arrived at home.</summary>
    private Host Restart(Host killed)
    {
        // Taken before the host is disposed and handed to the next one, so what the game stored on
        // the device outlives the kill.
        var kept = killed.Get<Preferences>();
        killed.Dispose();
        var again = new Host(Time);
        again.Put(kept);
        // Entered only until this method returns; the caller has to enter the returned host again
        // before it uses App.
        using var _ = again.Enter();
        StartGame(again, Id);
        Until(again, () => again.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        return again;
    }

    /// <summary>Opens all waiting crates, and returns how many there were.</summary>
    private int LookAtCrates(Host game)
    {
        var (view, seen) = (App.ScreenManager!.Take<ChestOpeningView>(), 0);
        // Opening may take some frames to begin. If the view doesn't appear within 100 steps,
        // nothing is waiting and the result is 0.
        for (var frames = 0; frames < 100 && !view.ActiveInScene; frames++)
            Step(game);
        for (; view.ActiveInScene; seen++)
        {
            // Searched among inactive buttons too, because it appears only later in the opening.
            // Waiting for it to show and then to vanish keeps one crate from being counted twice.
            var goOn = view.GetAllBelow<Button>(inactive: true).First(static button => button.TakesEnter);
            Until(game, () => goOn.ActiveInScene);
            view.CloseView();
            Until(game, () => !goOn.ActiveInScene);
        }
        // Requests still under way could change the account, so callers may compare it with the
        // profile only after their answers.
        Until(game, static () => !App.GetMetagameHandlerClient().IsWaiting);
        return seen;
    }

    private void Until(Host game, Func<bool> condition)
    {
        // Allows 3000 steps of 0.01 seconds, which is 30 seconds of game time.
        for (var left = 3000; !condition(); left--)
        {
            Assert.True(left > 0, "What was waited for did not come; the log says:\n" + string.Join('\n', Logged));
            Step(game);
        }
    }

    private void Step(Host game)
    {
        // Gives the servers' threads up to 5 milliseconds of real time, while the game's clock
        // advances by 10 regardless.
        game.WaitForWork(TimeSpan.FromMilliseconds(5));
        Time.Advance(0.01);
        game.Step();
    }
}
