/*
 * These tests play a whole game against a local account server and check what a player is given
 * and told once a battle is over. Prepare shapes the account before the game starts, and the tests
 * then drive the path from GoIntoBattle over EndBattle to the Continue button of the result
 * screen. Two tests skip the battle and set the profile's flags by hand before App.GoToMenus. Kept
 * and Owes read the account on the server's side, while App.UserProfile is the game's copy, so
 * most steps wait in FramesUntil for one of the two to catch up.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Tests.Shell;

/// <summary>Rewards and messages after a battle reach players who continue at once, too.</summary>
public sealed class AfterBattleTests : OnlineRunTest
{
    private const int Everybody = 8;

    /// <summary>The weekend's activities come with the configuration.</summary>
    public AfterBattleTests() => App.InjectMetagame(Accounts.Configuration.Values);

    /// <summary>
    /// Read anew at each use, because going to the menus replaces the manager. It may be null on
    /// the way, so waiting conditions test App.ScreenManager before they touch Menus.
    /// </summary>
    private static ScreenManager Menus => App.ScreenManager!;

    /// <summary>The rewards appear over the matchmaking window, and are credited even if the next battle begins before the player collects
    /// them.</summary>
    [Fact]
    public void WhoFightsAgainAtOnceHasHisWeekendRewards()
    {
        GoIntoBattle();
        EndBattle();
        // The pay has to be in the account before the player goes on. Otherwise the later wait for
        // !Owes() could end at once, because nothing had been booked yet.
        FramesUntil(Owes);
        PressAgain();
        FramesUntil(() => App.ScreenManager is { Count: > 1 } && Menus.IsOnTop(Menus.Take<RewardsWindow>()));
        Assert.Contains(Menus.Screens, static screen => screen.Windows.Contains(Menus.JoinMatch));
        FramesUntil(() => !Owes());
        FramesUntil(() => App.State == App.AppState.Battle && App.NetworkManager.LocalController != null);
        // With a request still open, the account could already be ahead of the profile, and the
        // comparison below would fail by chance.
        FramesUntil(() => !App.GetMetagameHandlerClient().IsWaiting);
        var (kept, player) = (Kept(), App.UserProfile!);
        Assert.Equal(
            (kept.luckyTicket, kept.softCurrency, kept.techTreePoints, kept.totalScore),
            (player.luckyTicket, player.SoftCurrency, player.TechPoints, player.Stats.Score));
    }

    /// <summary>The game is closed while the results are still shown.</summary>
    [Fact]
    public void WhoClosesTheGameOverHisResultsFindsTheWeekendsRewardAtTheNextStart()
    {
        GoIntoBattle();
        EndBattle();
        SeeResults();
        FramesUntil(() => Owes() && App.UserProfile!.WeekendActivityReward != null);
        // The second host stands for the next start of the game. It shares the clock and takes
        // over only the preferences, so the reward has to come from the account.
        using var again = new Host(Time);
        again.Put(Host.Get<Preferences>());
        using var _ = again.Enter();
        StartGame(again, Id);
        App.InjectMetagame(Accounts.Configuration.Values);
        FramesUntil(() =>
        {
            // The second host is stepped by hand within the condition, since it has to move on
            // each time the condition is looked at.
            again.Step();
            return App.ScreenManager is { Count: > 0 } && Menus.IsOnTop(Menus.Take<RewardsWindow>());
        });
        FramesUntil(() =>
        {
            again.Step();
            return !Owes();
        });
        Assert.Null(App.UserProfile!.WeekendActivityReward);
    }

    /// <summary>The reward belongs to the day on which the battle was fought, not to the day on which the results are closed.</summary>
    [Fact]
    public void MidnightOverTheScoresTakesNoWeekendRewardAway()
    {
        // Only today counts, unlike in Prepare. If today is day 5, the list is [5], and after the
        // jump below the clock shows day 6, on which the activity is closed.
        Accounts.Configuration.Values.activity!.resourcesActivity!.activeIsoWeekDays = [Activity.TodayOfWeek];
        GoIntoBattle();
        EndBattle();
        FramesUntil(() => Host.Scenes.Find<MachResultScreen>() is { Continue: not null });
        // The day changes after the result screen is ready and before Continue is called, so the
        // battle and the closing of its results fall on different days.
        Time.Offset += TimeSpan.FromDays(1);
        SeeResults();
        Assert.NotNull(App.UserProfile!.WeekendActivityReward);
    }

    /// <summary>The player continues to the cups' window, which opens below the message.</summary>
    [Theory]
    [InlineData(true, "OnHookPopUp")]
    [InlineData(false, "NegativeBattlePopUp")]
    public void WhyABattleBroughtNothingIsToldWhereverHeComesBackTo(bool hasStoodStill, string told)
    {
        Frames(10);
        var player = App.UserProfile!;
        (player.IsOnHook, player.IsNegativeBattle) = (hasStoodStill, !hasStoodStill);
        // This reward puts its own window on top first. The message must wait until that window is
        // closed by the first Back.
        player.WeekendActivityReward = new() { softCurrency = 5 };
        // A resync would fetch a new profile, and the flags set by hand above would be gone with
        // the old one.
        App.GoToMenus(App.MenusScreen.TournamentScreen, forceResync: false);
        FramesUntil(() => App.ScreenManager is { Count: > 1 } && Menus.IsOnTop(Menus.Take<RewardsWindow>()));
        Menus.Back();
        Frames(60);
        Assert.Equal(told, Menus.Top!.Windows[0].Name);
        Menus.Back();
        Frames(60);
        Assert.Contains(Menus.LevelSelect.Screen, Menus.Screens);
        Assert.False(player.IsOnHook || player.IsNegativeBattle);
    }

    /// <summary>The battle has also interrupted crates, which open at home before the message is there.</summary>
    [Fact]
    public void WhyABattleBroughtNothingIsToldAfterHisCrates()
    {
        Frames(10);
        var (player, menus) = (App.UserProfile!, Menus);
        player.IsNegativeBattle = true;
        App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
        // Waits for a new manager, not just for any. Crates opened on the old one would vanish
        // with the menus that are being left.
        FramesUntil(() => App.ScreenManager is { Count: > 0 } && Menus != menus);
        ChestOpeningView.Open([new() { chestId = App.Chests[0].UniqueId, softCurrency = 5 }]);
        var view = Menus.Take<ChestOpeningView>();
        // Long enough for the message to push itself forward. The crates must still be on top
        // afterwards.
        Frames(300);
        Assert.True(Menus.IsOnTop(view));
        view.CloseView();
        FramesUntil(static () => Menus.Top!.Windows[0].Name == "NegativeBattlePopUp");
    }

    /// <summary>The battle's results are still being fetched when the player buys something at home.</summary>
    [Fact]
    public void WhatIsBoughtWhileTheResultsAreOnTheirWayIsPaidAndThere()
    {
        // Written into the account behind the game's back, hence the resync below, which brings
        // the 500 and the 1 into the profile.
        Kept(static player => (player.User.hardCurrency, player.User.energy) = (500, 1));
        var profile = App.UserProfile;
        App.ResyncServer();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected && Host.Get<StatusScreens>().Connecting == 0);
        profile = App.UserProfile;
        using var hasTime = new System.Threading.ManualResetEventSlim();
        // Occupies the account on another thread until hasTime is set, so the server can't answer
        // the request for the results while the purchase is made.
        var isBusy = System.Threading.Tasks.Task.Run(() => Accounts.TryUse(Id, _ => hasTime.Wait()));
        App.Instance.StartRoutine(Host.Find<IConnectionKeeper>()!.FetchResults());
        Frames(10);
        var purchase = App.Store.Buy(App.UserProfileData.FullEnergyPack!.CreatePackItem(), "Fuel");
        // The purchase has to finish while the account is still occupied, so it can't depend on
        // the server's answer.
        FramesUntil(() => purchase.IsFinished);
        Frames(10);
        hasTime.Set();
        FramesUntil(() => App.UserProfile != profile && App.IsMetagameConnected && !App.GetMetagameHandlerClient().IsWaiting);
        // Gives requests that follow from the new profile time to start, so that the second wait
        // sees them, too.
        Frames(30);
        FramesUntil(() => App.IsMetagameConnected && !App.GetMetagameHandlerClient().IsWaiting);
        var (kept, player) = (Kept(), App.UserProfile!);
        // The 500 from the beginning less 50 for the pack: it is paid exactly once, and the
        // fetched results don't undo it.
        Assert.Equal(450, kept.hardCurrency);
        Assert.Equal((kept.hardCurrency, kept.energy), (player.HardCurrency, player.Energy));
    }

    /// <summary>
    /// Opens the weekend's activity on all seven ISO weekdays, so that the tests don't depend on
    /// the day that the clock shows. The values belong to the server's configuration, which the
    /// constructor also injects into the game.
    /// </summary>
    protected override void Prepare(Player player)
    {
        for (var i = 0; i < 10; i++)
            player.AddBattle();
        var weekend = Accounts.Configuration.Values.activity!.resourcesActivity!;
        weekend.activeIsoWeekDays = [1, 2, 3, 4, 5, 6, 7];
        (weekend.conditions!.single, weekend.conditions.group) = (Everybody, Everybody);
    }

    /// <summary>True while the account holds a reward of the last battle that the game hasn't collected.</summary>
    private bool Owes()
    {
        // Kept hands the player to a callback, so the answer is carried out through this local.
        var owes = false;
        Kept(player => owes = player.Account.LastPay != null);
        return owes;
    }

    /// <summary>
    /// Waits for Continue and not just for the screen, since the screen can be in the scene before
    /// its button has anything to call.
    /// </summary>
    private void SeeResults()
    {
        FramesUntil(() => Host.Scenes.Find<MachResultScreen>() is { Continue: not null });
        Host.Scenes.Find<MachResultScreen>()!.Continue!();
    }

    /// <summary>
    /// The window with the Again button is looked up directly after Continue, with no frame in
    /// between, so SeeResults has to come first.
    /// </summary>
    private void PressAgain()
    {
        SeeResults();
        Host.Scenes.Find<BattleResultsWindow>()!.Again!();
    }
}
