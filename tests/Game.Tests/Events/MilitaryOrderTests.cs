/*
 * Plays the military orders through their windows and checks that the client's profile and the
 * account kept by the server end up the same. A test usually injects the configuration, edits the
 * kept player with Change, fetches the profile and requests the order, because the windows show
 * what that answer left in Profile. After each press, some frames have to pass before the next
 * window can be checked. Time.Offset moves the clock, which decides whether an order runs, has
 * ended or has yet to begin. The helpers at the end start the season, lower a player's rank and
 * build the menus that report battles.
 */
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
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
    /// <summary>
    /// The regular order and the season's order. Both are constants because attribute arguments
    /// such as those of InlineData must be known at compile time.
    /// </summary>
    private const int Service = Activity.MilitaryMeritCategory_0;
    private const int Season = Activity.MilitaryMeritCategory_1;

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
        // The steps lie at 70 and 140 points, so 140 reaches two of them. The second row is still
        // locked and adds nothing to the count.
        Assert.Equal(2, MilitaryOrderWindow.CountReady(Profile));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var window = Manager.Take<MilitaryOrderWindow>();
        Press(Ready()[0]);
        Take();
        Assert.Single(Ready());

        // A locked tile leads to the offer of full pay. Inactive tiles are skipped, as the player
        // couldn't press them.
        Press(window.GetAllBelow<RewardTile>().First(tile => tile is { State: RewardTile.Stage.Locked, ActiveInScene: true }));
        Assert.True(Manager.IsOnTop(Manager.Take<HighMilitaryWindow>()));
        Press(Manager.Take<HighMilitaryWindow>().GetBelow<PriceButton>()!);
        Settle();
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(window));
        // Full pay costs 400 of the 1000 gold. Kept() is the server's account and Profile the
        // client's copy, so a purchase booked on one side only would show here.
        Assert.Equal((600, 600), (Kept().hardCurrency, Profile.HardCurrency));
        // Taking a reward changes the state of its tile, so the list is built again for each
        // round. One reward of the first row and two of the second are left at this point.
        for (var tiles = Ready(); tiles.Count > 0; tiles = Ready())
        {
            Press(tiles[0]);
            Take();
        }
        var merit = Result(Client.GetMilitaryMerit(Service))!;
        // Each row must list 70 and 140 exactly once. A step claimed twice would add a third
        // entry, and a skipped one would leave a gap.
        Assert.All([merit.receivedRewards!, merit.receivedExtraRewards!], static received => Assert.Equal([70, 140], received));
        Assert.Equal(Kept().militaryToken, Profile.MilitaryToken);

        // Searches the window anew on each call, so the result reflects the state after the last
        // press.
        List<RewardTile> Ready() =>
            window.GetAllBelow<RewardTile>().FindAll(tile => tile is { State: RewardTile.Stage.Ready, ActiveInScene: true });

        // Closes the rewards and makes sure that the order's window is on top again, which the
        // next press relies on.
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
        // Takes the first step whose extra rewards hold a crate, whatever its target is. The
        // configuration must have such a step in its first order, or First throws.
        var step = Server.Configuration.Values.militaryMerit![0].contents!.First(static step => step.extraRewards?.chests.Count > 0);
        Change(player =>
        {
            // The points end exactly at the chosen step and the second row is paid for, so its
            // crate can be collected but nothing beyond it.
            var merit = player.MilitaryOrders.Find(Service)!;
            (merit.totalScores, merit.hasExtraRewards) = (step.target, true);
        });
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        // No later step has been reached, so the last ready tile is the one of the chosen step's
        // crate.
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
    [InlineData(Season, false)]
    [InlineData(Season, true)]
    public void TheFirstDayIsToldOfWhileSomethingIsLeft(int category, bool isEmptied)
    {
        // Adding the distance from the server's present time to the target puts the clock one hour
        // after the coin shop opens, whatever the offset was before. The season's order doesn't
        // begin earlier.
        if (category != Service)
            Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetMilitaryMerit(category));
        var merit = Profile.GetMilitaryMeritData(category)!;
        // Makes today the order's first day in the client's profile alone, independent of the
        // dates in the configuration.
        merit.startDate = App.ServerTime;
        var targets = Profile.GetMilitaryMeritContentsByVersion(category)!.ConvertAll(static step => step.target);
        // With the highest target reached, the second row paid for and each target listed as
        // received in both rows, nothing is left to collect. The spread copies the list, so that
        // the two rows don't share one object.
        if (isEmptied)
            (merit.totalScores, merit.hasExtraRewards, merit.receivedRewards, merit.receivedExtraRewards) =
                (targets.Max(), true, targets, [.. targets]);
        Poster card = category == Service ? new OrdersCard() : new SeasonOrdersCard();
        Host.Scenes.Current.Add(new Canvas { Children = [card] });
        ((IHomePart)card).Refresh(Profile);
        // The first day alone isn't enough for the mark: something must also be left to collect.
        Assert.Equal(!isEmptied, card.Badge.IsOn);
        // The click counts as seeing the order. The badge is checked after another Refresh, so the
        // card must remember the visit and not merely hide its mark for the moment.
        card.Click();
        ((IHomePart)card).Refresh(Profile);
        Assert.False(card.Badge.IsOn);
    }

    /// <summary>Collecting a reward keeps the list's scroll position.</summary>
    [Fact]
    public void TheListStaysWhereSomethingWasCollected()
    {
        App.InjectMetagame(Server.Configuration.Values);
        // Enough points to reach the eleventh step, whose reward is collected below, far from the
        // start of the list.
        Change(static player => player.MilitaryOrders.Find(Service)!.totalScores = 900);
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var ladder = Manager.Take<MilitaryOrderWindow>().GetBelow<Ladder>()!;
        // Scrolls without animation, so that the position noted below is final and not one on the
        // way.
        ladder.BringIntoView(ladder.Steps[11], atOnce: true);
        Frames(30, 0.02);
        var place = ladder.ScrollPosition;
        Press(ladder.Steps[10].Above!);
        Press(Manager.Take<RewardsWindow>().GetBelow<MainButton>()!);
        Frames(30, 0.02);
        Assert.Equal((RewardTile.Stage.Taken, place), (ladder.Steps[10].Above!.State, ladder.ScrollPosition));
        // Guards the test itself: in a list that had stayed at its beginning, an unchanged
        // position would prove nothing.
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
        // The client hasn't fetched since the gold was spent and still shows 1000, so it's the
        // server that refuses the purchase.
        Press(window.GetBelow<PriceButton>()!);
        // A refused purchase makes the client fetch the profile.
        Fetch();
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(window));
        // The refusal must not leave the second row unlocked on the server.
        Assert.False(Result(Client.GetMilitaryMerit(Service))!.hasExtraRewards);

        Change(static player => player.User.hardCurrency = 1000);
        // Brings the restored gold to the client. The same window is then used again, which shows
        // that it still works after the refusal.
        Fetch();
        Press(window.GetBelow<PriceButton>()!);
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<MilitaryOrderWindow>()));
        // Only the second attempt is paid: 1000 - 400 = 600.
        Assert.Equal(600, Kept().hardCurrency);
    }

    /// <summary>Missing points are sold only after a confirmation.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoDoesntWantThePointsKeepsHisGold(bool isWanted)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        // Changed before the configuration is injected, so that the client gets the same limit as
        // the server.
        Server.Configuration.Values.militaryMerit!.Find(static merit => merit.category == Service)!.config!.convertLimitDays = 30;
        App.InjectMetagame(Server.Configuration.Values);
        Change(player =>
        {
            // 100 points lie between the steps at 70 and 140, so 40 are missing for the next one
            // and the ladder has something to sell.
            var merit = player.MilitaryOrders.Find(Service)!;
            (merit.totalScores, merit.hasExtraRewards) = (100, true);
            player.User.hardCurrency = 1000;
        });
        Fetch();
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        // This press only opens the confirmation. Nothing may be paid before the second press
        // below.
        Press(Manager.Take<MilitaryOrderWindow>().GetBelow<Ladder>()!.GetAllBelow<PriceButton>()
            .First(static button => button.ActiveInScene));
        // The confirmation is the last pop-up in the list, and its premium button is the one that
        // pays. It's found by its style, so the test doesn't depend on the price written on it.
        if (isWanted)
            Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium));
        else
            Press("Cancel");
        Frames(30, 0.02);
        // The comparison with 1000 is evaluated first, then its result is compared with isWanted.
        // When the player cancels, the condition holds from the start, so the 30 frames before it
        // give an unwanted purchase time to show up.
        FramesUntil(() => Kept().hardCurrency < 1000 == isWanted && Profile.HardCurrency == Kept().hardCurrency);
        Assert.Equal(isWanted, Kept().hardCurrency < 1000);
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);
    }

    /// <summary>Rewards that require the season's gear aren't counted as ready, and can't be bought with points that the player already
    /// has.</summary>
    [Fact]
    public void TheSeasonsLastRewardsWaitForItsGear()
    {
        // The order began yesterday and runs for nine more days. Its gearLimit of 60 lies between
        // the two targets: the step at 50 is open to everyone, while the one at 90 needs the
        // season's gear.
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = Season, contents =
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
        Assert.NotNull(Result(Client.GetMilitaryMerit(Season)));
        Change(player =>
        {
            player.MilitaryOrders.Find(Season)!.totalScores = 100;
            player.User.hardCurrency = 1000;
        });
        Fetch();
        Result(Client.GetMilitaryMerit(Season));
        Frames(5);
        Assert.DoesNotContain(
            Host.Get<EventServices>().Recorder.Events, static told => told.Name.StartsWith("MilitaryReach", StringComparison.Ordinal));
        // The window opens with the only order that the player has.
        Assert.Null(Profile.GetMilitaryMeritData(Service));
        // 100 points pass both targets, but only the step at 50 counts as ready. The one at 90
        // waits for the gear.
        Assert.Equal(1, MilitaryOrderWindow.CountReady(Profile, Season));

        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        var window = Manager.Take<MilitaryOrderWindow>();
        // The ladder's only price button sells the gear, not points, as none are missing. It costs
        // 100: 1000 - 100 = 900.
        Buy(window.GetBelow<Ladder>()!.GetAllBelow<PriceButton>().Single(static button => button.ActiveInScene), left: 900);
        // With the gear, the step at 90 is ready too.
        Assert.Equal(2, MilitaryOrderWindow.CountReady(Profile, Season));
        Assert.DoesNotContain(window.GetBelow<Ladder>()!.GetAllBelow<PriceButton>(), static button => button.ActiveInScene);
        // The tile that is still locked belongs to the second row, which costs 200 in this order:
        // 900 - 200 = 700.
        Buy(
            window.GetAllBelow<RewardTile>().First(static tile => tile is { State: RewardTile.Stage.Locked, ActiveInScene: true }),
            left: 700);
        Assert.True(Result(Client.GetMilitaryMerit(Season)) is { hasExtraRewards: true, hasExtraGear: true });
        // The two orders are paid for separately, so the purchase for the season must leave the
        // regular order without its second row.
        Assert.False(Result(Client.GetMilitaryMerit(Service))!.hasExtraRewards);

        // Goes from the pressed button through the offer to the purchase. The parameter left is
        // the gold that both sides must show afterwards.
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
        // So many kinds of prizes that they can't all fit into one row of the offer, which forces
        // its last tile to stand for the rest.
        var prizes = new Email.Annex
        {
            hardCurrency = 1, softCurrency = 2, energy = 3, luckyTicket = 4, militaryToken = 5, techTreePoints = 6,
            score = 7, vipPoints = 8,
            chests = [App.Chests[0].UniqueId], decals = [Data.Decals[0].UniqueId], patterns = [Data.Patterns[0].UniqueId],
        };
        // The prizes lie only where the offer under test brings them: in the second row at 50 for
        // full pay, or at 90 for the gear, beyond the gearLimit of 60.
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = Season,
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
        Result(Client.GetMilitaryMerit(Season));
        // Exactly the target of the step with the prizes, so a comparison that demanded more
        // points than the target would miss it. Only the client's profile is changed, as nothing
        // is bought here.
        Profile.GetMilitaryMeritData(Season)!.totalScores = isGear ? 90 : 50;
        HighMilitaryWindow.Open(Season, isGear);
        Frames(30, 0.02);
        // A set, so the comparison below ignores the order of the tiles and repeated pictures, and
        // fails only if a kind is missing or foreign.
        var kinds = BundleItem.Of(prizes).Select(static item => item.Picture).ToHashSet();
        // The offer has one row of tiles for each of these states. Both must lead to the complete
        // list of prizes.
        foreach (var state in (RewardTile.Stage[])[RewardTile.Stage.Promised, RewardTile.Stage.Offered])
        {
            var row = Manager.Take<HighMilitaryWindow>().GetAllBelow<RewardTile>()
                .FindAll(tile => tile.ActiveInScene && tile.State == state);
            // The last tile shows no prize but the number of those that didn't fit. It's therefore
            // left out when the pictures are collected below.
            Assert.Equal("+4", row[^1].GetAllBelow<Label>().First(static label => label.Text.Length > 0).Text);
            Press(row[^1]);
            var rest = Manager.Take<RewardShowWindow>();
            Assert.True(Manager.IsOnTop(rest));
            var behind = rest.GetAllBelow<CommonRewardItem>().Select(static cell => cell.Icon!);
            // The tiles in the row and the cells behind the last tile must together show each kind
            // of prize.
            Assert.Equal(kinds, [.. row.SkipLast(1).Select(static tile => tile.Picture!), .. behind]);
            // The list has to close before the next round, which presses a tile in the window
            // beneath it.
            Manager.Back();
            Frames(60, 0.02);
        }
    }

    /// <summary>The season's order has rules of its own: its last levels need gear.</summary>
    [Theory]
    [InlineData(Service, false)]
    [InlineData(Season, true)]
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
        // The text has a typographic apostrophe, and the ordinal comparison wouldn't find it with
        // a plain one. The same phrase must be absent from the rules of the regular order.
        Assert.Equal(needsGear, Manager.DescriptionPopUp.GetAllBelow<Label>()
            .Exists(static label => label.Text.Contains("season’s gear", StringComparison.Ordinal)));
    }

    /// <summary>The season's order opens on request; the next time, the window opens with the regular order again.</summary>
    [Fact]
    public void TheSeasonsOrderIsShownToWhoAsksForIt()
    {
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = Season, contents = [new() { target = 50 }],
            config = new()
            {
                enabled = true, dailyLimit = 25, startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
                endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetMilitaryMerit(Service));
        Result(Client.GetMilitaryMerit(Season));
        // The season's order comes first on purpose. Only in this sequence does the second opening
        // show that the window doesn't remember the tab of the first.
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

    /// <summary>
    /// &lt;summary&gt;Before its start, the season's order can't be opened, neither on request nor
    /// by its tab. The window stays with the regular order and tells how long the wait
    /// is.&lt;/summary&gt;
    /// </summary>
    [Fact]
    public void ASeasonThatHasNotBegunTellsWhenItDoes()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetMilitaryMerit(Service));
        MilitaryOrderWindow.ShowIntegralMilitaryView();
        Frames(30, 0.02);
        var tabs = Manager.Take<MilitaryOrderWindow>().GetBelow<TabBar>()!;
        // The season was asked for, but the window falls back to the regular order.
        Assert.Equal(0, tabs.Open);
        Press(tabs.Tabs[1]);
        Frames(30, 0.02);
        Assert.Equal(0, tabs.Open);
        // Only the beginning is compared, so whatever follows the days may differ.
        Assert.StartsWith("The next season order begins in 31d", Host.Scenes.Find<GenericMessage>()!.GetBelow<Label>()!.Text);
    }

    /// <summary>The menus are created anew after each battle, and must count it once, also if the game was killed or the connection lost
    /// on the way home.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void ABattleCountsForTheSeasonsOrderOnComingHome(bool isKilled, bool isCutOff)
    {
        // The preferences live in a file, so that a second object made from the same path finds
        // what the first one saved, as after a restart.
        var kept = Path.Combine(Folder, "kept.json");
        Host.Put(new Preferences(kept));
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = Season, contents = [new() { target = 50 }],
            config = new()
            {
                enabled = true, dailyLimit = 25, rewardPerBattle = 20, startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
                endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(Server.Configuration.Values);
        // Nothing is counted without a battle. The first one brings 20 points, and coming home
        // again without another adds none. The second would make 40, but the dailyLimit stops the
        // total at 25.
        Assert.Equal(
            [0, 20, 20, 25],
            [ComeHome(hasFought: false), ComeHome(hasFought: true), ComeHome(hasFought: false), ComeHome(hasFought: true)]);

        // Comes home once, with or without a new battle, and returns the points that the server
        // has counted for the season by then.
        int ComeHome(bool hasFought)
        {
            if (hasFought)
                Change(static player => player.Credit(new() { win = true }, Player.Wage.WithoutResult));
            // What the client held only in memory must not be needed: it signs in again with
            // preferences read anew from the file.
            if (isKilled)
            {
                Client.Disconnect();
                Host.Put(new Preferences(kept));
                SignIn(Profile.Id);
            }
            else
                Fetch();
            if (isCutOff)
            {
                // As after a new start of the game.
                Profile.AllMilitaryMeritData.Clear();
                // The menus send their request while the answers are held back, and the connection
                // is lost before they are released. The client therefore can't know whether the
                // server has counted the battle, and the menus opened afterwards must neither lose
                // it nor count it twice.
                var answer = HoldAnswers();
                var menus = AddMenus();
                Frames(2, 0.02);
                Client.Disconnect();
                answer.Set();
                Frames(10, 0.02);
                menus.Destroy();
                SignIn(Profile.Id);
            }
            // The points are reported by the menus, so they have to run before the total is read.
            OpenMenus();
            return Result(Client.GetMilitaryMerit(Season))!.totalScores;
        }
    }

    /// <summary>The season's order pays in coins, so it begins once their shop is open, too.</summary>
    [Theory]
    [InlineData("Recruit", 2, false)]
    [InlineData("Lance Corporal", 7, false)]
    [InlineData("Corporal", 6, false)]
    [InlineData("Corporal", 7, true)]
    public void TheSeasonsOrderWaitsForRankAndShop(string rank, int level, bool isOpen)
    {
        BeginSeason();
        Change(player =>
        {
            Demote(player, rank, level);
            // An order that has begun continues whatever the rank, and one may have begun before
            // the demotion. Without this, the requirements wouldn't be tested.
            player.Account.Merits.Clear();
        });
        Fetch();
        // Both conditions are needed: a Lance Corporal of level 7 lacks the rank, and a Corporal
        // of level 6 the level.
        Assert.Equal(isOpen, Result(Client.GetMilitaryMerit(Season)) != null);
        Assert.Equal(isOpen, new SeasonOrdersCard().IsThere);
    }

    /// <summary>The battle that unlocks the season's order is the first that counts for it.</summary>
    [Fact]
    public void BattlesBeforeTheSeasonsOrderDontCountForIt()
    {
        BeginSeason();
        Change(static player =>
        {
            Demote(player, "Corporal", 7);
            // Demote has set exactly the battles that level 7 needs. Two fewer and the level
            // before it, at index 5, leave the player two battles short of the season's order.
            player.User.totalBattles -= 2;
            player.User.levelId = player.Data.PlayerLevels[5].UniqueId;
            player.Account.Merits.Clear();
        });
        Fetch();
        OpenMenus();
        // The first battle leaves one missing, so there is no order yet. The second reaches level
        // 7 and brings the first 25 points itself, and the third makes 50.
        foreach (var points in (int?[])[null, 25, 50])
        {
            Change(static player => player.Credit(new() { win = true }, Player.Wage.WithoutResult));
            Fetch();
            OpenMenus();
            Assert.Equal(points, Result(Client.GetMilitaryMerit(Season))?.totalScores);
        }
    }

    /// <summary>Requirements that rise during an order take it from nobody who has begun it.</summary>
    [Fact]
    public void ABegunOrderRunsToItsEnd()
    {
        BeginSeason();
        var end = Result(Client.GetMilitaryMerit(Season))!.endDate;
        // The order was begun above, and only now does the player fall below its requirements. The
        // coins are emptied so that they can be counted from zero.
        Change(player =>
        {
            Demote(player, "Private", 4);
            (player.User.hardCurrency, player.User.tokenCollection) = (1000, []);
        });
        // Six wins at 25 points each make 150 a day. The daily score starts again on the second
        // day while the total grows to 300.
        for (var day = 1; day <= 2; day++)
        {
            Change(static player =>
            {
                for (var i = 0; i < 6; i++)
                    player.Credit(new() { win = true }, Player.Wage.WithoutResult);
            });
            Fetch();
            var merit = Result(Client.UpadteMilitaryMerit(Season, 150))!;
            Assert.Equal((150, day * 150), (merit.dailyScore, merit.totalScores));
            Time.Offset += TimeSpan.FromDays(1);
        }
        // Read here and not taken as 1000, because the battles may have paid gold in the meantime.
        var gold = Kept().hardCurrency;
        foreach (var isGear in (bool[])[false, true])
        {
            HighMilitaryWindow.Open(Season, isGear);
            Frames(30, 0.02);
            Press(Manager.Take<HighMilitaryWindow>().GetBelow<PriceButton>()!);
            Frames(60, 0.02);
        }
        // Full pay and gear together cost 300, and a player below the requirements can still buy
        // both.
        Assert.Equal((gold - 300, gold - 300), (Kept().hardCurrency, Profile.HardCurrency));
        // Claiming the step at 70 brings 30 coins. The other rewards are left unclaimed on
        // purpose, for the end of the order.
        Assert.NotNull(Result(Client.ClaimMilitaryMerit(Season, 70, "all")));
        Assert.Equal(30, CountCoins());

        Time.Offset += end - Server.Now + TimeSpan.FromHours(1);
        Fetch();
        // Nothing was claimed since, yet another 30 coins have arrived: the end of the order
        // credits what was left. The coins are counted before the request, so the fetch alone must
        // have brought them.
        Assert.Equal((60, null), (CountCoins(), Result(Client.GetMilitaryMerit(Season))));
        AssertBothSidesAgree();

        // A player without any coins has no entry for them, which counts as zero.
        int CountCoins() => Kept().tokenCollection!.GetValueOrDefault(IntegralShopManager.Coin!.UniqueId);
    }

    /// <summary>The season's gear isn't offered any longer than the season lasts.</summary>
    [Fact]
    public void TheEndOfASeasonClosesItsOffers()
    {
        BeginSeason();
        var end = Result(Client.GetMilitaryMerit(Season))!.endDate;
        HighMilitaryWindow.Open(Season, isGear: true);
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<HighMilitaryWindow>()));
        // One second after the end is enough. The test presses nothing from here on, so the offer
        // has to close by itself when the profile is touched.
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
        // The menus run beside the window, as at home. The test doesn't request the next order
        // itself, so the running client must do it.
        Manager.Object.AddChild(new SceneObject("Menus").Add(new LevelRewardController()).Object);
        var end = Result(Client.GetMilitaryMerit(Service))!.endDate;
        MilitaryOrderWindow.Open();
        Frames(30, 0.02);
        Settle();
        Time.Offset += end - Server.Now + TimeSpan.FromSeconds(3);
        // The next order begins at the very moment when the last one ended, without a gap, even
        // though the clock is already three seconds further.
        FramesUntil(() => Profile.GetMilitaryMeritData(Service)!.startDate == end);
        Assert.Equal(0, Profile.GetMilitaryMeritData(Service)!.totalScores);
        Assert.True(Manager.IsOnTop(Manager.Take<MilitaryOrderWindow>()));
    }

    /// <summary>Lets the menus ask for all that they ask after each battle.</summary>
    private void OpenMenus()
    {
        // Each call builds new menus and destroys them at the end, as happens around a battle.
        // What has been counted must therefore outlive them.
        var menus = AddMenus();
        // The requests are sent one after the other.
        for (var i = 0; i < 6; i++)
        {
            Frames(2, 0.02);
            Settle();
        }
        menus.Destroy();
    }

    /// <summary>
    /// The caller has to destroy the returned object, or the next menus would run beside the old
    /// ones.
    /// </summary>
    private SceneObject AddMenus()
    {
        var menus = new SceneObject("Menus").Add(new LevelRewardController()).Object;
        Manager.Object.AddChild(menus);
        return menus;
    }

    /// <summary>
    /// Puts the clock one hour after the coin shop's opening before the client fetches anything, so
    /// that the season is already running in the first profile it gets.
    /// </summary>
    private void BeginSeason()
    {
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
    }

    /// <summary>
    /// Sets the rank with the lowest score that it needs and the level with the fewest battles, so
    /// that the ids and the progress agree. Levels count from 1 and the list from 0: level 7 is at
    /// index 6.
    /// </summary>
    private static void Demote(Player player, string rank, int level)
    {
        var (held, reached) = (player.Data.Ranks.First(other => other.Name == rank), player.Data.PlayerLevels[level - 1]);
        (player.User.rankId, player.User.totalScore) = (held.UniqueId, held.ScoreNeeded);
        (player.User.levelId, player.User.totalBattles) = (reached.UniqueId, reached.BattlesNeeded);
    }
}
