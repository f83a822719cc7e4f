using System.Globalization;
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Career;

/// <summary>The windows of ranks, levels with their rewards, VIP levels, and the weekly league.</summary>
public sealed class CareerTests : WindowTest
{
    [Fact]
    public void EachGiftIsTakenOnceAndATankThatHeHasPaysItsPrice()
    {
        App.InjectMetagame(Server.Configuration.Values);
        // Gifts of shells need room.
        Change(static player => player.Ammo.Clear());
        Fetch();
        Result(Client.GetNewPlayerScoreActivity());
        Assert.True(LevelRewardController.IsAnyRewardAvalaible);
        var gifts = LevelGifts.All.Where(gift => gift.Level <= Profile.PlayerLevel.Level).ToList();
        var tanks = gifts.SelectMany(gift => gift.rewards!.duroz).Select(id => GameData.Current.Tanks[id]).ToList();
        Assert.All(tanks, tank => Assert.True(Profile.HasTank(tank)));
        var price = tanks.Sum(tank => tank.BaseStoreInfo.HardCurrency.OriginalValue);
        var gold = Kept().hardCurrency;
        var window = Open<LevelRewardPack>();
        for (var i = 0; i < gifts.Count; i++)
        {
            Press(window.GetAllBelow<RewardTile>().First(tile => tile.State == RewardTile.Stage.Ready));
            // Closes the reward's window and the opened crates.
            for (var tries = 0; tries < 8 && !Manager.IsOnTop(window); tries++)
            {
                if (Manager.Top!.Windows[0] is ChestOpeningView crate)
                    crate.CloseView();
                else
                    Manager.Back();
                Frames(30, 0.02);
            }
            Assert.True(Manager.IsOnTop(window));
        }
        Assert.DoesNotContain(window.GetAllBelow<RewardTile>(), tile => tile.State == RewardTile.Stage.Ready);
        Assert.False(LevelRewardController.IsAnyRewardAvalaible);
        var kept = Kept();
        Assert.True(price > 0 && kept.hardCurrency >= gold + price);
        Assert.Equal((kept.luckyTicket, kept.militaryToken), (Profile.luckyTicket, Profile.MilitaryToken));
        Fetch();
        Assert.Equal(gifts.Count, Result(Client.GetNewPlayerScoreActivity())!.claimedRewards!.Count);
    }

    [Fact]
    public void TheTankStandsOnTheStepOfItsLeague()
    {
        var window = Open<LeagueProgressionPopUp>();
        foreach (var league in new[] { App.Leagues[0], App.Leagues[^1] })
        {
            Profile.League = league;
            Profile.Touch();
            Frames(5, 0.1);
            var step = window.GetAllBelow<Button>().Single(button => button.GetAllBelow<Label>().Any(label => label.Text == league.Title));
            Assert.Equal(Middle(step), Middle(window.GetAllBelow<ModelView>().Single()), 1f);
        }

        static float Middle(Widget widget) => widget.Placement.GetBounds().Centre.X;
    }

    /// <summary>Shells beyond the limit would be lost, so the gift stays until some have been fired.</summary>
    [Fact]
    public void AGiftOfShellsWaitsForRoom()
    {
        var shells = Data.Ammo.First(static ammo => !ammo.Standard);
        App.InjectMetagame(Server.Configuration.Values);
        LevelGifts.All[0].rewards = Server.Configuration.Values.activity!.newPlayerScoreActivity!.contents![0].rewards =
            new() { ammos = [new() { id = shells.UniqueId, amount = 10 }] };
        Change(player =>
        {
            player.Ammo[shells.UniqueId] = shells.Limit - 5;
            player.Account.ClaimedLevels.AddRange(LevelGifts.All.Skip(1).Select(static gift => gift.target!));
        });
        Fetch();
        Result(Client.GetNewPlayerScoreActivity());
        Assert.False(LevelRewardController.IsAnyRewardAvalaible);
        var window = Open<LevelRewardPack>();
        var full = window.GetAllBelow<RewardTile>().Find(static tile => tile.Kind == "No room")!;
        Press(full);
        Assert.True(Manager.IsOnTop(window));
        Assert.Null(Result(Client.ClaimNewPlayerScoreActivityReward(LevelGifts.All[0].target!)));
        Assert.Equal(shells.Limit - 5, Kept().ammoCollection![shells.UniqueId]);

        Change(player => player.Ammo[shells.UniqueId] = 0);
        Fetch();
        Result(Client.GetNewPlayerScoreActivity());
        Assert.True(LevelRewardController.IsAnyRewardAvalaible);
        Frames(3);
        Press(window.GetAllBelow<RewardTile>().First(static tile => tile.State == RewardTile.Stage.Ready));
        Assert.Equal(10, Kept().ammoCollection![shells.UniqueId]);
    }

    /// <summary>The player has collected the reward on another device: the server refuses, and the button becomes active again.</summary>
    [Fact]
    public void ARefusedGiftCanBeAskedForAgain()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetNewPlayerScoreActivity());
        var window = Open<LevelRewardPack>();
        Change(static player => player.Account.ClaimedLevels.Add(LevelGifts.All[0].target!));
        for (var tries = 0; tries < 2; tries++)
        {
            var tile = window.GetAllBelow<RewardTile>().First(static tile => tile.State == RewardTile.Stage.Ready);
            Press(tile);
            Assert.True(tile.Interactable && Manager.IsOnTop(window));
        }
    }

    /// <summary>The game was closed before the league's result was shown, and the saved profile is in the new week already.</summary>
    [Fact]
    public void TheWeeksResultWaitsUntilItIsSeen()
    {
        var popup = Manager.Take<LeagueResetPopUp>();
        Profile.NewLeagueStarted = true;
        var menus = Host.Scenes.Current.Add(new LeagueController());
        menus.Object.Destroy();
        Fetch();
        Assert.False(Profile.NewLeagueStarted);
        Host.Scenes.Current.Add(new LeagueController());
        FramesUntil(() => Manager.IsOnTop(popup));
    }

    /// <summary>The week ended during a battle: the profile is fetched twice before home opens, and another window waits there,
    /// too.</summary>
    [Fact]
    public void WhoComesHomeAfterTheWeeksEndIsToldHowItWent()
    {
        Time.Offset += TimeSpan.FromDays(7);
        Fetch();
        Fetch();
        var (popup, draw) = (Manager.Take<LeagueResetPopUp>(), Manager.Take<LuckyDrawPopUp>());
        Manager.EnqueueWindow(draw, WindowPriority.Low2);
        Host.Scenes.Current.Add(new LeagueController());
        FramesUntil(() => Manager.IsOnTop(draw));
        Frames(30, 0.02);
        Manager.Back();
        ComeHomeAgain();
        FramesUntil(() => Manager.IsOnTop(popup));
    }

    /// <summary>The free draw has the same place in the queue, and would take it each day.</summary>
    [Fact]
    public void TheWeeksResultComesBeforeTheDailyDraw()
    {
        Time.Offset += TimeSpan.FromDays(7);
        Fetch();
        App.InjectMetagame(Server.Configuration.Values);
        Assert.True(LuckyDrawButton.IsFreeToday(Profile));
        Manager.DelayPopUps(float.MaxValue);
        Host.Scenes.Current.Add(new LeagueController());
        Host.Scenes.Current.Add(new StartPopups());
        var popup = Manager.Take<LeagueResetPopUp>();
        FramesUntil(() => Manager.GetWindows().Keys.Any(waiting => waiting.Window == popup), seconds: 0.05);
    }

    /// <summary>When the request for the ranking fails, the result comes from the profile alone. It doesn't say that the player had no
    /// points.</summary>
    [Fact]
    public void TheWeeksResultIsShownWithoutTheRanking()
    {
        (Profile.NewLeagueStarted, Profile.PreviousLeague) = (true, Profile.League);
        // First, since the answer could come at once.
        Client.Disconnect();
        Host.Scenes.Current.Add(new LeagueController());
        var popup = Manager.Take<LeagueResetPopUp>();
        FramesUntil(() => Manager.IsOnTop(popup));
        Assert.Contains(popup.GetAllBelow<Label>(), label => label.Text == $"Still {Profile.League.Title}");
        Assert.Contains(popup.GetAllBelow<Label>(), static label => label.Text == "Last week");
        Assert.DoesNotContain(
            popup.GetAllBelow<Label>(), static label => label.ActiveInScene && label.Text.StartsWith("Place 0", StringComparison.Ordinal));
        // The medals come before the gold.
        var texts = popup.GetAllBelow<Label>().ConvertAll(static label => label.Text);
        Assert.InRange(texts.IndexOf("Weekly Bronze"), 0, texts.IndexOf("+60"));
    }

    /// <summary>After weeks of absence, the player is paid for the last week with a battle, and the window says so.</summary>
    [Fact]
    public void AnOlderWeeksPrizeIsToldAsWhatItIs()
    {
        Change(player =>
        {
            player.EnterLeagueWeek();
            player.User.leagueScore = "60000";
        });
        Fetch();
        var gold = Profile.HardCurrency;
        Time.Offset += TimeSpan.FromDays(21);
        Fetch();
        Assert.Equal(gold + 60, Profile.HardCurrency);
        Host.Scenes.Current.Add(new LeagueController());
        var popup = Manager.Take<LeagueResetPopUp>();
        FramesUntil(() => Manager.IsOnTop(popup));
        Frames(60, 0.05);
        Assert.Equal(60, Host.Get<Wallet>().GoldOnItsWay);
        Assert.Contains(popup.GetAllBelow<Label>(), static label => label.Text == "Place 1");
        Assert.Contains(popup.GetAllBelow<Label>(), static label => label.Text == "The last week you fought");
        // The menus close for a battle while the result is still open.
        Manager.Object.Destroy();
        Frames(2);
        Assert.Equal(0, Host.Get<Wallet>().GoldOnItsWay);
    }

    /// <summary>The player was paid on Monday, closed the game before the result was shown, and returns weeks later.</summary>
    [Fact]
    public void AWeekThatWasPaidAndNotToldIsToldLater()
    {
        Change(player =>
        {
            player.EnterLeagueWeek();
            player.User.leagueScore = "60000";
        });
        Fetch();
        Profile.MarkLeagueSeen();
        var gold = Profile.HardCurrency;
        for (var week = 0; week < 3; week++)
        {
            Time.Offset += TimeSpan.FromDays(7);
            Fetch();
        }
        Assert.Equal(gold + 60, Profile.HardCurrency);
        Host.Scenes.Current.Add(new LeagueController());
        var popup = Manager.Take<LeagueResetPopUp>();
        FramesUntil(() => Manager.IsOnTop(popup));
        Frames(60, 0.05);
        Assert.Equal(60, Host.Get<Wallet>().GoldOnItsWay);
    }

    /// <summary>The first week's result was never shown, and the player went on fighting. The second week may bring gold or
    /// nothing.</summary>
    [Theory]
    [InlineData("60000", 120)]
    [InlineData("1", 60)]
    public void TheGoldOfAllWeeksThatWereNotToldIsTold(string score, int expected)
    {
        var gold = Profile.HardCurrency;
        Change(static player => player.EnterLeagueWeek());
        foreach (var points in (ReadOnlySpan<string>)["60000", score])
        {
            Change(player => player.User.leagueScore = points);
            Fetch();
            Time.Offset += TimeSpan.FromDays(7);
            Fetch();
        }
        Assert.Equal(gold + expected, Profile.HardCurrency);
        Host.Scenes.Current.Add(new LeagueController());
        var popup = Manager.Take<LeagueResetPopUp>();
        FramesUntil(() => Manager.IsOnTop(popup));
        Frames(60, 0.05);
        Assert.Equal(expected, Host.Get<Wallet>().GoldOnItsWay);
        var told = popup.GetAllBelow<GainTile>().Where(static tile => tile.ActiveInScene).Select(static tile => tile.Number.Text);
        Assert.Equal(expected, told.Sum(static text => text.StartsWith('+') ? int.Parse(text, CultureInfo.InvariantCulture) : 0));
    }

    /// <summary>The first player has gone on playing since; the ranking of the earlier week must not change.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(40)]
    public void WhoWasSecondIsPaidAsSecondHoweverLateHeComesBack(int weeks)
    {
        var first = Profile.Id;
        Change(static player => player.EnterLeagueWeek());
        Score(600_000);
        SignIn();
        Change(static player => player.User.leagueScore = "590000");
        var (second, gold) = (Profile.Id, Profile.HardCurrency);
        Client.Disconnect();
        for (var week = 0; week < weeks; week++)
        {
            Time.Offset += TimeSpan.FromDays(7);
            Score(100);
        }
        SignIn(second);
        Assert.Equal(gold + 30, Profile.HardCurrency);

        void Score(int score) => Use(first, player => player.User.leagueScore = $"{score}");
    }

    /// <summary>The gold is credited at once, and counted up in the purse when the result is shown. The result appears once, however often
    /// the profile is fetched.</summary>
    [Fact]
    public void TheWeeksResultIsShownOnceAndItsGoldFliesToThePurse()
    {
        var keeper = new ScriptedKeeper();
        Host.Put<IConnectionKeeper>(keeper);
        Change(player =>
        {
            player.EnterLeagueWeek();
            player.User.leagueScore = "60000";
        });
        Fetch();
        Host.Scenes.Current.Add(new LeagueController());
        Frames(5);
        Time.Offset += Profile.NextLeagueReset - Server.Now;
        Frames(5);
        Assert.Equal(0, keeper.Resyncs);
        Time.Offset += TimeSpan.FromSeconds(3);
        Frames(10);
        Assert.Equal(1, keeper.Resyncs);

        var gold = Profile.HardCurrency;
        Fetch();
        App.NotifyServerSyncDone();
        Settle();
        Frames(100, 0.05);
        var popup = Manager.Take<LeagueResetPopUp>();
        Assert.True(Manager.IsOnTop(popup));
        Assert.Equal((gold + 60, 60), (Profile.HardCurrency, Host.Get<Wallet>().GoldOnItsWay));
        Assert.Contains(popup.GetAllBelow<Label>(), label => label.Text == "Place 1");
        Press("Continue");
        Assert.Equal((gold + 60, 0), (Profile.HardCurrency, Host.Get<Wallet>().GoldOnItsWay));
        Fetch();
        App.NotifyServerSyncDone();
        Settle();
        Frames(100, 0.05);
        Assert.False(Manager.IsOnTop(popup));
        Assert.Equal(1, keeper.Resyncs);

        ComeHomeAgain();
        App.ShowPopupPlease(DebugUIType.LeagueResetPopup);
        FramesUntil(() => Manager.IsOnTop(popup));
    }

    /// <summary>VIP points for a daily login, granted by the server: neither a second login nor a clock that was set back brings
    /// more.</summary>
    [Fact]
    public void ComingBackIsWorthItsPointsOnceADay()
    {
        Change(
            static player =>
                (player.User.vipEndingDate, player.User.lastLoginDate, player.User.vipPoints) = (player.Now.AddDays(30), null, 100));
        Fetch();
        VipLoginPointsManager.Create();
        var bonus = Data.Balance.LoginBonusVip;
        foreach (var (move, points) in new[]
        {
            (0, 100 + bonus), (0, 100 + bonus), (1, 100 + (2 * bonus)), (-1, 100 + (2 * bonus)), (2, 100 + (3 * bonus)),
        })
        {
            Time.Offset += TimeSpan.FromDays(move);
            Fetch();
            App.NotifyServerSyncDone();
            App.NotifyServerSyncDone();
            Frames(3);
            Settle();
            Frames(3);
            Assert.Equal((points, points), (Kept().vipPoints, Profile.VipPoints));
        }
        Assert.Equal(0, Profile.DaysSinceLastPlayed);

        // The player stays past midnight.
        Time.Offset += TimeSpan.FromDays(1);
        Frames(3);
        Settle();
        Frames(3);
        Assert.Equal((100 + (4 * bonus), 100 + (4 * bonus)), (Kept().vipPoints, Profile.VipPoints));
    }

    /// <summary>The login's VIP points reach the next VIP level, whose crate the server has already opened.</summary>
    [Fact]
    public void ALevelsCrateThatCameWithTheDayIsHanded()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var next =
            Data.VipLevels.First(
                level => Data.Packs.Get(level.PackReward)?.ClaimablesFactories.OfType<ChestFactoryData>().Any() == true
                    && level.VipPointsNeeded > 0);
        Change(
            player =>
                (player.User.vipEndingDate, player.User.lastLoginDate, player.User.vipPoints) = (player.Now.AddDays(
                    30), null, next.VipPointsNeeded - 1));
        Fetch();
        VipLoginPointsManager.Create();
        App.NotifyServerSyncDone();
        Frames(3);
        Settle();
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<ClanWarClaimRewardPopUp>()));
        var kept = Kept();
        Assert.Equal(
            (kept.softCurrency, kept.hardCurrency, kept.cardCollection!.Values.Sum()),
            (Profile.SoftCurrency, Profile.HardCurrency, Profile.Inventory.OfType<PowerUpCardData.Item>()
                .Sum(Profile.Inventory.GetAmount)));
    }

    [Fact]
    public void AVipLevelIsComparedWithTheOwnOne()
    {
        VipLevelInfoWindow.Open();
        Frames(30, 0.02);
        var window = Manager.Take<VipLevelInfoWindow>();
        Press(window.GetAllBelow<Button>().Last(static button => button.Style == Look.Icon));
        Frames(30, 0.02);
        // The test player is VIP 4, so the window opens at VIP 5.
        Assert.Contains(window.GetAllBelow<Label>(), label => label.Text == "Once, on reaching VIP 6");
        Press(window.GetAllBelow<VipBtnController>()[0]);
        Assert.Contains(window.GetAllBelow<Label>(), label => label.Text == "−15%");
    }

    /// <summary>With real-money purchases available, the store doesn't sell VIP for gold.</summary>
    [Fact]
    public void TheVipButtonTellsWhatTheStoreAsks()
    {
        Change(static player => player.User.vipEndingDate = null);
        Fetch();
        VipLevelInfoWindow.Open();
        Frames(30, 0.02);
        var window = Manager.Take<VipLevelInfoWindow>();
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.Text == "from 40 gold");
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Profile.Touch();
        Frames(3);
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.Text == "from $3.99");
    }

    /// <summary>Several profiles in a row share the pending request, and cause one more together.</summary>
    [Fact]
    public void ManyProfilesAskForTheGiftsTogether()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Host.Scenes.Current.Add(new LevelRewardController());
        var before = Profile.Revision;
        for (var i = 0; i < 8; i++)
        {
            App.NotifyServerSyncDone();
            Frames(1, 0.02);
        }
        for (var i = 0; i < 8; i++)
        {
            Settle();
            Frames(10, 0.02);
        }
        // Two requests change the profile 16 times; one request for each profile would change it far more often.
        Assert.InRange(Profile.Revision - before, 1, 24);
    }

    [Fact]
    public void ARankListsWhatComesWithItsTanks()
    {
        RankListWindow.Open();
        Frames(30, 0.02);
        var window = Host.Scenes.Find<RankListWindow>()!;
        window.GetAllBelow<RewardTile>().Single(static tile => tile.GetAllBelow<Label>().Any(label => label.Text == "Tier 2 +3")).Click();
        Frames(5, 0.02);
        Assert.Contains(
            window.GetAllBelow<Label>(),
            static label => label.Text.StartsWith("+ ", StringComparison.Ordinal) && label.Text.Contains("Furrow"));
    }

    /// <summary>The progress and the frame belong to the rank that is described above. The bar is as full as its numbers tell, and as on
    /// the home screen.</summary>
    [Fact]
    public void TheChosenRankShowsHowFarItIs()
    {
        RankListWindow.Open();
        Frames(30, 0.02);
        var window = Host.Scenes.Find<RankListWindow>()!;
        var (tiles, meter, own) = (window.GetAllBelow<RewardTile>().ToList(), window.GetBelow<Meter>()!, App.Ranks.IndexOf(Profile.Rank));
        foreach (var (chosen, goal) in new[] { (own + 3, own + 3), (own, own + 1), (0, 0) })
        {
            tiles[chosen].Click();
            Frames(5, 0.02);
            Assert.Equal([tiles[chosen]], tiles.Where(static tile => tile.IsChosen));
            Assert.Equal(goal == 0 ? 1 : (float)Profile.Stats.Score / App.Ranks[goal].ScoreNeeded, meter.Value, 0.001f);
        }
    }

    /// <summary>Tabs replace each other, so "Back" leads to where the player came from.</summary>
    [Fact]
    public void TheTabsTakeEachOthersPlace()
    {
        var hangar = new Hangar();
        Host.Scenes.Current.Add(hangar);
        RankListWindow.Open();
        Frames(30, 0.02);
        Press("Leagues");
        Press("Levels");
        Assert.Equal(2, Manager.Count);
        Assert.True(Manager.IsOnTop(Manager.Take<LevelRewardPack>()));
        Assert.False(hangar.Place.Active);
        // The tank's shadow is hidden with the tank.
        Assert.DoesNotContain(hangar.Object.GetAllBelow<Decal>(), static spot => spot.Material?.Color is { R: 0, G: 0, B: 0 });
        Manager.Back();
        Profile.Touch();
        Frames(30, 0.02);
        Assert.Equal((Manager.BootScreen, true, true), (Manager.Top, hangar.Place.Active, hangar.Camera.Enabled));
    }
}
