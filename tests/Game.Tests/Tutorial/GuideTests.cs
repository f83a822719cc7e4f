using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Events.Windows;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Social.Legions.Windows;
using Duskroll.Social.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using Player = Duskroll.Engine.Tests.Interface.Player;

namespace Duskroll.Tests.Tutorial;

/// <summary>The tutorial's guide in the real menus, against the real account server. Won battles are simulated.</summary>
public sealed class GuideTests : AccountServerTest
{
    private readonly Player _player;

    public GuideTests()
    {
        SignIn();
        GameRun.RegisterContent();
        Change(
            static player =>
                (player.User.finishedTutorial, player.User.finishedEditUserTutorial, player.User.softCurrency) = (true, true, 500));
        FetchAnew();
        _player = new Player(Time, 1280, 720, Host);
    }

    private static ScreenManager Menus => App.ScreenManager!;

    private static UIScreen Top => Menus.Top!;

    private Widget? Lit => Host.Scenes.Find<Spotlight>()!.Control;

    /// <summary>From the first upgrade to the fifth level, the guide says everything once, and the player never gets stuck.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsLedReachesTheFifthLevel(bool isObedient)
    {
        var told = new List<string>();
        while (Profile.PlayerLevel.Level < 5)
        {
            GoToBattle(told, isObedient);
            WinBattle();
        }
        Assert.Equal(told.Distinct(), told);
        Assert.Contains(told, static text => text.Contains("dents"));
        Assert.Equal((true, true, true), (Profile.ChestsTutorialDone, Profile.EquippedPattern != null, Profile.EquippedDecal != null));
        Assert.True(Profile.EquippedTank!.PartsUpgrades.TotalUpgrades() > 0);
        // The account has the same progress.
        var kept = Kept();
        Assert.True(kept is { finishedChestsTutorial: true });
        Assert.Equal(isObedient, kept.finishedPowerUpsTutorial);
    }

    /// <summary>Players from before the guide existed don't get it.</summary>
    [Fact]
    public void AnOldPlayerIsLeftAlone()
    {
        Fight(45);
        GoHome();
        _player.Step(200);
        Assert.False(Menus.Take<HostessWindow>().Active);
        Assert.Null(Lit);
        Settle();
        var kept = Kept();
        Assert.Equal((true, true), (kept.finishedCustomsTutorial, kept.finishedTechTreeTutorial));
    }

    /// <summary>The game was closed in a battle that goes on, and each moment of the lesson would cost some of it.</summary>
    [Fact]
    public void TheWayBackIntoABattleComesBeforeTheLesson()
    {
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        var (play, manager) = (Data.Plays[0], Host.Scenes.Lasting.Add(new BattleReconnectManager()));
        var seat = Use(Profile.Id, player => player.TakeSeat(play.Mode, default, ""));
        var battle = Server.OpenRoom(play.UniqueId, [seat], []).GetAwaiter().GetResult().BattleId;
        Change(player => player.BeginBattle(battle, play.UniqueId));
        (App.NetworkManager.Address, App.NetworkManager.Port) = ("127.0.0.1", 1);
        manager.OnBattleSceneLoaded(play);
        GoHome();
        manager.OnMenusLoaded(App.MenusScreen.Garage);
        FramesUntil(
            () => Host.Scenes.FindAll<Label>().Exists(static label => label.ActiveInScene && label.Text == "Your battle is still on"));
        _player.Step(200);
        Assert.False(Menus.Take<HostessWindow>().Active);
        Press("Stay here");
        _player.Step(60);
        Assert.True(Menus.Take<HostessWindow>().Active);
    }

    /// <summary>Without enough silver, the player isn't sent to the upgrades, and can leave them.</summary>
    [Fact]
    public void WhoCantPayIsNotLockedIn()
    {
        Change(static player => player.User.softCurrency = 0);
        FetchAnew();
        GoHome();
        Menus.OpenUpgrades();
        _player.Step(100);
        Assert.True(Menus.CanDismissExternal);
        Menus.Escape();
        _player.Step(100);
        while (Menus.Take<HostessWindow>().Active)
            Press();
        Assert.IsType<GarageHome>(Top);
        Assert.IsType<MainButton>(Lit);
    }

    /// <summary>The player had selected a part that is too expensive. The guide selects the affordable one, since nothing else can be
    /// pressed.</summary>
    [Fact]
    public void WhoCanPayForOnePartIsShownThatOne()
    {
        var tank = Profile.EquippedTank!;
        var prices = tank.PartsUpgrades.Select(static part => part.Name).ToDictionary(
            static part => part, part => App.Store.GetBuyableInfo(tank.GetBuyablePartUpgrade(part, 0)!).SoftCurrency.Value);
        var (cheapest, dearest) = (prices.MinBy(static part => part.Value), prices.MaxBy(static part => part.Value));
        Assert.True(cheapest.Value < dearest.Value);
        Change(player => player.User.softCurrency = cheapest.Value);
        FetchAnew();
        GoHome();
        var window = Menus.Take<UpgradeListWindow>();
        window.ShowPart(dearest.Key);
        Menus.OpenUpgrades();
        for (var presses = 0;
            presses < 20 && Profile.Orders.Count == 0 && Profile.EquippedTank!.PartsUpgrades.TotalUpgrades() == 0;
            presses++)
            Press();
        Assert.True(Profile.Orders.Count + Profile.EquippedTank!.PartsUpgrades.TotalUpgrades() > 0);
    }

    [Fact]
    public void ARefusedUpgradeIsNotCelebrated()
    {
        GoHome();
        Menus.OpenUpgrades();
        while (Lit is not { ActiveInScene: true } || Menus.Take<HostessWindow>().Active)
            Press();
        Change(static player => player.User.softCurrency = 0);
        Press(Lit!);
        for (var i = 0; i < 100; i++)
        {
            Assert.DoesNotContain(
                Menus.Take<HostessWindow>().GetAllBelow<Label>(),
                static label => label.Text.StartsWith("Bolted on", StringComparison.Ordinal));
            _player.Step(3);
        }
        Assert.Equal(1, Resyncs);
    }

    /// <summary>The advisor has reminded the player of a finished part. Once it is on the tank, the guide leads back to the battle instead
    /// of to the next purchase.</summary>
    [Fact]
    public void WhoHasTakenHisUpgradeIsShownTheWayBack()
    {
        Change(static player =>
        {
            Veteran.Become(player);
            player.Orders.ForEach(order => order.deliverTime = order.deliverTimeNoVip = player.Now);
        });
        FetchAnew();
        GoHome();
        _player.Step(60);
        while (Menus.Take<HostessWindow>().Active)
            Press();
        Host.Put<ITankAdvisor>(new TankAdvisor());
        Assert.True(ImprovementsAdvisor.AdviseBeforeBattle(static () => { }));
        _player.Step(60);
        Press("Show it");
        _player.Step(60);
        Assert.IsType<MainButton>(Lit);
        Press(Lit!);
        Assert.Same(Menus.Take<UpgradeListWindow>().GetBelow<ScreenBar>()!.Back, Lit);
    }

    /// <summary>While the guide highlights a control, the others don't react. Leaving the screen by other means unlocks
    /// everything.</summary>
    [Fact]
    public void OnlyTheLitControlCanBePressed()
    {
        GoHome();
        while (Lit is not UpgradeButton || Menus.Take<HostessWindow>().Active)
            Press();
        _player.Click(Host.Scenes.Find<MainButton>()!.Placement.GetBounds().Centre);
        _player.Step(30);
        Assert.IsType<GarageHome>(Top);
        Press(Lit!);
        while (Menus.CanDismissExternal)
            Press();
        Menus.Escape();
        Assert.IsType<UpgradeListWindow>(Top.Windows[0]);
        Menus.OpenTanks();
        _player.Step(5);
        Assert.True(Menus.CanDismissExternal);
    }

    /// <summary>The highlighted control can be pressed while the guide still speaks, and nothing is repeated.</summary>
    [Fact]
    public void WhatSheSpeaksOfCanBePressedAtOnce()
    {
        GoHome();
        while (Menus.Take<HostessWindow>() is not { Active: true, About: UpgradeButton, Dismissing: false })
            Press();
        _player.Step(60);
        _player.Click(Menus.Take<HostessWindow>().About!.Placement.GetBounds().Centre);
        _player.Step(60);
        Assert.True(Menus.Take<UpgradeListWindow>().ActiveInScene);
        // A click anywhere else closes her message, like its button.
        Assert.True(Menus.Take<HostessWindow>().Active);
        _player.Step(60);
        _player.Click(new Vector2(640, 400));
        _player.Step(60);
        Assert.False(Menus.Take<HostessWindow>().Active);
        Assert.IsType<MainButton>(Lit);
    }

    /// <summary>A player who has equipped a card needs no hint about empty slots.</summary>
    [Fact]
    public void WhoPackedACardNeedsNoLesson()
    {
        Profile.ChestsTutorialDone = true;
        Fight(5);
        (Profile.ChestsTutorialDone, Profile.BattleDeck) = (true, [null, null, null]);
        var card = GameData.Current.Cards.First(static card => card.Tier == 1);
        Profile.Inventory.Add(card.CreateItem(), 2, true);
        Assert.True(TutorialController.HasHintAtEntry);
        Profile.EquipCard(card, 0);
        Assert.False(TutorialController.HasHintAtEntry);
    }

    /// <summary>A beginner's second battle is counted twice, so the number of battles jumps from one to three.</summary>
    [Fact]
    public void MissionsAreToldOfAfterTheSecondBattle()
    {
        Fight(1);
        GoHome();
        _player.Step(100);
        Fight(3);
        Profile.LeagueTutorialDone = Profile.ChestsTutorialDone = true;
        GoHome();
        for (var presses = 0; Menus.Take<HostessWindow>().About is not MissionsButton; presses++)
        {
            Assert.True(
                presses < 20,
                $"at {Top.Name}/{Top.Windows.FirstOrDefault()?.Name}, waiting: "
                + $"{string.Join(", ", Menus.GetWindows().Keys.Select(key => key.Window.Name))}");
            Press();
        }
    }

    /// <summary>The lesson about leagues is due at the same return. It comes first, or it would open in place of the missions.</summary>
    [Fact]
    public void ThePressOnTheMissionsOpensThem()
    {
        Profile.ChestsTutorialDone = true;
        Fight(1);
        GoHome();
        _player.Step(100);
        Fight(3);
        GoHome();
        var hostess = Menus.Take<HostessWindow>();
        for (var presses = 0; hostess.About is not MissionsButton; presses++)
        {
            Assert.True(presses < 20);
            Press();
        }
        _player.Step(100);
        Press(hostess.About);
        _player.Step(100);
        Assert.IsType<MissionsWindow>(Top.Windows[0]);
        Assert.True(Profile.LeagueTutorialDone);
    }

    /// <summary>The lesson about leagues and the first daily gift both open by themselves, and not at the same return.</summary>
    [Fact]
    public void ABeginnerClosesOneWindowPerBattle()
    {
        Profile.ChestsTutorialDone = true;
        Assert.Equal([typeof(LeaderboardTutorial)], ComeHomeFrom(3));
        Assert.Equal([typeof(SevenDayCheckIn)], ComeHomeFrom(5));

        List<Type> ComeHomeFrom(int battles)
        {
            Fight(battles);
            GoHome();
            var opened = new List<Type>();
            for (var presses = 0; presses < 20; presses++)
            {
                if (Top.Windows.Count > 0 && Top is not GarageHome && Top.Windows[0] is not HostessWindow)
                {
                    opened.Add(Top.Windows[0].GetType());
                    Menus.Escape();
                }
                _player.Step(60);
                // Heartbeats need real time, or the connection is lost after twelve seconds on the test's clock.
                Settle();
            }
            return [.. opened.Distinct()];
        }
    }

    /// <summary>The guide's message doesn't cover the slots that it explains.</summary>
    [Fact]
    public void TheSlotsThatSheSpeaksOfAreSeen()
    {
        Fight(10);
        GoHome();
        Menus.OpenLoadout();
        var hostess = Menus.Take<HostessWindow>();
        for (var presses = 0; hostess.About != Menus.Inventory.Places; presses++)
        {
            Assert.True(presses < 20);
            Press();
        }
        _player.Step(100);
        var words = hostess.GetBelow<WrittenLabel>()!.GetAbove<Panel>()!.Placement.GetBounds();
        Assert.False(words.Overlaps(hostess.About!.Placement.GetBounds()));
        Assert.InRange(words.Y, 0, 720);
    }

    [Fact]
    public void WhoLeavesHisFirstBattleHearsNothingTwice()
    {
        var told = new List<string>();
        GoToBattle(told);
        GoToBattle(told);
        Assert.Contains(told, static text => text.Contains("hammer when"));
        Assert.Equal(told.Distinct(), told);
    }

    /// <summary>Won paint and decals can't be used before the fourth level.</summary>
    [Fact]
    public void TheLoadoutIsLitOnceSomethingInItCanBeUsed()
    {
        Assert.False(IsLit(5));
        Assert.True(IsLit(6));
        // The same paint again would only restart the time of what he wears.
        Change(static player =>
        {
            foreach (var id in player.Inventory.Select(static item => item.itemId))
            {
                if (player.Data.Decals.Get(id) is { } decal)
                    player.Rent(decal);
                else if (player.Data.Patterns.Get(id) is { } pattern)
                    player.Rent(pattern);
            }
        });
        Assert.False(IsLit(6));

        bool IsLit(int battles)
        {
            Fight(battles);
            Profile.ChestsTutorialDone = Profile.LeagueTutorialDone = Profile.BattlePackTutorialDone = true;
            GoHome();
            for (var presses = 0; Top is not GarageHome || Menus.Take<HostessWindow>().Active; presses++)
            {
                Assert.True(presses < 20);
                Press();
            }
            return Lit is LoadoutButton;
        }
    }

    /// <summary>The button that uses won paint also equips cards, and leads to the store.</summary>
    [Fact]
    public void TheLoadoutsButtonIsLitOnlyForWhatSheMeans()
    {
        Fight(6);
        Profile.ChestsTutorialDone = Profile.InventoryTutorialDone = true;
        GoHome();
        Menus.OpenLoadout();
        for (var presses = 0; Top.Windows[0] != Menus.Inventory || Lit is not MainButton; presses++)
        {
            Assert.True(presses < 20);
            Press();
        }
        var tabs = Menus.Inventory.GetBelow<TabBar>()!;
        var paint = tabs.Open;
        tabs.Open = 0;
        _player.Step(10);
        Assert.Null(Lit);
        tabs.Open = paint;
        _player.Step(10);
        Assert.IsType<MainButton>(Lit);
    }

    /// <summary>The crate drops onto the shelf at home, and the guide waits until it has landed.</summary>
    [Fact]
    public void HisFirstCrateHasLandedWhenSheSpeaksOfIt()
    {
        var crate = App.Chests.First();
        Profile.LeagueTutorialDone = true;
        Profile.ChestSlots!.AddPrize(crate);
        Change(player => player.CrateSlots[0] = new() { itemId = crate.UniqueId, rarity = $"{crate.ChestType}" });
        Fight(3);
        GoHome();
        var hostess = Menus.Take<HostessWindow>();
        for (var presses = 0; hostess.About is not ChestItemUI; presses++)
        {
            Assert.True(presses < 20);
            Press();
        }
        Assert.False(((ChestItemUI)hostess.About).IsFalling);
    }

    /// <summary>The button is highlighted even if it was hidden in the folded strip.</summary>
    [Fact]
    public void WhatWasSpokenOfIsLitBeforeTheRest()
    {
        Profile.ChestsTutorialDone = Profile.LeagueTutorialDone = true;
        Fight(10);
        Host.Get<Preferences>().Set("HomeStripFolded", 1);
        GoHome();
        var hostess = Menus.Take<HostessWindow>();
        var legion = Host.Scenes.Find<LegionButton>()!;
        for (var presses = 0; hostess.About != legion; presses++)
        {
            Assert.True(presses < 20);
            Press();
        }
        // Queued windows wait until the player has seen the highlighted button.
        var other = Menus.Take<LeaderboardTutorial>();
        Menus.EnqueueWindow(other, WindowPriority.High1, delay: 0, canWait: false);
        while (hostess.Active)
            Press();
        _player.Step(100);
        Assert.Same(legion, Lit);
        _player.Step(300);
        Assert.True(other.Active);
    }

    /// <summary>The lesson can be closed only after some seconds. It ends at the place that the ranking shows next.</summary>
    [Fact]
    public void TheLessonAboutLeaguesIsSeenToItsEnd()
    {
        GoHome();
        var lesson = Menus.Take<LeaderboardTutorial>();
        Menus.AppendWindow(lesson);
        var start = Host.Clock.Time;
        while (Host.Clock.Time - start < 4.3)
        {
            _player.Press(Key.Escape);
            _player.Step(1, 0.1);
            Assert.True(Menus.IsOnTop(lesson));
        }
        _player.Step(10, 0.1);
        var own = lesson.GetAllBelow<PlayerLeaderboardItem>()
            .Single(row => row.GetAllBelow<Label>().Any(label => label.Text == Profile.Nickname));
        Assert.Equal(Server.Standings.FindInGroup(Profile.PublicId, Profile.SubLeague!)!.Value.Place, own.GetBelow<PlaceMark>()!.Place);
        _player.Press(Key.Escape);
        Assert.False(Menus.IsOnTop(lesson));
    }

    /// <summary>Many leaderboards, because their names are random.</summary>
    [Fact]
    public void TheLessonAboutLeaguesNamesEachRivalOnce()
    {
        GoHome();
        var lesson = Menus.Take<LeaderboardTutorial>();
        Menus.AppendWindow(lesson);
        for (var i = 0; i < 40; i++)
        {
            lesson.Show();
            _player.Step();
            Assert.Distinct(lesson.GetAllBelow<PlayerLeaderboardItem>()
                .Select(static row => row.GetAllBelow<Label>().First(static label => label.Text.Any(char.IsLetter)).Text));
        }
    }

    private void GoHome()
    {
        foreach (var root in Host.Scenes.Current.Roots.Where(root => root != _player.Canvas.Object).ToList())
            root.Destroy();
        _player.Step();
        GarageHome.Open(Host.Scenes.Current);
        _player.Step(60);
    }

    /// <summary>Follows the guide from the home screen until the next press leads into a battle, and adds what Wren says.</summary>
    private void GoToBattle(List<string> told, bool isObedient = true)
    {
        GoHome();
        for (var presses = 0; !StandsBeforeBattle(isObedient); presses++)
        {
            Assert.True(
                presses < 60, $"{Profile.Stats.Battles} battles, at {Top.Name}/{Top.Windows[0].Name}, lit: {Lit?.GetType().Name}");
            Tell(told);
            Press();
        }
    }

    /// <summary>True when the next press leads into a battle.</summary>
    private bool StandsBeforeBattle(bool isObedient)
    {
        if (Menus.Take<HostessWindow>().Active || Top.Windows.Count == 0)
            return false;
        return Top.Windows[0] is LevelSelectController ? !isObedient || Lit is MainButton or null
            : Top is GarageHome && !TutorialController.HasHintAtEntry
                && (Lit is MainButton || (Lit == null && Menus.GetWindows().Count == 0));
    }

    private void Tell(List<string> told)
    {
        if (Menus.Take<HostessWindow>() is { Active: true, Dismissing: false } hostess
            && hostess.GetBelow<WrittenLabel>() is { IsWritten: true } words)
            told.Add(words.Text);
    }

    private void Press()
    {
        if (Learner.FindNext(Host) is { } next)
            Press(next);
        else if (Top is not GarageHome)
        {
            // Closes windows that have opened by themselves.
            _player.Step(30);
            if (Learner.FindNext(Host) != null)
                return;
            _player.Press(Key.Enter);
            _player.Step(30);
            if (Top is not GarageHome && Learner.FindNext(Host) == null)
                Menus.Escape();
        }
        _player.Step(30);
    }

    private void Press(string caption) =>
        Press(Host.Scenes.FindAll<Label>().First(label => label.ActiveInScene && label.Text == caption).GetAbove<Button>()!);

    private void Press(Widget widget)
    {
        _player.Click(widget);
        Settle();
        _player.Step(30);
    }

    private void WinBattle() => Fight(Profile.Stats.Battles + 1);

    private void Fight(int battles)
    {
        Settle();
        Change(
            player =>
                (player.User.totalBattles, player.User.levelId) = (battles, player.Data.PlayerLevels.Last(
                    level => level.BattlesNeeded <= battles).UniqueId));
        FetchAnew();
    }

    /// <summary>Fetches the profile and reports its changes to the server, as the game does.</summary>
    private void FetchAnew()
    {
        Fetch();
        ProfileReporter.Subscribe(Profile);
    }
}
