using Duskroll.Battle.Entry.Windows;
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Core.Languages;
using Duskroll.Crates.Shops;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Social.Legions;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Career;

/// <summary>The daily missions, with progress counted by the account server.</summary>
public sealed class MissionsWindowTests : WindowTest
{
    protected override bool ChangesRules => true;

    [Fact]
    public void WhatIsDoneIsTakenOnceAndMidnightBringsNewOnes()
    {
        var window = Open<MissionsWindow>();
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        Frames(3);
        Assert.Equal(4, Rows().Count);
        Assert.DoesNotContain(Rows(), row => row.GetBelow<SmallButton>()!.Text == "Collect");

        var news = Host.Scenes.Current.Add(new GameEventsController());
        Win(10);
        Fetch();
        Profile.SoftCurrencyChanged += static () => { };
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        Frames(3);
        var (silver, done) = (Kept().softCurrency, manager.CountToCollect());
        Assert.Equal("Collect", Rows()[0].GetBelow<SmallButton>()!.Text);
        Press(Rows()[0].GetBelow<SmallButton>()!);
        Assert.Equal(done - 1, manager.CountToCollect());
        var kept = Kept();
        Assert.True(kept.softCurrency > silver);
        Assert.Equal((kept.softCurrency, kept.hardCurrency, kept.energy), (Profile.SoftCurrency, Profile.HardCurrency, Profile.Energy));
        // The reward was shown in the window, so home doesn't announce it again.
        Manager.Back();
        Frames(60, 0.02);
        Assert.DoesNotContain(news.GetAllBelow<Amount>(inactive: true), static gain => gain.Text.StartsWith('+'));
        Open(window);

        var today = manager.DailyMissions;
        Time.Offset += TimeSpan.FromDays(1);
        FramesUntil(() => manager.DailyMissions != today);
        Assert.Equal(0, manager.CountToCollect());

        List<MissionListItem> Rows() => window.GetAllBelow<MissionListItem>().FindAll(row => row.ActiveInScene);
    }

    /// <summary>Where few missions are left, the time until the next ones takes the rest of the screen.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, true)]
    [InlineData(2, true)]
    [InlineData(3, false)]
    [InlineData(4, false)]
    public void MissionsFillTheScreen(int left, bool hasRoom)
    {
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        Change(player =>
        {
            foreach (var mission in player.Missions.missions!.Values.Skip(left))
                mission.rewardCollected = true;
        });
        Fetch();
        manager.UpdateMission();
        FramesUntil(() => manager.Offered.Count(static mission => !mission.RewardCollected) == left);
        var window = Open<MissionsWindow>();
        Frames(5);
        var rows = window.GetAllBelow<MissionListItem>().FindAll(static row => row.ActiveInScene);
        var next = window.GetBelow<NextMissions>();
        Assert.Equal((left, hasRoom), (rows.Count, next != null));
        var end = (next ?? (Widget)rows[^1]).Placement.GetBounds().Y;
        Assert.InRange(end - window.GetBelow<OwnTankCard>()!.Placement.GetBounds().Y, -10, 10);
    }

    /// <summary>The tab of season coins was open yesterday, and today's missions wait on the other one.</summary>
    [Fact]
    public void ANewDayBeginsWithItsMissions()
    {
        BeginSeason();
        var manager = MissionsManager.Instance!;
        foreach (var _ in Enumerable.Range(0, 2))
        {
            manager.UpdateMission();
            FramesUntil(() => manager.Offered.Select(static mission => mission.Data.IsEvent).Distinct().Count() == 2);
            var tabs = Open<MissionsWindow>().GetBelow<TabBar>()!;
            Assert.Equal(0, tabs.Open);
            Press("Season coins");
            Manager.Back();
            Frames(30, 0.02);
            Open<MissionsWindow>();
            Assert.Equal(1, tabs.Open);
            Manager.Back();
            Frames(30, 0.02);
            var today = manager.DailyMissions!.GivenDate;
            Time.Offset += TimeSpan.FromDays(1);
            FramesUntil(() => manager.DailyMissions!.GivenDate != today);
        }
    }

    /// <summary>On the last day of a season, new missions come only for the other tab.</summary>
    [Theory]
    [InlineData(-49, true)]
    [InlineData(-1, false)]
    public void TheSeasonsLastMissionsAnnounceNoOthers(int hours, bool hasNext)
    {
        BeginSeason();
        var season = App.ActivityData.GetMilitaryMerit(Activity.MilitaryMeritCategory_1)!.config!;
        Time.Offset += season.EndDate!.Value.AddHours(hours) - Server.Now;
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        FramesUntil(() => manager.Offered.Any(static mission => mission.Data.IsEvent));
        var window = Open<MissionsWindow>();
        Press("Season coins");
        Assert.Equal(hasNext, window.GetBelow<NextMissions>() != null);
    }

    /// <summary>Tasks are longer in some languages, and must fit beside the reward.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("ru")]
    [InlineData("fr")]
    public void NoTaskRunsAcrossItsReward(string language)
    {
        LocalizationManager.SetPreferredLanguage(language);
        var row = new MissionListItem { Width = 1080, Collect = static (_, _) => null, JumpAction = static _ => { } };
        Open<Duskroll.Ui.Window>().Object.AddChild(row.Object);
        foreach (var mission in GameData.Current.Missions)
        {
            var item = mission.CreateItem().Reach(0, mission.Goal, isCollected: false);
            row.Setup(item, 0);
            Frames(1);
            var task = row.GetAllBelow<Label>().First(label => label.Text == item.Task);
            var reward = row.GetAllBelow<Amount>().Min(gain => row.Placement.Locate(gain).X);
            Assert.True(row.Placement.Locate(task).Right < reward && task is { Fits: true, Shrinkage: > 0.75f }, task.ShownText);
        }
    }

    /// <summary>Finished missions that weren't collected are paid at midnight, with a message. The player may have left right after the
    /// battle, before the game knew of them.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatNobodyCollectedIsPaidTheNextDayAndTold(bool isKnown)
    {
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        Win(10);
        Fetch();
        if (isKnown)
        {
            manager.UpdateMission();
            FramesUntil(() => manager.CountToCollect() > 0);
        }
        var silver = Kept().softCurrency;
        PassMidnight();
        FramesUntil(() => ToldOfMissions().Count > 0);
        Assert.Equal([$"+{Kept().softCurrency - silver:N0} for finished missions"], ToldOfMissions());
    }

    /// <summary>The game stays open over two midnights. The second one pays for the first day, the next profile for the other.</summary>
    [Fact]
    public void TheMissionsOfTwoDaysAreToldTogether()
    {
        var (manager, paid) = (MissionsManager.Instance!, 0);
        for (var day = 0; day < 2; day++)
        {
            Win(10);
            manager.UpdateMission();
            FramesUntil(() => manager.CountToCollect() > 0);
            paid += manager.DailyMissions!.Items.Where(static item => item.CanCollect()).Sum(static item => item.Data.Rewards.SoftCurrency);
            if (day == 0)
            {
                Time.Offset += TimeSpan.FromDays(1);
                FramesUntil(() => manager.CountToCollect() == 0);
            }
        }
        PassMidnight();
        FramesUntil(() => ToldOfMissions().Count > 0);
        Assert.Equal([$"+{paid:N0} for finished missions"], ToldOfMissions());
    }

    /// <summary>The server tells of the pay with one profile only, and the player changes something while it is on its way.</summary>
    [Fact]
    public void ThePayIsToldWhenItsProfileIsFetchedAgain()
    {
        Win(10);
        Host.Scenes.Current.Add(new GameEventsController());
        var silver = Kept().softCurrency;
        Time.Offset += TimeSpan.FromDays(1);
        using var answer = HoldAnswers();
        var fetched = Client.GetLatestUserProfile(Profile.Id);
        Frames(5);
        Client.EquipTank(Profile.EquippedTankId);
        answer.Set();
        App.InitializeUserProfile(Result(fetched)!);
        App.NotifyServerSyncDone();
        Frames(40, 0.02);
        Assert.Equal([$"+{Kept().softCurrency - silver:N0} for finished missions"], ToldOfMissions());
    }

    /// <summary>At the start, the missions can arrive before home is open, and the profile once more.</summary>
    [Fact]
    public void HomeTellsOfRewardsThatWerePaidBeforeItOpened()
    {
        var manager = MissionsManager.Instance!;
        Win(10);
        Fetch();
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        Time.Offset += TimeSpan.FromDays(1);
        Fetch();
        App.NotifyServerSyncDone();
        Frames(40, 0.02);
        Fetch();
        Host.Scenes.Current.Add(new GameEventsController());
        manager.UpdateMission();
        FramesUntil(() => ToldOfMissions().Count > 0);
    }

    /// <summary>A day on which only the missions for season coins were finished. Players who can't enter the shop have never seen them,
    /// and coins expire before the next season.</summary>
    [Theory]
    [InlineData(7, 1, 10)]
    [InlineData(6, 1, 0)]
    [InlineData(7, 13 * 7, 0)]
    public void CoinsArePaidAndToldWhereTheirShopIsOpen(int level, int daysAway, int coins)
    {
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value.AddDays(2) - Server.Now;
        App.InjectMetagame(Server.Configuration.Values);
        Change(player =>
        {
            var reached = player.Data.PlayerLevels[level - 1];
            (player.User.levelId, player.User.totalBattles, player.User.tokenCollection) = (reached.UniqueId, reached.BattlesNeeded, []);
            foreach (var mission in player.Missions.missions!.Values.Where(static mission => mission.isEvent))
                mission.progress = mission.targetValue;
        });
        Fetch();
        IntegralShopManager.Instance!.Sync(force: true);
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        FramesUntil(() => manager.DailyMissions?.Items.Any(static item => item.CanCollect()) == true);
        PassMidnight(daysAway);
        Frames(200, 0.02);
        Assert.True(IntegralShopManager.Instance!.IsInActivityTime);
        Assert.Equal(coins, Kept().tokenCollection!.GetValueOrDefault(IntegralShopManager.Coin!.UniqueId));
        Assert.Equal(coins == 0 ? [] : [$"+{coins} for finished missions"], ToldOfMissions());
        AssertBothSidesAgree();
    }

    /// <summary>Below the minimum level for joining a legion, the window doesn't mention legions.</summary>
    [Fact]
    public void ALegionIsSpokenOfOnceOneMayJoin()
    {
        Assert.False(IsTold(1));
        Assert.True(IsTold(0));

        bool IsTold(int missingLevels)
        {
            App.Clan.MinLevelToJoinClan = Profile.PlayerLevel.Level + missingLevels;
            var window = Open<MissionsWindow>();
            FramesUntil(static () => MissionsManager.Instance!.DailyMissions != null);
            Frames(3);
            var isTold =
                window.GetAllBelow<Label>().Exists(static label => label.ActiveInScene && label.Text == "Missions are bigger together");
            window.Back();
            Frames(30, 0.02);
            return isTold;
        }
    }

    /// <summary>The regular refill is due while a mission's fuel is being collected: the server may count it before the reward, or not at
    /// all if the tank is full by then.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FuelThatComesByItselfMeanwhileCountsOnBothSidesOrOnNone(bool isServerLate)
    {
        Win(10);
        Change(static player => (player.User.energy, player.User.nextEnergy) = (player.MaxEnergy - 1, player.Now.AddSeconds(5)));
        Fetch();
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        var fuel = Profile.Energy;
        var mission = manager.DailyMissions!.Items.First(static item => item.CanCollect() && item.Data.Rewards.Energy > 0).Data.UniqueId;
        using var server = isServerLate ? HoldAnswers() : null;
        var collected = manager.CollectDailyMissionReward(mission);
        if (!isServerLate)
            Assert.True(System.Threading.SpinWait.SpinUntil(() => Kept().energy > fuel, 20_000));
        Time.Advance(5);
        Profile.Update();
        server?.Set();
        FramesUntil(() => collected.IsFinished);
        AssertBothSidesAgree();
    }

    /// <summary>Collecting the same mission twice before the answer pays it once. Its fuel is added even to a full tank.</summary>
    [Fact]
    public void CollectedTwiceInHasteAMissionIsPaidOnce()
    {
        var window = Open<MissionsWindow>();
        var manager = MissionsManager.Instance!;
        Win(3);
        Change(static player => player.User.energy = player.MaxEnergy);
        Fetch();
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        Frames(3);
        var mission = manager.DailyMissions!.Items.First(static item => item.CanCollect()).Data;
        var (first, second) = (manager.CollectDailyMissionReward(mission.UniqueId), manager.CollectDailyMissionReward(mission.UniqueId));
        FramesUntil(() => first.IsFinished && second.IsFinished);
        Assert.True(first.Valid && second.Valid);
        var kept = Kept();
        Assert.Equal(Profile.MaxEnergy + 1, kept.energy);
        Assert.Equal((kept.softCurrency, kept.hardCurrency, kept.energy), (Profile.SoftCurrency, Profile.HardCurrency, Profile.Energy));
    }

    /// <summary>After midnight the profile, which includes the reward, is fetched before the new missions: yesterday's mission can still be
    /// pressed.</summary>
    [Fact]
    public void WhatCameWithTheNewDaysProfileIsntAddedOnceMore()
    {
        Win(10);
        Fetch();
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        var mission = manager.DailyMissions!.Items.First(static item => item.CanCollect()).Data.UniqueId;
        Time.Offset += TimeSpan.FromDays(1);
        Fetch();
        var collected = manager.CollectDailyMissionReward(mission);
        FramesUntil(() => collected.IsFinished);
        Assert.True(collected.Valid);
        AssertBothSidesAgree();
    }

    /// <summary>The game stays open over two midnights. The second one pays for missions, and a push makes the client fetch the
    /// profile.</summary>
    [Fact]
    public void WhatTheSecondMidnightPaysIsTold()
    {
        Time.Offset += new DateTime(2026, 1, 20, 12, 0, 0, DateTimeKind.Utc) - Server.Now;
        Fetch();
        Settle();
        Win(10);
        var told = new List<string>();
        Client.EventPushReceived += (route, _) => told.Add(route);
        foreach (var paid in (List<string>[])[[], ["game.newVersion"]])
        {
            Time.Offset += TimeSpan.FromDays(1);
            Assert.NotNull(Result(Client.AskForMissions(0)));
            Settle();
            Assert.Equal(paid, told);
        }
    }

    /// <summary>A mission's VIP points may reach a VIP level, whose crate opens at once.</summary>
    [Fact]
    public void AMissionsVipLevelOpensItsCrateBeforeHisEyes()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        foreach (var mission in Server.Data.Missions.Concat(GameData.Current.Missions))
            mission.Rewards = MissionReward.GenerateMissionRewardFromMetajson(new() { vipPoints = 2000 });
        Win(3);
        Fetch();
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        var collected =
            manager.CollectDailyMissionReward(manager.DailyMissions!.Items.First(static item => item.CanCollect()).Data.UniqueId);
        FramesUntil(() => collected.IsFinished);
        FramesUntil(() => Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
        Settle();
        var kept = Kept();
        Assert.Equal(
            (kept.softCurrency, kept.hardCurrency, kept.vipPoints), (Profile.SoftCurrency, Profile.HardCurrency, Profile.VipPoints));
        Assert.Equal(kept.cardCollection!.Values.Sum(), Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount));
    }

    /// <summary>After collecting, the next mission's row moves up under the cursor. Another quick click must not press its "Go".</summary>
    [Fact]
    public void WhoPressesOnAfterCollectingStaysThere()
    {
        var window = Open<MissionsWindow>();
        var manager = MissionsManager.Instance!;
        // Which missions a battle completes depends on those that were drawn; it may be all of them.
        Change(static player =>
        {
            foreach (var mission in player.Missions.missions!.Values.Take(2))
                mission.progress = mission.targetValue;
        });
        manager.UpdateMission();
        FramesUntil(() => manager.CountToCollect() > 0);
        Frames(30, 0.05);
        var button = window.GetBelow<MissionListItem>()!.GetBelow<SmallButton>()!;
        var height = button.Placement.GetBounds().Centre.Y;
        while (manager.CountToCollect() is > 0 and var left)
        {
            button.Click();
            FramesUntil(() => manager.CountToCollect() < left);
            Frames(2, 0.02);
            Assert.NotEqual(height, button.Placement.GetBounds().Centre.Y, 1f);
        }
        Assert.Equal("Go", button.Text);
        FramesUntil(() => MathF.Abs(height - button.Placement.GetBounds().Centre.Y) < 1);
        PressInHaste(button);
        Frames(60, 0.05);
        Assert.True(Manager.IsOnTop(window));
        Press(button);
        Frames(30, 0.05);
        Assert.False(Manager.IsOnTop(window));
    }

    /// <summary>A refused claim makes the client fetch the profile, so repeating it would fetch one each time.</summary>
    [Fact]
    public void ARefusedClaimIsNotRepeated()
    {
        var mission = GameData.Current.Missions.First(static mission => !mission.IsEvent);
        var window = Open<MissionsWindow>();
        // Answers to the window's own requests would replace the missions below.
        Settle();
        MissionsManager.Instance!.Apply(new()
        {
            dailyMissions = new()
            {
                lastUpdate = Server.Now,
                missions = new() { ["one"] = new() { missionId = mission.UniqueId, progress = mission.Goal, targetValue = mission.Goal } },
            },
        });
        Frames(30, 0.02);
        var silver = Profile.SoftCurrency;
        Press("Collect");
        for (var second = 0; second < 10; second++)
        {
            Frames(2, 0.5);
            Settle();
        }
        Assert.Equal((1, silver), (Resyncs, Profile.SoftCurrency));
        Assert.True(window.GetAllBelow<MissionListItem>().First(static row => row.ActiveInScene).GetBelow<SmallButton>()!.Interactable);
    }

    /// <summary>Legion members win battles together until Friday. From Saturday on, each who took part collects a reward once.</summary>
    [Fact]
    public void TheClansMissionIsPaidToWhoHelped()
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(1);
        EnterLegion();
        // Otherwise the player would have to wait after changing legions.
        Change(player => player.User.clanIdContributingTo = UniqueId.Empty);
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.PlayerClan?.Clan != null);
        Win(21);
        Fetch();
        var window = Open<MissionsWindow>();
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.ClanMission != null);
        Frames(5);
        var card = window.GetBelow<ClanMissionListItem>()!;
        // Text, numbers and progress bar describe the current level only.
        var texts = card.GetAllBelow<Label>().Select(label => label.Text).ToList();
        Assert.All(["Win 28 battles together", "1", "28", "27 to go"], text => Assert.Contains(text, texts));
        Press("All 1");
        var member = Assert.Single(window.GetAllBelow<ClanMissionContributionItem>(), row => row.ActiveInScene);
        Assert.Contains(member.GetAllBelow<Label>(), label => label.Text == "Founder");
        // While the members' contributions are listed, the heading of the daily missions is hidden.
        Assert.False(IsToday());
        Press("All 1");
        Assert.True(IsToday());

        Time.Offset += TimeSpan.FromDays(5);
        FramesUntil(() => manager.HasClanMissionToCollect());
        Frames(5, 0.5);
        var gold = Kept().hardCurrency;
        Assert.Equal("Collect", card.GetBelow<SmallButton>()!.Text);
        Press(card.GetBelow<SmallButton>()!);
        Assert.Equal((gold + 5, gold + 5), (Kept().hardCurrency, Profile.HardCurrency));
        Assert.False(manager.HasClanMissionToCollect());
        Frames(3);
        Assert.Contains(card.GetAllBelow<Label>(), label => label.Text == "Collected");

        bool IsToday() => window.GetAllBelow<Label>().Exists(static label => label.ActiveInScene && label.Text == "Today");
    }

    /// <summary>After a change of legions, the card tells from when on the player's wins count for the new one.</summary>
    [Fact]
    public void WhoChangedHisClanIsToldWhenHisWinsCount()
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(12);
        Change(player => player.User.clanIdContributingTo = UniqueId.Empty);
        var former = EnterLegion();
        Win(1);
        Change(player =>
        {
            Server.Legions.Leave(player, former);
            Server.Legions.Apply(player, Server.Legions.Ranked().First(static legion => legion.Type == 0 && legion.Members.Count < 25).Id);
        });
        Win(1);
        Fetch();
        App.UpdatePlayerClan();
        FramesUntil(() => Profile.PlayerClan?.Clan != null);
        var card = Open<MissionsWindow>().GetBelow<ClanMissionListItem>(inactive: true)!;
        FramesUntil(() => card.ActiveInScene);
        Frames(5);
        Assert.Contains(Told(), static text => text == "You’ve changed legions: your wins will start counting here in 6d 12h.");
        Assert.Equal(0, Given());

        Time.Offset += TimeSpan.FromDays(6.6);
        Frames(30, 0.05);
        Assert.DoesNotContain(Told(), static text => text.StartsWith("You’ve changed", StringComparison.Ordinal));
        Win(1);
        Assert.Equal(1, Given());

        IEnumerable<string> Told() =>
            card.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text);

        int Given()
        {
            var given = 0;
            Change(player => given = player.ClanMission!.ownContribution);
            return given;
        }
    }

    /// <summary>After a battle, the missions open when their progress has changed, and only once for each change.</summary>
    [Fact]
    public void NewsComeUpByThemselvesOnce()
    {
        Host.Scenes.Current.Add(new MissionsEventProxy());
        Change(player => player.User.finishedChestsTutorial = true);
        Fetch();
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        var window = Manager.Take<MissionsWindow>();
        FramesUntil(() => Manager.IsOnTop(window));
        Frames(30, 0.05);
        Manager.Back();
        ComeHomeAgain();
        manager.UpdateMission();
        Settle();
        Frames(60, 0.05);
        Assert.False(Manager.IsOnTop(window));

        Win(1);
        manager.UpdateMission();
        FramesUntil(() => Manager.IsOnTop(window));
        Frames(30, 0.05);

        // The player followed "Go" to the upgrades, made progress there, and returns.
        Manager.OpenUpgrades();
        Frames(30, 0.05);
        Win(1);
        manager.UpdateMission();
        FramesUntil(() => Manager.GetWindows().Count > 0);
        Manager.Back();
        Frames(30, 0.05);
        Assert.True(Manager.IsOnTop(window));
        Manager.Back();
        ComeHomeAgain();
        Frames(60, 0.05);
        Assert.False(Manager.IsOnTop(window));
    }

    /// <summary>Another window had opened, so the missions still waited when the next battle began.</summary>
    [Fact]
    public void NewsThatNobodySawComeUpAfterTheNextBattle()
    {
        var proxy = Host.Scenes.Current.Add(new MissionsEventProxy());
        Change(player => player.User.finishedChestsTutorial = true);
        Fetch();
        var window = Manager.Take<MissionsWindow>();
        Manager.HasPoppedUp = true;
        FramesUntil(() => Manager.GetWindows().Count > 0);
        proxy.Object.Destroy();
        Manager.Dequeue(window);
        ComeHomeAgain();
        Host.Scenes.Current.Add(new MissionsEventProxy());
        FramesUntil(() => Manager.IsOnTop(window), seconds: 0.05);
    }

    /// <summary>A legion's mission that is still running doesn't open the window when all daily missions are done.</summary>
    [Fact]
    public void WhoHasDoneAllIsLeftAlone()
    {
        Host.Scenes.Current.Add(new MissionsEventProxy());
        EnterLegion();
        Change(static player =>
        {
            (player.User.finishedChestsTutorial, player.User.clanIdContributingTo) = (true, UniqueId.Empty);
            foreach (var mission in player.Missions.missions!.Values)
                (mission.progress, mission.rewardCollected) = (mission.targetValue, true);
        });
        Fetch();
        App.NotifyServerSyncDone();
        App.UpdatePlayerClan();
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager is { DailyMissions: not null, ClanMission: not null });
        Frames(60, 0.05);
        Assert.False(Manager.IsOnTop(Manager.Take<MissionsWindow>()));
    }

    /// <summary>"Go" opens the window in which the mission can be done.</summary>
    [Fact]
    public void GoLeadsToWhereItIsDone()
    {
        var missions = GameData.Current.Missions.DistinctBy(mission => mission.Counts).ToList();
        Assert.Equal(Enum.GetValues<MissionData.Deed>().Length, missions.Count);
        foreach (var mission in missions)
        {
            var top = PressGo(mission);
            Assert.Equal(mission.Counts switch
            {
                MissionData.Deed.Upgrade => "UpgradeListWindow",
                MissionData.Deed.Crate => null,
                MissionData.Deed.Card or MissionData.Deed.RareCard or MissionData.Deed.SpecialHit => "InventoryWindow",
                _ => Manager.LevelSelect.GetType().Name,
            }, top);
            if (top == "InventoryWindow")
            {
                var item = mission.Counts == MissionData.Deed.SpecialHit ? "Smoke" : "Nitro";
                Assert.Contains(Manager.Inventory.GetAllBelow<Label>(), label => label.ActiveInScene && label.Text == item);
                // The next mission has to open its own page again.
                Manager.Inventory.GetBelow<TabBar>()!.Open = 2;
            }
            for (var tries = 0; tries < 5 && Manager.Count > 1; tries++)
            {
                Manager.Back();
                Frames(30, 0.02);
            }
        }
    }

    /// <summary>The workshop only shows the equipped tank. When its parts are complete, another tank has to be chosen first.</summary>
    [Fact]
    public void GoLeadsToATankThatCanStillGetBetter()
    {
        foreach (var part in Enum.GetValues<TankData.PartName>())
            Profile.EquippedTank!.PartsUpgrades[part] = int.MaxValue;
        var mission = GameData.Current.Missions.First(static mission => mission.Counts == MissionData.Deed.Upgrade);
        Assert.Equal("TankListWindow", PressGo(mission));
    }

    /// <summary>On a device whose clock is a month ahead, the retries become less frequent.</summary>
    [Fact]
    public void AWrongClockDoesntAskForEver()
    {
        var manager = MissionsManager.Instance!;
        FramesUntil(() => manager.DailyMissions != null);
        App.ServerTimeOffset += TimeSpan.FromDays(31);
        var (last, answers) = (manager.DailyMissions, 0);
        for (var second = 0; second < 60; second++)
        {
            Frames(2, 0.5);
            Settle();
            answers += last == manager.DailyMissions ? 0 : 1;
            last = manager.DailyMissions;
        }
        Assert.InRange(answers, 1, 6);
    }

    /// <summary>Presses a mission's "Go", where the missions were opened from another screen than home. Returns the window that
    /// opens.</summary>
    private string? PressGo(MissionData mission)
    {
        MissionsManager.Instance!.Apply(new()
        {
            dailyMissions = new()
            {
                lastUpdate = Server.Now,
                missions = new() { ["one"] = new() { missionId = mission.UniqueId, targetValue = mission.Goal } },
            },
        });
        Client.Disconnect();
        Manager.OpenCustoms();
        Frames(30, 0.02);
        var window = Manager.Take<MissionsWindow>();
        Manager.ShowScreen(window.Screen);
        Frames(30, 0.02);
        window.GetBelow<MissionListItem>()!.GetBelow<SmallButton>()!.Click();
        Frames(30, 0.02);
        return Manager.Top!.Windows.FirstOrDefault()?.GetType().Name;
    }

    private List<string> ToldOfMissions() => [.. Host.Scenes.Find<GameEventsController>()!.Object.GetAllBelow<Label>()
        .Where(static label => label.ActiveInScene && label.Text.Contains("missions")).Select(static label => label.Text)];

    /// <summary>Keeps the game open past midnight, and then fetches the profile with what the server has paid.</summary>
    private void PassMidnight(int days = 1)
    {
        Host.Scenes.Current.Add(new GameEventsController());
        var (manager, today) = (MissionsManager.Instance!, MissionsManager.Instance!.DailyMissions);
        Time.Offset += TimeSpan.FromDays(days);
        FramesUntil(() => manager.DailyMissions != today);
        Frames(40, 0.02);
        Assert.Empty(ToldOfMissions());
        Fetch();
        App.NotifyServerSyncDone();
        manager.UpdateMission();
    }

    private void BeginSeason()
    {
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value.AddDays(2) - Server.Now;
        App.InjectMetagame(Server.Configuration.Values);
        IntegralShopManager.Instance!.Sync(force: true);
        Fetch();
    }

    private void Win(int battles) => Change(player =>
    {
        for (var i = 0; i < battles; i++)
        {
            // Each battle makes progress in the usual missions, so that at least the smallest one gets done.
            player.Credit(
                new()
                {
                    Mode = player.Data.Modes[0], win = true, kills = 3, shotsOnTarget = 10, dropsTotal = 3, distanceDriven = 400,
                    hitsAtEnemyRear = 2, battlefieldRank = 1,
                }, Player.Wage.WithoutResult);
        }
    });
}
