using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Services.Ads;
using Duskroll.Services.Windows;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Mail.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using AlertBadge = Duskroll.Ui.Widgets.AlertBadge;
using EventServices = Duskroll.Services.Modules.EventServices;
using Module = Duskroll.Services.Modules.AnalyticsModule.Analytics;
using Poster = Duskroll.Ui.Widgets.Poster;
using Ribbon = Duskroll.Ui.Widgets.Ribbon;
using Spotlight = Duskroll.Ui.Widgets.Spotlight;

namespace Duskroll.Tests.Home;

public sealed class HomeTests : WindowTest
{
    private GarageHome Home => Manager.Take("GarageHome") as GarageHome ?? throw new InvalidOperationException("There is no home");

    private Button Arrow => Home.Object.GetBelow<SideBarWindow>()!.GetAllBelow<Button>().Find(static button => button is not HomeButton)!;

    /// <summary>Features that the player hasn't unlocked are hidden.</summary>
    [Fact]
    public void SectionsComeWhenTheyAreUnlocked()
    {
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        Assert.Contains("Paint", Captions());
        Change(static player => (player.User.levelId, player.User.totalBattles) = (player.Data.PlayerLevels[0].UniqueId, 0));
        Fetch();
        Frames(3, 0.02);
        Assert.DoesNotContain("Paint", Captions());
        Assert.Contains("Tanks", Captions());
    }

    /// <summary>The platform's achievements are reached from home, where the platform has such a service.</summary>
    [Fact]
    public void AchievementsAreReachedWhereThereAreAny()
    {
        var service = new KeptAchievements { IsSignedIn = true };
        Host.Get<PlatformServices>().Achievements = service;
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        Assert.DoesNotContain("Awards", Captions());
        service.IsAvailable = true;
        Frames(100, 0.02);
        Press("Awards");
        Assert.Equal(1, service.Shown);
    }

    [Fact]
    public void TheBestStandThereOnceTheServerHasToldThem()
    {
        foreach (var (name, score) in new[] { ("Marek", 900_000), ("Kofi", 700_000), ("Tofte", 800_000) })
            Server.Use(UniqueId.Generate(), player => (player.User.name, player.User.totalScore) = (name, score)).AsTask().GetAwaiter()
                .GetResult();
        Manager.ShowScreen(Home);
        var bar = Home.Object.GetBelow<TopPlayersBarWindow>()!;
        FramesUntil(() => Shown().Contains("Marek"));
        Assert.Equal(["1", "Marek", "2", "Tofte", "3", "Kofi"], Shown());
        // The tank's details cover the list while they are unfolded.
        Frames(30, 0.02);
        var list = bar.GetBelow<VerticalLayout>()!;
        Assert.Equal(1, list.Alpha);
        var unfold = Home.Object.GetBelow<TankPlate>()!.GetBelow<Button>()!;
        Press(unfold);
        Assert.Equal(0, list.Alpha);
        Press(unfold);
        Assert.Equal(1, list.Alpha);

        IEnumerable<string> Shown() =>
            bar.Object.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Skip(1).Select(static label => label.Text);
    }

    /// <summary>The mission for opening crates leads home, and highlights the crates there.</summary>
    [Fact]
    public void TheWayToTheCratesIsPointedOut()
    {
        Change(static player => player.User.finishedChestsTutorial = true);
        Fetch();
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        Home.Object.GetBelow<ChestsController>()!.PointOut();
        Frames(3);
        var light = Host.Scenes.Find<Spotlight>()!;
        var crate = Home.Object.GetAllBelow<ChestItemUI>().First(
            static place => place.State is not (ChestItemUI.ChestState.Empty or ChestItemUI.ChestState.Premium)).Placement.GetBounds();
        Assert.Equal(crate, light.Control!.Placement.GetBounds());
        Frames(90, 0.05);
        Assert.Null(Host.Scenes.Find<Spotlight>());
    }

    /// <summary>At the level for joining a legion, the button is marked until the legions have been opened once.</summary>
    [Fact]
    public void WhoMayJoinALegionIsTold()
    {
        Change(static player => player.User.finishedLegionTutorial = false);
        Fetch();
        ProfileReporter.Subscribe(Profile);
        Profile.PlayerClan = null;
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        var button = Home.Object.GetBelow<Duskroll.Social.Legions.Windows.LegionButton>()!;
        Assert.True(button.GetBelow<AlertBadge>()?.IsOn);
        Press(button);
        Assert.True(Kept().finishedLegionTutorial);
        Manager.Back();
        // An invitation updates the player's legions.
        Profile.PlayerClan = null;
        Frames(30, 0.02);
        Assert.Null(button.GetBelow<AlertBadge>());
    }

    /// <summary>The war's time runs out while home is open.</summary>
    [Fact]
    public void AWarThatEndsTellsHowItWent()
    {
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        App.ClanWar = new() { valid = true, endDate = App.ServerTime.AddSeconds(5) };
        Profile.Touch();
        Frames(3, 0.02);
        var notch = Home.Object.GetBelow<Duskroll.Social.Legions.Windows.ClanWarTopBarController>()!;
        Assert.DoesNotContain("Victory", notch.GetAllBelow<Label>().Select(static label => label.Text));
        Time.Offset += TimeSpan.FromSeconds(6);
        Frames(3, 0.02);
        Assert.Contains("Victory", notch.GetAllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>The tower and the lucky wheel are free once a day: their windows open at home once, and nothing else does.</summary>
    [Fact]
    public void WhatIsFreeTodayComesUpOnce()
    {
        App.InjectMetagame(Server.Configuration.Values);
        (Profile.NewPlayerScoreData, App.ActivityData.noticeActivity) = (null, null);
        Result(Client.GetFortuneTower());
        Assert.Equal((true, true), (Profile.luckDrawStates.free, Profile.FortuneTowerData!.isFree));
        Host.Scenes.Current.Add(new StartPopups());
        // A battle began before the windows opened, and has replaced the menus.
        foreach (var waiting in Manager.GetWindows().Keys.ToList())
            Manager.Dequeue(waiting.Window);
        Profile.Touch();
        Window[] free =
            [Manager.Take<Duskroll.Events.Tower.Windows.MineCleanWindow>(), Manager.Take<Duskroll.Crates.Draw.Windows.LuckyDrawPopUp>()];
        foreach (var window in free)
        {
            FramesUntil(() => Manager.IsOnTop(window));
            Frames(30, 0.02);
            Manager.Back();
            ComeHomeAgain();
        }
        Profile.Touch();
        Frames(400, 0.05);
        Assert.Equal(1, Manager.Count);
        // Another player of this machine hasn't seen them.
        SignIn();
        Change(Veteran.Become);
        Fetch();
        Profile.MarkLeagueSeen();
        Result(Client.GetFortuneTower());
        Frames(3);
        Assert.All(free, window => Assert.Contains(Manager.GetWindows().Keys, waiting => waiting.Window == window));
    }

    /// <summary>Another player's visits on the same machine don't change whose turn it is.</summary>
    [Fact]
    public void EachPlayerOfAMachineHasHisOwnTurns()
    {
        Window news = new() { Name = "News" }, draw = new() { Name = "Draw" };
        Assert.Same(news, ComesUp());
        SignIn();
        Assert.Same(news, ComesUp());
        Assert.Same(draw, ComesUp());

        Window ComesUp()
        {
            ComeHomeAgain();
            Manager.EnqueueWindow(news, WindowPriority.High);
            Manager.EnqueueWindow(draw, WindowPriority.Low);
            FramesUntil(() => Manager.Count > 1);
            var window = Manager.Top!.Windows[0];
            Frames(30, 0.02);
            Manager.Back();
            Frames(30, 0.02);
            return window;
        }
    }

    [Fact]
    public void AnOfferThatOnePlayerHasSeenStillComesForTheOthersOfTheMachine()
    {
        Window offer = new() { Name = "Offer" };
        Assert.True(ComesUp());
        Assert.False(ComesUp());
        SignIn();
        Assert.True(ComesUp());

        bool ComesUp()
        {
            ComeHomeAgain();
            Manager.EnqueueOffer(offer, WindowPriority.High, "");
            Frames(300, 0.02);
            var isShown = Manager.Count > 1;
            Manager.Back();
            Frames(30, 0.02);
            return isShown;
        }
    }

    /// <summary>The folded strip has one badge for all its buttons. The next home screen keeps the strip's state.</summary>
    [Fact]
    public void TheFoldedStripHasOneDotForAll()
    {
        Change(static player => player.Inventory.Clear());
        Fetch();
        Manager.ShowScreen(Home);
        FramesUntil(() => MissionsManager.Instance?.DailyMissions != null);
        // Another legion's invitation doesn't count as news.
        Profile.PlayerClan = null;
        Frames(3);
        var arrow = Arrow;
        var dot = arrow.GetBelow<AlertBadge>(inactive: true)!;
        Press(arrow);
        Assert.DoesNotContain("Missions", Captions());
        Assert.False(dot.ActiveInScene);

        Change(static player =>
        {
            foreach (var mission in player.Missions.missions!.Values)
                mission.progress = mission.targetValue;
        });
        Fetch();
        Profile.PlayerClan = null;
        MissionsManager.Instance!.UpdateMission();
        FramesUntil(() => dot.ActiveInScene);
        var next = new SideBarWindow();
        Host.Scenes.Current.Add(new Canvas { Children = [next] });
        Frames(3);
        Assert.False(Assert.Single(next.GetAllBelow<Button>(), static button => button.ActiveInScene) is HomeButton);
        next.Active = false;
        Press(arrow);
        Assert.Contains("Missions", Captions());
        Assert.False(dot.ActiveInScene);
    }

    /// <summary>The focus moves only to the banner that is visible, and the banners stop rotating while one has the focus.</summary>
    [Fact]
    public void TheKeyboardFindsTheBannerThatIsShown()
    {
        BeginSale();
        Manager.ShowScreen(Home);
        Frames(70, 0.02);
        var banners =
            Home.Object.GetBelow<RightSideHomeWindow>()!.GetAllBelow<Poster>().Where(static banner => banner.ActiveInScene).ToList();
        Assert.InRange(banners.Count, 2, 99);
        var focus = Host.Get<Focus>();
        for (var i = 0; focus.Control is not Poster; i++)
        {
            Assert.True(i < 100, "No way leads to the banners");
            Press(Key.Tab);
        }
        var seen = Assert.Single(banners, Spotlight.CanSee);
        Assert.Same(seen, focus.Control);
        Frames(300, 0.02);
        Assert.Same(seen, Assert.Single(banners, Spotlight.CanSee));
        Press(Key.Tab);
        Assert.IsNotType<Poster>(focus.Control, exactMatch: false);
        FramesUntil(() => !Spotlight.CanSee(seen));
    }

    /// <summary>The store for real money is asked only after the account server has agreed. Afterwards, home accepts clicks
    /// again.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ARestoreLeavesNothingInTheWay(bool isAgreed)
    {
        // This machine has no such store; the error shows that it was asked.
        Expect("In-app purchases are used before their initialization");
        Host.Put<Store.IClerk>(new StoreClerk());
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        var (id, begun) = (Profile.Id, 0);
        App.Store.WillUpdateItems += () => begun++;
        // The server refuses requests of another player.
        if (!isAgreed)
            Profile.Id = UniqueId.Generate();
        var restored = App.RestorePurchases();
        FramesUntil(() => restored.IsFinished);
        Profile.Id = id;
        Frames(60, 0.02);
        Assert.Equal((isAgreed, isAgreed ? 1 : 0), (restored.Result, begun));
        Press(Arrow);
        Assert.DoesNotContain("Missions", Captions());
    }

    /// <summary>The ribbon disappears at the end of the sale without any other event.</summary>
    [Fact]
    public void ARibbonGoesWhenItsSaleEnds()
    {
        BeginSale();
        Manager.ShowScreen(Home);
        Frames(70, 0.02);
        Assert.Contains("−15%", Ribbons());
        Time.Offset += TimeSpan.FromMinutes(6);
        Frames(70, 0.02);
        Assert.DoesNotContain("−15%", Ribbons());

        List<string> Ribbons() =>
            [.. Home.Object.GetAllBelow<Ribbon>().Where(static ribbon => ribbon.ActiveInScene).Select(static ribbon => ribbon.Text)];
    }

    /// <summary>A personal offer and a sale multiply, both in the price and in the discount that home and the events show.</summary>
    [Fact]
    public void HomeTellsWhatIsReallyTakenOff()
    {
        var own = PersonalOffers.Content.offers.Find(static offer => offer.alerts![0].type == "upgrades")!;
        Change(player => player.User.discountOffers =
        [
            new()
            {
                id = UniqueId.Generate(), startDate = player.Now, endDate = player.Now.AddDays(1),
                discounts = own.discounts, alerts = own.alerts,
            },
        ]);
        Fetch();
        BeginSale();
        App.ActivityData.upgradeSoftDiscountActivity = new()
        {
            startDate = "2000-01-01 00:00:00", endDate = App.ActivityData.tankDiscountActivity!.endDate, discount = 0.75f,
            tiers = [Profile.EquippedTank!.Tier],
        };
        Profile.ActivityLogs!.activityLogs!["upgradeSoftDiscount"] = Profile.ActivityLogs.activityLogs["tankDiscount"];
        Manager.ShowScreen(Home);
        Frames(70, 0.02);
        var part = Profile.EquippedTank.GetBuyablePartUpgrade(TankData.PartName.Muzzle, 1);
        var price = App.Store.GetPrice(part);
        Assert.Equal(0.6f, (float)price.Value / price.OriginalValue, 0.01f);
        Assert.Equal("−40%", Home.Object.GetBelow<UpgradeButton>()!.GetBelow<Ribbon>()!.Text);
        Assert.Equal("−40%", new WorkshopBanner().Value.Text);
    }

    /// <summary>Several offers share one tile, which unfolds them. Clicking beside them folds them up, and a single offer needs no
    /// unfolding.</summary>
    [Fact]
    public void OffersUnfoldFromOneTile()
    {
        var asked = 0;
        // A beginner gets no offers besides the coupons.
        Change(static player => player.User.totalBattles = 1);
        Fetch();
        Host.Get<Duskroll.Ui.Widgets.Wallet>().GetMore = (_, _) => asked++;
        Manager.ShowScreen(Home);
        Frames(70, 0.02);
        Assert.DoesNotContain("50 gold", Captions());
        var strip = Manager.Take<OfferStrip>();
        LocalServer.TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        Profile.Touch();
        Frames(70, 0.02);
        Press("Offers");
        Assert.True(Manager.IsOnTop(strip));
        Assert.Contains("50 gold", Shown());
        Press(strip.GetBelow<Button>()!);
        Assert.Equal((Home, 0), (Manager.Top, asked));

        Press("Offers");
        Press(Shown().First(static caption => caption.EndsWith("for less", StringComparison.Ordinal)));
        Assert.Equal((Home, 1), (Manager.Top, asked));
        Profile.HcRewardCoupon = null;
        Frames(3);
        Press("Offers");
        Assert.Equal((Home, 2), (Manager.Top, asked));

        IEnumerable<string> Shown() => strip.Object.GetAllBelow<HomeButton>().Where(static button => button.ActiveInScene)
            .Select(static button => button.GetBelow<Label>()!.Text);
    }

    /// <summary>A veteran fits the conditions of many packs, but only a few are offered at once, and others follow later. A pack's
    /// countdown starts when it is first shown.</summary>
    [Fact]
    public void FewPacksAreOfferedAtOnce()
    {
        LocalServer.TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        Manager.ShowScreen(Home);
        var (strip, seen) = (Manager.Take<OfferStrip>(), new HashSet<string>());
        Frames(3, 0.02);
        Assert.DoesNotContain(App.Packs, static pack => pack.ConditionType != null && pack.GetExpiration() != null);
        for (var day = 0; day < 8; day++)
        {
            Profile.Touch();
            Frames(3, 0.02);
            Manager.AppendWindow(strip);
            Frames(3, 0.02);
            var packs = strip.GetAllBelow<Duskroll.Offers.Windows.PackTile>(inactive: true).Where(static tile => tile.Active)
                .Select(static tile => tile.GetBelow<Label>(inactive: true)!.Text).ToList();
            Assert.InRange(packs.Count, 0, 6);
            seen.UnionWith(packs);
            Manager.Back();
            Frames(30, 0.02);
            Time.Offset += TimeSpan.FromDays(1);
        }
        Assert.InRange(seen.Count, 8, 30);
    }

    /// <summary>Home is idle, with videos on offer and without any countdown that would change each second.</summary>
    [Fact]
    public void NothingIsAllocatedWhileNothingHappens()
    {
        Host.Scenes.Lasting.Add(new AdsManager());
        Host.Get<PlatformServices>().Ads = new HouseAds(Host);
        AdsController.Instance.Init();
        Change(static player => player.CrateSlots.Clear());
        Fetch();
        (Profile.DiscountCoupon, Profile.HcRewardCoupon, Profile.Medals) = (null, null, []);
        Manager.ShowScreen(Home);
        // Waits until the leaderboard has changed once.
        Frames(400, 1 / 60.0);
        Assert.Contains("Free gold", Captions());
        // An answer from the server may allocate during some of the measurements, but not during all.
        Assert.InRange(Enumerable.Range(0, 5).Min(_ => Allocate()), 0, 1000);

        long Allocate()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Frames(120, 1 / 60.0);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Theory]
    [InlineData(99_999, "99,999")]
    [InlineData(100_000, "100K")]
    [InlineData(99_999_999, "99,999K")]
    [InlineData(100_000_000, "100M")]
    [InlineData(int.MaxValue, "2B")]
    public void LongScoresAreShort(int score, string text) => Assert.Equal(text, TopBar.MinifyLong(score));

    /// <summary>All dates and times are shown in the player's time zone.</summary>
    [Fact]
    public void TheClockIsThePlayers()
    {
        Time.Zone = TimeZoneInfo.CreateCustomTimeZone("His", TimeSpan.FromHours(13), "His", "His");
        Manager.ShowScreen(Home);
        Frames(5, 0.02);
        Assert.Contains(Home.Object.GetBelow<TopBar>()!.GetAllBelow<Label>(), label => label.Text == $"{Time.GetLocalNow():MM/dd HH:mm}");
    }

    /// <summary>Progress is counted from the current level's start, as in the bar after a battle.</summary>
    [Fact]
    public void ALevelBeginsAtNothing()
    {
        Change(static player => (player.User.levelId, player.User.totalBattles) = (player.Data.PlayerLevels[3].UniqueId, 8));
        Fetch();
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        Assert.Contains("200 / 400", Home.Object.GetAllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>Opening a place removes its ribbon "New", also when the player changes nothing there.</summary>
    [Fact]
    public void APlaceThatWasOpenedIsNotNewAnyMore()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Manager.ShowScreen(Home);
        Frames(70, 0.02);
        Press("Events");
        var draw = Manager.Take<EventStrip>().GetBelow<Duskroll.Crates.Draw.Windows.LuckyDrawButton>()!;
        Assert.Equal("New", draw.GetBelow<Ribbon>()?.Text);
        // Answers would update the home screen, too.
        var answer = HoldAnswers();
        PressInHaste(draw);
        Frames(30, 0.02);
        Manager.Back();
        Frames(30, 0.02);
        PressInHaste(Manager.Object.GetBelow<EventsButton>()!);
        Frames(30, 0.02);
        Assert.Null(draw.GetBelow<Ribbon>());
        answer.Set();
    }

    /// <summary>Players who never share the link see the invitation's badge once a day. It comes back for a reward to collect.</summary>
    [Fact]
    public void AnInvitationThatWasOpenedIsNoNewsUntilTomorrow()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Profile.ClaimInviteRewardsTime = null;
        Manager.ShowScreen(Home);
        Frames(70, 0.02);
        Press("Events");
        var invitation = Manager.Take<EventStrip>().GetBelow<InviteButton>()!;
        Assert.Equal(1, invitation.News);
        PressInHaste(invitation);
        Frames(30, 0.02);
        Manager.Back();
        Frames(30, 0.02);
        Assert.Equal(0, invitation.News);
        Time.Offset += TimeSpan.FromDays(1);
        Profile.Touch();
        Frames(3);
        Assert.Equal(1, invitation.News);
        InviteNewPopUp.Open();
        Frames(40, 0.02);
        Assert.Equal(0, invitation.News);
        Press("Copy the link");
        Frames(3);
        Assert.Equal(1, invitation.News);
    }

    /// <summary>Cards that could be equipped are marked until the loadout was opened; another card marks it again.</summary>
    [Fact]
    public void WhatWasLookedAtIsNoNewsAnyMore()
    {
        var cards = GameData.Current.Cards.Where(static card => card.Tier == 1).Take(3).ToList();
        Profile.Inventory.RemoveAllWhere(static item => item is PowerUpCardData.Item);
        Profile.ConsumableInventory.Clear();
        Profile.BattleDeck = [null, null, null];
        Profile.Inventory.Add(cards[0].CreateItem(), 2, true);
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        var loadout = Home.Object.GetBelow<LoadoutButton>()!;
        Assert.Equal(2, loadout.GetBelow<AlertBadge>(inactive: true)!.Count);
        Press(loadout);
        Manager.Back();
        Profile.Touch();
        Frames(30, 0.02);
        Assert.Equal(0, loadout.GetBelow<AlertBadge>(inactive: true)!.Count);
        Profile.Inventory.Add(cards[1].CreateItem(), 1, true);
        Profile.Touch();
        Frames(30, 0.02);
        Assert.Equal(3, loadout.GetBelow<AlertBadge>(inactive: true)!.Count);
    }

    /// <summary>Unused items, such as free fuel from a crate, are counted on the loadout's button.</summary>
    [Fact]
    public void WhatWaitsToBeUsedIsToldAtTheLoadout()
    {
        Profile.BattleDeck = [.. GameData.Current.Cards.Take(3)];
        Profile.ConsumableInventory.Clear();
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        var loadout = Home.Object.GetBelow<LoadoutButton>()!;
        Assert.Equal(0, Told());
        for (var count = 1; count < 3; count++)
        {
            Profile.ConsumableInventory.Add(new()
            {
                id = UniqueId.Generate(), itemId = GameData.Current.UnlimitedEnergyPacks[0].UniqueId,
                expiresAt = App.ServerTime.AddDays(9),
            });
            Frames(3);
            Assert.Equal(count, Told());
            Press(loadout);
            Manager.Back();
            Profile.Touch();
            Frames(30, 0.02);
            Assert.Equal(0, Told());
        }

        int Told() => loadout.GetBelow<AlertBadge>(inactive: true)!.Count;
    }

    /// <summary>Both windows compete for the same slot in the queue: the news opens first, and the rewards next time.</summary>
    [Fact]
    public void NewsAndGiftsComeUpOneAfterTheOther()
    {
        App.InjectMetagame(Server.Configuration.Values);
        App.ActivityData.noticeActivity = new()
        {
            startDate = "2000-01-01 00:00:00", endDate = "2099-01-01 00:00:00", messages = new() { ["en"] = "Hello" },
        };
        Result(Client.GetNewPlayerScoreActivity());
        Assert.True(Duskroll.Career.Windows.LevelRewardController.IsAnyRewardAvalaible);
        Host.Scenes.Current.Add(new StartPopups());
        foreach (var window in (Window[])[Manager.Take<NoticePopup>(), Manager.Take<Duskroll.Career.Windows.LevelRewardPack>()])
        {
            FramesUntil(() => Manager.IsOnTop(window));
            Profile.Touch();
            Frames(30, 0.02);
            Manager.Back();
            ComeHomeAgain();
        }
    }

    [Fact]
    public void TheWayFromThePursesToTheStoreIsReported()
    {
        var recorder = Host.Get<EventServices>().Recorder;
        Module.Instance!.Loggers.Add(recorder);
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        Press(Home.Object.GetBelow<TopBar>()!.GetAllBelow<Duskroll.Ui.Widgets.Purse>()[^1]);
        Assert.Contains(recorder.Events, static told => $"{told}".Contains("StoreButtonClicked") && $"{told}".Contains("Source=TopBar"));
    }

    /// <summary>Gains are announced once, however often the profile is fetched. Expenses aren't, nor what a crate has just shown.</summary>
    [Fact]
    public void GainsAreToldInPassing()
    {
        Host.Scenes.Current.Add(new GameEventsController());
        Fetch();
        Fetch();
        App.UserProfile!.HardCurrencyChanged += static () => { };
        App.UserProfile!.Reward(new() { hardCurrency = 7 }, isDoubleChestReward: false);
        App.UserProfile!.TutorialChestOpenHandler(timeElapsed: 1);
        App.UserProfile!.HardCurrency += 50;
        App.UserProfile!.HardCurrency -= 20;
        Frames(30, 0.02);
        Assert.Equal("+50", Assert.Single(Host.Scenes.Find<GainsMessage>()!.GetAllBelow<Label>()).Text);
        Assert.DoesNotContain(
            Host.Scenes.FindAll<Label>(), label => label.Text.StartsWith("+50 (", StringComparison.Ordinal) || label.Text.Contains("20"));
        // The message is hidden while a window is open.
        var message = Host.Scenes.Find<GainsMessage>()!.GetBelow<Panel>()!;
        Assert.Equal(1, message.Alpha);
        Manager.AppendWindow(new Window());
        Frames(300, 0.02);
        Assert.Equal(0, message.Alpha);
        Manager.Back();
        Frames(60, 0.02);
        Assert.Equal(1, message.Alpha);
    }

    /// <summary>A notification that comes while the gains are shown moves them down, and both leave the news free.</summary>
    [Fact]
    public void MessagesDontCoverOneAnother()
    {
        var events = Host.Scenes.Current.Add(new GameEventsController());
        Widget[] news = [new NotificationMessageController(), new PlayerEventNotificationMessageController()];
        Host.Scenes.Current.Add(new Canvas { Children = news });
        events.NotificaSoftCurrencyReward(50);
        Frames(30, 0.02);
        events.PartyCreated("Polly");
        Frames(30, 0.02);
        Widget[] toasts = [Host.Scenes.Find<NotificationsController>()!, Host.Scenes.Find<GainsMessage>()!];
        var places = news.Concat(toasts.Select(static toast => toast.GetAllBelow<Panel>().Single(static panel => panel.ActiveInScene)))
            .Select(static message => message.Placement.GetBounds()).ToList();
        Assert.All(places.Zip(places.Skip(1)), static pair => Assert.InRange(pair.Second.Top, 0, pair.First.Y));
    }

    /// <summary>Season coins and military tokens are different things, so the toast shows the coin's own picture.</summary>
    [Fact]
    public void SeasonCoinsAreToldWithTheirOwnPicture()
    {
        Host.Put<IIntegralShopManager>(new OpenSeasonShop());
        Host.Scenes.Current.Add(new GameEventsController());
        var coin = App.TankTokenDatas.OfType<IntegralTokenData>().First();
        Profile.Inventory.Add(coin.GetItem(), 12, false);
        Frames(30, 0.02);
        var message = Host.Scenes.Find<GainsMessage>()!;
        Assert.Equal((coin.Thumbnail, "+12"), (message.GetBelow<Duskroll.Ui.Widgets.Amount>()!.Icon, message.GetBelow<Label>()!.Text));
    }

    /// <summary>The gift replaces the selected tank, right above the button for a battle, so a message explains it.</summary>
    [Fact]
    public void AGiftThatTakesTheChosenTanksPlaceIsTold()
    {
        Host.Scenes.Current.Add(new GameEventsController());
        var former = Profile.EquippedTank!;
        var gift = GameData.Current.Tanks.First(tank => !Profile.HasTank(tank));
        Profile.ApplyAnnexReward(new() { softCurrency = 5, duroz = [former.Data.UniqueId] });
        Frames(30, 0.02);
        Assert.False(IsTold());
        Profile.ApplyAnnexReward(new() { duroz = [gift.UniqueId] });
        Frames(30, 0.02);
        Assert.Equal((gift, true), (Profile.EquippedTank!.Data, IsTold()));

        bool IsTold() => Host.Scenes.FindAll<Label>().Exists(
            label => label.ActiveInScene && label.Text == $"{gift.Title} is yours and takes the place of {former.Title}");
    }

    /// <summary>Starts a sale of tanks and paint that lasts five minutes.</summary>
    private void BeginSale()
    {
        App.ActivityData.tankDiscountActivity = App.ActivityData.customItemDiscountActivity = new()
        {
            startDate = "2000-01-01 00:00:00", endDate = $"{App.ServerTime.AddMinutes(5):yyyy-MM-dd HH:mm:ss}", discount = 0.85f,
        };
        var begun = new List<ActivityLogs.ActivityLogData> { new() { startAt = "2000-01-01 00:00:00", enableByPayer = true } };
        Profile.ActivityLogs = new() { activityLogs = new() { ["tankDiscount"] = begun, ["customItemDiscount"] = begun } };
    }

    private List<string> Captions() =>
        [.. Home.Object.GetAllBelow<HomeButton>().Where(static button => button.ActiveInScene)
            .Select(static button => button.GetBelow<Label>()!.Text)];

    private sealed class OpenSeasonShop : IIntegralShopManager
    {
        public bool IsUnlcokActive => true;

        public int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info) => 0;
    }
}
