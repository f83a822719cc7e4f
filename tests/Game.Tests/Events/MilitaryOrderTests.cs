using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Events;

/// <summary>Military orders, with the points counted by the account server.</summary>
public sealed class MilitaryOrderTests : WindowTest
{
    private const int Service = Activity.MilitaryMeritCategory_0;

    [Fact]
    public void FullPayOpensTheSecondRowAndBothAreTakenOnce()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Change(player =>
        {
            // Exactly what the second step needs.
            player.MilitaryOrders.Find(Service)!.totalScores = 140;
            player.User.hardCurrency = 1000;
        });
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        Assert.Equal(2, MilitaryOrderWindow.CountReady(Profile));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var window = Manager.Take<MilitaryOrderWindow>();
        Press(Ready()[0]);
        Take();
        Assert.Single(Ready());

        Press(window.GetAllBelow<RewardTile>().First(tile => tile is { State: RewardTile.Stage.Locked, ActiveInScene: true }));
        Assert.True(Manager.IsOnTop(Manager.Take<HighMilitaryWindow>()));
        Press(Manager.Take<HighMilitaryWindow>().GetBelow<PriceButton>()!);
        Settle();
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(window));
        Assert.Equal((600, 600), (Kept().hardCurrency, Profile.HardCurrency));
        for (var tiles = Ready(); tiles.Count > 0; tiles = Ready())
        {
            Press(tiles[0]);
            Take();
        }
        var merit = Result(Client.GetMilitaryMerit(Service))!;
        Assert.All([merit.receivedRewards!, merit.receivedExtraRewards!], static received => Assert.Equal([70, 140], received));
        Assert.Equal(Kept().militaryToken, Profile.MilitaryToken);

        List<RewardTile> Ready() =>
            window.GetAllBelow<RewardTile>().FindAll(tile => tile is { State: RewardTile.Stage.Ready, ActiveInScene: true });

        void Take()
        {
            Assert.True(Manager.IsOnTop(Manager.Take<RewardsWindow>()));
            Press(Manager.Take<RewardsWindow>().GetBelow<MainButton>()!);
            Frames(30, 0.02);
            Assert.True(Manager.IsOnTop(window));
        }
    }

    /// <summary>The contents of a reward's crate are credited when it opens, in the client and on the server.</summary>
    [Fact]
    public void AStepsCrateIsOpenedBeforeHisEyes()
    {
        App.InjectMetagame(Server.Configuration.Values);
        var step = Server.Configuration.Values.militaryMerit![0].contents!.First(static step => step.extraRewards?.chests.Count > 0);
        Change(player =>
        {
            var merit = player.MilitaryOrders.Find(Service)!;
            (merit.totalScores, merit.hasExtraRewards) = (step.target, true);
        });
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var tile = Manager.Take<MilitaryOrderWindow>().GetAllBelow<RewardTile>()
            .Last(static tile => tile is { State: RewardTile.Stage.Ready, ActiveInScene: true });
        tile.Click();
        Settle();
        Frames(30, 0.02);
        Press(Manager.Take<RewardsWindow>().GetBelow<MainButton>()!);
        Assert.True(Manager.IsOnTop(Manager.Take<ClanWarClaimRewardPopUp>()));
        Press("Open");
        Assert.True(Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
        AssertBothSidesAgree();
    }

    /// <summary>On an order's first day, home marks it until the player opens it, unless all rewards have been collected.</summary>
    [Theory]
    [InlineData(Service, false)]
    [InlineData(Service, true)]
    [InlineData(Activity.MilitaryMeritCategory_1, false)]
    [InlineData(Activity.MilitaryMeritCategory_1, true)]
    public void TheFirstDayIsToldOfWhileSomethingIsLeft(int category, bool isEmptied)
    {
        if (category != Service)
            Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetMilitaryMerit(category));
        var merit = Profile.GetMilitaryMeritData(category)!;
        merit.startDate = App.ServerTime;
        var targets = Profile.GetMilitaryMeritContentsByVersion(category)!.ConvertAll(static step => step.target);
        if (isEmptied)
            (merit.totalScores, merit.hasExtraRewards, merit.receivedRewards, merit.receivedExtraRewards) =
                (targets.Max(), true, targets, [.. targets]);
        Poster card = category == Service ? new OrdersCard() : new SeasonOrdersCard();
        Host.Scenes.Current.Add(new Canvas { Children = [card] });
        ((IHomePart)card).Refresh(Profile);
        Assert.Equal(!isEmptied, card.Badge.IsOn);
        card.Click();
        ((IHomePart)card).Refresh(Profile);
        Assert.False(card.Badge.IsOn);
    }

    /// <summary>Collecting a reward keeps the list's scroll position.</summary>
    [Fact]
    public void TheListStaysWhereSomethingWasCollected()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Change(static player => player.MilitaryOrders.Find(Service)!.totalScores = 900);
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var ladder = Manager.Take<MilitaryOrderWindow>().GetBelow<Ladder>()!;
        ladder.BringIntoView(ladder.Steps[11], atOnce: true);
        Frames(30, 0.02);
        var place = ladder.ScrollPosition;
        Press(ladder.Steps[10].Above!);
        Press(Manager.Take<RewardsWindow>().GetBelow<MainButton>()!);
        Frames(30, 0.02);
        Assert.Equal((RewardTile.Stage.Taken, place), (ladder.Steps[10].Above!.State, ladder.ScrollPosition));
        Assert.NotEqual(0, place.X);
    }

    /// <summary>The window that sells full pay is the confirmation itself. It stays open when the purchase fails.</summary>
    [Fact]
    public void FullPayAsksOnceAndStaysWhenRefused()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        App.InjectMetagame(Server.Configuration.Values);
        Change(static player => player.User.hardCurrency = 1000);
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        HighMilitaryWindow.Open(Service);
        Frames(30, 0.02);
        var window = Manager.Take<HighMilitaryWindow>();
        // The gold was spent on another device.
        Change(static player => player.User.hardCurrency = 0);
        Press(window.GetBelow<PriceButton>()!);
        // A refused purchase makes the client fetch the profile.
        Fetch();
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(window));
        Assert.False(Result(Client.GetMilitaryMerit(Service))!.hasExtraRewards);

        Change(static player => player.User.hardCurrency = 1000);
        Fetch();
        Press(window.GetBelow<PriceButton>()!);
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<MilitaryOrderWindow>()));
        Assert.Equal(600, Kept().hardCurrency);
    }

    /// <summary>Missing points are sold only after a confirmation.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoDoesntWantThePointsKeepsHisGold(bool isWanted)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        Server.Configuration.Values.militaryMerit!.Find(static merit => merit.category == Service)!.config!.convertLimitDays = 30;
        App.InjectMetagame(Server.Configuration.Values);
        Change(player =>
        {
            var merit = player.MilitaryOrders.Find(Service)!;
            (merit.totalScores, merit.hasExtraRewards) = (100, true);
            player.User.hardCurrency = 1000;
        });
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        Press(Manager.Take<MilitaryOrderWindow>().GetBelow<Ladder>()!.GetAllBelow<PriceButton>()
            .First(static button => button.ActiveInScene));
        if (isWanted)
            Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium));
        else
            Press("Cancel");
        Frames(30, 0.02);
        FramesUntil(() => Kept().hardCurrency < 1000 == isWanted && Profile.HardCurrency == Kept().hardCurrency);
        Assert.Equal(isWanted, Kept().hardCurrency < 1000);
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);
    }

    /// <summary>Rewards that require the season's gear aren't counted as ready, and can't be bought with points that the player already
    /// has.</summary>
    [Fact]
    public void TheSeasonsLastRewardsWaitForItsGear()
    {
        const int season = Activity.MilitaryMeritCategory_1;
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = season, contents =
            [
                new() { target = 50, rewards = new() { luckyTicket = 1 } },
                new() { target = 90, rewards = new() { luckyTicket = 2 }, extraRewards = new() { luckyTicket = 3 } },
            ],
            config = new()
            {
                enabled = true, dailyLimit = 60, gearLimit = 60, convertLimitDays = 30,
                startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}", endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Assert.NotNull(Result(Client.GetMilitaryMerit(season)));
        Change(player =>
        {
            player.MilitaryOrders.Find(season)!.totalScores = 100;
            player.User.hardCurrency = 1000;
        });
        Fetch();
        Result(Client.GetMilitaryMerit(season));
        Frames(5);
        Assert.DoesNotContain(
            Host.Get<EventServices>().Recorder.Events, static told => told.Name.StartsWith("MilitaryReach", StringComparison.Ordinal));
        // The window opens with the only order that the player has.
        Assert.Null(Profile.GetMilitaryMeritData(Service));
        Assert.Equal(1, MilitaryOrderWindow.CountReady(Profile, season));

        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var window = Manager.Take<MilitaryOrderWindow>();
        Buy(window.GetBelow<Ladder>()!.GetAllBelow<PriceButton>().Single(static button => button.ActiveInScene), left: 900);
        Assert.Equal(2, MilitaryOrderWindow.CountReady(Profile, season));
        Assert.DoesNotContain(window.GetBelow<Ladder>()!.GetAllBelow<PriceButton>(), static button => button.ActiveInScene);
        Buy(
            window.GetAllBelow<RewardTile>().First(static tile => tile is { State: RewardTile.Stage.Locked, ActiveInScene: true }),
            left: 700);
        Assert.True(Result(Client.GetMilitaryMerit(season)) is { hasExtraRewards: true, hasExtraGear: true });
        Assert.False(Result(Client.GetMilitaryMerit(Service))!.hasExtraRewards);

        void Buy(Button way, int left)
        {
            Press(way);
            Assert.True(Manager.IsOnTop(Manager.Take<HighMilitaryWindow>()));
            Press(Manager.Take<HighMilitaryWindow>().GetBelow<PriceButton>()!);
            FramesUntil(() => Manager.IsOnTop(window));
            // The closing window is still fading out.
            Frames(60, 0.02);
            Assert.Equal((left, left), (Kept().hardCurrency, Profile.HardCurrency));
        }
    }

    /// <summary>The purchase brings the reached levels' rewards at once, also those of a level that is reached exactly. What doesn't fit
    /// the row is behind its last tile.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AllThatIsSoldIsShown(bool isGear)
    {
        const int season = Activity.MilitaryMeritCategory_1;
        var prizes = new Email.Annex
        {
            hardCurrency = 1, softCurrency = 2, energy = 3, luckyTicket = 4, militaryToken = 5, techTreePoints = 6,
            score = 7, vipPoints = 8,
            chests = [App.Chests[0].UniqueId], decals = [Data.Decals[0].UniqueId], patterns = [Data.Patterns[0].UniqueId],
        };
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = season,
            contents =
            [
                new() { target = 50, extraRewards = isGear ? null : prizes },
                new() { target = 90, rewards = isGear ? prizes : null },
            ],
            config = new()
            {
                enabled = true, dailyLimit = 60, gearLimit = 60, startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
                endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetMilitaryMerit(season));
        Profile.GetMilitaryMeritData(season)!.totalScores = isGear ? 90 : 50;
        HighMilitaryWindow.Open(season, isGear);
        Frames(30, 0.02);
        var kinds = BundleItem.Of(prizes).Select(static item => item.Picture).ToHashSet();
        foreach (var state in (RewardTile.Stage[])[RewardTile.Stage.Promised, RewardTile.Stage.Offered])
        {
            var row = Manager.Take<HighMilitaryWindow>().GetAllBelow<RewardTile>()
                .FindAll(tile => tile.ActiveInScene && tile.State == state);
            Assert.Equal("+4", row[^1].GetAllBelow<Label>().First(static label => label.Text.Length > 0).Text);
            Press(row[^1]);
            var rest = Manager.Take<RewardShowWindow>();
            Assert.True(Manager.IsOnTop(rest));
            var behind = rest.GetAllBelow<CommonRewardItem>().Select(static cell => cell.Icon!);
            Assert.Equal(kinds, [.. row.SkipLast(1).Select(static tile => tile.Picture!), .. behind]);
            Manager.Back();
            Frames(60, 0.02);
        }
    }

    /// <summary>The season's order has rules of its own: its last levels need gear.</summary>
    [Theory]
    [InlineData(Service, false)]
    [InlineData(Activity.MilitaryMeritCategory_1, true)]
    public void TheRulesAreThoseOfTheOpenOrder(int category, bool needsGear)
    {
        if (category != Service)
            Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetMilitaryMerit(category));
        if (category == Service)
            MilitaryOrderWindow.Open();
        else
            MilitaryOrderWindow.ShowIntegralMilitaryView();
        Frames(30, 0.02);
        Press("Rules");
        Assert.Equal(needsGear, Manager.DescriptionPopUp.GetAllBelow<Label>()
            .Exists(static label => label.Text.Contains("season’s gear", StringComparison.Ordinal)));
    }

    /// <summary>The season's order opens on request; the next time, the window opens with the regular order again.</summary>
    [Fact]
    public void TheSeasonsOrderIsShownToWhoAsksForIt()
    {
        const int season = Activity.MilitaryMeritCategory_1;
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = season, contents = [new() { target = 50 }],
            config = new()
            {
                enabled = true, dailyLimit = 25, startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
                endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetMilitaryMerit(Service));
        Result(Client.GetMilitaryMerit(season));
        foreach (var (open, tab) in new (Action, int)[]
        {
            (MilitaryOrderWindow.ShowIntegralMilitaryView, 1), (MilitaryOrderWindow.Open, 0),
        })
        {
            open();
            Frames(30, 0.02);
            Assert.Equal(tab, Manager.Take<MilitaryOrderWindow>().GetBelow<TabBar>()!.Open);
            Manager.Back();
            Frames(30, 0.02);
        }
    }

    [Fact]
    public void ASeasonThatHasNotBegunTellsWhenItDoes()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.ShowIntegralMilitaryView();
        Frames(30, 0.02);
        var tabs = Manager.Take<MilitaryOrderWindow>().GetBelow<TabBar>()!;
        Assert.Equal(0, tabs.Open);
        Press(tabs.Tabs[1]);
        Frames(30, 0.02);
        Assert.Equal(0, tabs.Open);
        Assert.StartsWith("The next season order begins in 31d", Host.Scenes.Find<GenericMessage>()!.GetBelow<Label>()!.Text);
    }

    /// <summary>The menus are created anew after each battle, and must count it once, also if the game was killed on the way
    /// home.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ABattleCountsForTheSeasonsOrderOnComingHome(bool isKilled)
    {
        var kept = Path.Combine(Folder, "kept.json");
        Host.Put(new Preferences(kept));
        const int season = Activity.MilitaryMeritCategory_1;
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = season, contents = [new() { target = 50 }],
            config = new()
            {
                enabled = true, dailyLimit = 25, rewardPerBattle = 20, startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
                endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(Server.Configuration.Values);
        Assert.Equal(
            [0, 20, 20, 25],
            [ComeHome(hasFought: false), ComeHome(hasFought: true), ComeHome(hasFought: false), ComeHome(hasFought: true)]);

        int ComeHome(bool hasFought)
        {
            if (hasFought)
                Change(static player => player.Credit(new() { win = true }, Player.Wage.WithoutResult));
            if (isKilled)
            {
                Client.Disconnect();
                Host.Put(new Preferences(kept));
                SignIn(Profile.Id);
            }
            else
                Fetch();
            var menus = new SceneObject("Menus").Add(new LevelRewardController());
            Manager.Object.AddChild(menus.Object);
            // The requests are sent one after the other.
            for (var i = 0; i < 6; i++)
            {
                Frames(2, 0.02);
                Settle();
            }
            menus.Object.Destroy();
            return Result(Client.GetMilitaryMerit(season))!.totalScores;
        }
    }

    /// <summary>The season's gear isn't offered any longer than the season lasts.</summary>
    [Fact]
    public void TheEndOfASeasonClosesItsOffers()
    {
        const int season = Activity.MilitaryMeritCategory_1;
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        var end = Result(Client.GetMilitaryMerit(season))!.endDate;
        HighMilitaryWindow.Open(season, isGear: true);
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<HighMilitaryWindow>()));
        Time.Offset += end - Server.Now + TimeSpan.FromSeconds(1);
        Profile.Touch();
        Frames(30, 0.02);
        Assert.Equal(1, Manager.Count);
    }

    /// <summary>An order that ends while its window is open is replaced by the next one, so that nobody buys the second row of a past
    /// one.</summary>
    [Fact]
    public void TheEndOfAnOrderLeadsIntoTheNext()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Manager.Object.AddChild(new SceneObject("Menus").Add(new LevelRewardController()).Object);
        var end = Result(Client.GetMilitaryMerit(Service))!.endDate;
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        Settle();
        Time.Offset += end - Server.Now + TimeSpan.FromSeconds(3);
        FramesUntil(() => Profile.GetMilitaryMeritData(Service)!.startDate == end);
        Assert.Equal(0, Profile.GetMilitaryMeritData(Service)!.totalScores);
        Assert.True(Manager.IsOnTop(Manager.Take<MilitaryOrderWindow>()));
    }
}
