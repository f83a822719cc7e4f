/*
 * Opens the battle results window, or the promotion window alone, in a simulated scene and checks
 * what the player sees and what the account keeps. Each test signs in first; where the scenario
 * needs it, the test then alters the player with Change and calls Fetch before any window is
 * built. Show wires up and opens the results window, and Frames or FramesUntil moves time on,
 * because texts and buttons appear gradually and server replies arrive between frames. Labels are
 * then compared with literal texts, while Kept and Profile give the numbers to check after a
 * request.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Tests.Accounts;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>The results of a battle, against the real account server.</summary>
public sealed class BattleResultsWindowTests : AccountServerTest
{
    /// <summary>
    /// Counts the calls of the window's Again callback, which Show connects. The test framework
    /// creates a new instance for each test case, so it starts at zero every time.
    /// </summary>
    private int _again;

    /// <summary>The server refuses to multiply a battle that it doesn't know, or whose score was lower. Nothing is paid then.</summary>
    [Theory]
    [InlineData(40, true)]
    [InlineData(41, false)]
    public void OnlyWhatTheServerCountsTwiceIsPaid(int score, bool isCounted)
    {
        SignIn();
        // The stored score of 40 decides the two cases: a window that shows 40 may multiply the
        // battle, one that claims 41 is refused.
        Change(player =>
        {
            (player.User.totalBattles, player.User.hardCurrency, player.Account.ScoreToDouble) = (10, 100, 40);
            player.User.levelId = Data.PlayerLevels.First(level => level.Level == 5).UniqueId;
        });
        Fetch();
        var free = Data.AdsPlacements.First(placement => placement.Name == "Double Reward");
        Profile.GetAdsPlacementState(
            App.UserProfileData.AdsPlacements.First(placement => placement.UniqueId == free.UniqueId))!.CycleCount = 1;
        // The factor is configured on the server.
        App.ActivityData.extraBattleRewardMultiple = Server.Configuration.Values.activity!.extraBattleRewardMultiple = 3;
        // The factor must be set before this, since the button is found below by its "×3" caption.
        var window = Show(score);
        var twice = window.GetAllBelow<PriceButton>().Single(button => button is { ActiveInScene: true, Verb: "×3" });
        twice.Click();
        // The press only starts a request. The numbers below mean nothing until the button has
        // stopped waiting for the reply.
        FramesUntil(() => !twice.IsWaiting);
        // When counted, the price of 10 leaves 90 of 100, and factor 3 adds two battles to the one
        // already included, so 10 becomes 12. When refused, both numbers stay as they were.
        Assert.Equal((isCounted ? 90 : 100, isCounted ? 12 : 10), (Kept().hardCurrency, Kept().totalBattles));
        // The client's own balance has to agree with the account, so a refusal must not leave the
        // price deducted locally.
        Assert.Equal(isCounted ? 90 : 100, Profile.HardCurrency);
        // Each battle can be multiplied only once.
        Assert.Equal(!isCounted, twice.ActiveInScene);
        // The basic reward and the bonus are shown as one number.
        Frames(20, 0.1);
        // Two seconds have passed by now, so the number has reached its end: 100 alone, or 100
        // plus a bonus of 200.
        Assert.Contains(window.GetAllBelow<Label>(), label => label.ActiveInScene && label.Text == (isCounted ? "+300" : "+100"));
    }

    [Fact]
    public void ANewLevelIsCelebratedFirstAndOnePressGoesOn()
    {
        SignIn();
        var window = Show(score: 0, hasLeveledUp: true);
        var celebration = window.GetBelow<RankUpWindow>()!;
        // Six seconds have passed inside Show, yet the celebration is still open: it waits for a
        // press and doesn't close by itself.
        Assert.True(celebration.Active);
        Assert.Equal(0, _again);
        celebration.GetBelow<MainButton>()!.Click();
        Frames(60, 0.1);
        Assert.False(celebration.Active);
        // The celebration lies below the window and has a MainButton of its own, so it must be
        // inactive before this search can find the button of the results. Exactly one call of
        // Again proves that the first press only closed the celebration.
        window.GetBelow<MainButton>()!.Click();
        Assert.Equal(1, _again);
    }

    /// <summary>No offer or crate covers the tank.</summary>
    [Fact]
    public void NothingHidesTheTank()
    {
        SignIn();
        var window = Show(score: 0);
        // The crate and both offers are forced open together, so that the layout is checked with
        // everything that could crowd the tank.
        window.GetBelow<WonCrate>()!.Show(new(Data.Chests.First(), -1));
        foreach (var offer in (Widget[])[window.GetAllBelow<VipOffer>(true)[0], window.GetAllBelow<BattleResultPack>(true)[0]])
            offer.Active = true;
        Frames(10, 0.1);
        var tank = window.GetBelow<ModelView>()!.Placement.GetBounds();
        // Each offer, and each panel inside the crate, must begin at or beyond the tank's right
        // edge. With a tank at X 100 that is 400 wide, a panel at 500 passes and one at 499 fails.
        Assert.All(
            window.GetAllBelow<Panel>().Where(static panel => panel is VipOffer or BattleResultPack || panel.GetAbove<WonCrate>() != null),
            panel => Assert.True(panel.Placement.GetBounds().X >= tank.X + tank.Width, $"{panel} {tank}"));
    }

    /// <summary>The old level's progress bar fills up before the new one begins. A beginner's doubled battle is included in all
    /// numbers.</summary>
    [Fact]
    public void TheBarsOfANewcomersFirstBattleAreRight()
    {
        SignIn();
        // The account has to know the battle before the window opens, because the automatic
        // doubling is only granted for a battle that the server has credited.
        Change(static player => player.Credit(new() { win = true, score = 50 }, Player.Wage.All));
        Fetch();
        // No frames run inside Show, otherwise the bar's first numbers would be gone before they
        // could be recorded.
        var window = Show(score: 50, hasLeveledUp: true, frames: 0);
        var (celebration, goOn) = (window.GetAllBelow<RankUpWindow>(inactive: true)[0], window.GetBelow<MainButton>(inactive: true)!);
        var lines = window.GetAllBelow<ProgressLine>();
        List<string> seen = [];
        // The condition also does work: at each check it records the bar's text and closes the
        // celebration, which would otherwise hold up the button. It ends when the button is there
        // and the server has counted the battle twice.
        FramesUntil(() =>
        {
            // Only changes are kept, so a text that stands for many frames gives one entry and the
            // order of the stages can be compared.
            if (Numbers(lines[1]) is var now && now != seen.LastOrDefault())
                seen.Add(now);
            if (celebration.Active)
                celebration.GetBelow<MainButton>()?.Click();
            return goOn.ActiveInScene && Kept().totalBattles == 2;
        });
        Frames(100, 0.05);
        Assert.Equal(["0 / 100", "100 / 100", "0 / 200"], seen.Take(3));
        // The second bar shows 100 for each battle. The first battle completes the old level with
        // 100 / 100, and its doubling gives 100 / 200 in the new one. The last five seconds let
        // both bars come to rest.
        Assert.Equal(("100 / 150", "100 / 200"), (Numbers(lines[0]), Numbers(lines[1])));
        Assert.Contains(window.GetBelow<NextTankLine>()!.GetAllBelow<Label>(), static label => label.Text == "100 / 150");

        static string Numbers(ProgressLine line) => line.GetAllBelow<Label>()[1].Text;
    }

    /// <summary>At the highest level the progress bar has no goal. VIPs see the silver from pickups separately, too.</summary>
    [Fact]
    public void AtTheLastLevelTheBarHasNoGoal()
    {
        SignIn();
        Change(static player =>
        {
            // Three battles beyond the last threshold, at 100 each, give the "300 / Max" expected
            // below.
            var last = Data.PlayerLevels[^1];
            (player.User.levelId, player.User.totalBattles) = (last.UniqueId, last.BattlesNeeded + 3);
        });
        Fetch();
        var window =
            Show(score: 50, reward: new() { SoftCurrency = 200, SoftCurrencyPremium = 300, SoftPacks = 40, SoftPacksPremium = 60 });
        Assert.Equal("300 / Max", window.GetAllBelow<ProgressLine>()[1].GetAllBelow<Label>()[1].Text);
        // The total of 360 is made of the premium amounts, 300 for the battle and 60 from pickups.
        // The other pair, 200 and 40, must not get into this text.
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.ShownText.StartsWith("360", StringComparison.Ordinal)
            && label.ShownText.EndsWith("300 + 60", StringComparison.Ordinal));
    }

    /// <summary>The doubling for beginners is automatic, so a failed request isn't reported.</summary>
    [Fact]
    public void ANewcomersBattleCountsOnceWhileTheLineIsLost()
    {
        SignIn();
        // The line is cut after signing in and before the window opens, so the request for the
        // doubling has to fail. The button must appear nevertheless.
        Client.Disconnect();
        // Messages can come from other threads, such as the finalizer's, so a plain list wouldn't
        // do.
        var errors = new System.Collections.Concurrent.ConcurrentQueue<string>();
        Log.Written += Hear;
        var window = Show(score: 50);
        FramesUntil(() => window.GetBelow<MainButton>() is { ActiveInScene: true });
        // Exceptions that nobody has observed are logged by the finalizer.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The event is static and would keep calling this test's handler after its end. It is
        // released only after the finalizers have run, as their messages count too.
        Log.Written -= Hear;
        Assert.DoesNotContain(errors, static text => text.Contains(nameof(BattleDoubling), StringComparison.Ordinal));

        void Hear(Log.Level level, string text) => errors.Enqueue(text);
    }

    /// <summary>Rewards for a level that wait at home are announced in the results.</summary>
    [Fact]
    public void ANewLevelTellsOfItsGift()
    {
        SignIn();
        App.InjectMetagame(Server.Configuration.Values);
        var celebration = new RankUpWindow();
        var canvas = Host.Scenes.Current.Add(new Canvas { Children = [celebration] });
        // The step from record 16 to record 17 is expected to read "Level 16", and the one from 3
        // to 4 "Level 3". Both go through the same window, so the second also shows that nothing
        // of the first is in the way.
        foreach (var (level, texts) in new[]
        {
            (17, new[] { "Level 16", "Wolf", "Waiting in your garage" }), (4, ["Level 3", "Conquest", "Now unlocked"]),
        })
        {
            canvas.StartRoutine(celebration.Celebrate(
                App.PlayerLevels.First(record => record.Level == level - 1), App.PlayerLevels.First(record => record.Level == level)));
            Frames(5, 0.1);
            Assert.All(
                texts, text => Assert.Contains(celebration.GetAllBelow<Label>(), label => label.ActiveInScene && label.Text == text));
            // The celebration waits for this press. It has to be closed before the next routine
            // starts on the same window.
            celebration.GetBelow<MainButton>()!.Click();
            Frames(5, 0.1);
        }
    }

    /// <summary>The window reuses its cells.</summary>
    [Fact]
    public void EachPromotionShowsAllThatItOpens()
    {
        SignIn();
        var celebration = new RankUpWindow();
        var canvas = Host.Scenes.Current.Add(new Canvas { Children = [celebration] });
        // Sorted by how much each rank opens, so the first has the fewest items and the last the
        // most.
        var ranks = App.Ranks.OrderBy(rank => App.AllRankUnlockablesDatas.Count(item => item.UnlockedRank == rank)).ToList();
        // Going from most to fewest would reveal cells left over from the fuller list, and going
        // back to most would reveal cells that stay hidden.
        foreach (var rank in new[] { ranks[^1], ranks[0], ranks[^1] })
        {
            canvas.StartRoutine(celebration.Celebrate(null, rank));
            Frames(5, 0.1);
            // Checked in both directions: a tank of this rank must be named, and a tank of any
            // other rank must not.
            foreach (var tank in App.AllRankUnlockablesDatas.OfType<TankData>())
                Assert.Equal(
                    tank.UnlockedRank == rank,
                    celebration.GetAllBelow<Label>().Any(label => label.ActiveInScene && label.Text == tank.Title));
            celebration.GetBelow<MainButton>()!.Click();
            Frames(5, 0.1);
        }
    }

    /// <summary>Some tanks also need VIP or a medal, and some paint is only given as a prize.</summary>
    [Theory]
    [InlineData("Staff Sergeant", false, "Dart", "Bramble Mk II", "With VIP", "Rampart", "Seeker", "Frozen Ammo")]
    [InlineData("Staff Sergeant", true, "Dart", "Bramble Mk II", "Rampart", "Seeker", "Frozen Ammo")]
    [InlineData("Colonel", false, "Dustdevil", "Wildfire", "Monolith")]
    [InlineData("Brigadier", false, "Nightfall", "Needs Night Watch first", "Sunder", "Megalith")]
    public void APromotionPromisesNoMoreThanItOpens(string rank, bool isVip, params string[] opened)
    {
        SignIn();
        // VIP lasts while the ending date lies ahead of the player's clock, and null means none.
        // The Staff Sergeant cases differ only in this, and the "With VIP" note after Bramble Mk
        // II disappears with it.
        Change(player => player.User.vipEndingDate = isVip ? player.Now.AddDays(1) : null);
        Fetch();
        var celebration = new RankUpWindow();
        Host.Scenes.Current.Add(new Canvas { Children = [celebration] }).StartRoutine(
            celebration.Celebrate(null, App.Ranks.First(reached => reached.Name == rank)));
        Frames(5, 0.1);
        // Takes the visible texts between the heading "Now unlocked" and the button "Continue", in
        // the order of the widgets. The comparison is exact, so an additional, missing or
        // misplaced text fails.
        var texts = celebration.GetAllBelow<Label>().Where(static label => label is { ActiveInScene: true, Text.Length: > 0 })
            .Select(static label => label.Text).SkipWhile(static text => text != "Now unlocked").Skip(1);
        Assert.Equal(opened, texts.TakeWhile(static text => text != "Continue"));
    }

    /// <summary>The VIP offer replaces the crate if there was none, and only where payments are available.</summary>
    [Theory]
    [InlineData(true, true, true)]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    public void VipIsOfferedWhereNoCrateFell(bool isWithoutCrate, bool canPay, bool isOffered)
    {
        SignIn();
        if (canPay)
            TrialBilling.Open(Host, () => Server);
        Fetch();
        if (canPay)
            FramesUntil(() => App.Store.CanMakePayments);
        App.CanShowPack = isWithoutCrate;
        var wanted = 0;
        var window = Show(score: 0);
        // The callback can be set after the window has opened, since it is only needed when a
        // button is pressed.
        window.GetVip = () => wanted++;
        var offer = App.Packs.First(static pack => ((DataRecord)pack).Name == "Premium Month").CreatePackItem().Title;
        Assert.Equal(isOffered, window.GetAllBelow<Label>().Any(label => label.ActiveInScene && label.Text == offer));
        // An empty verb separates these buttons from those with a caption such as "×3". Where VIP
        // is offered, exactly one press may reach GetVip; elsewhere none may.
        foreach (var button in window.GetAllBelow<PriceButton>().Where(static button => button is { ActiveInScene: true, Verb: "" }))
            button.Click();
        Assert.Equal(isOffered ? 1 : 0, wanted);
    }

    /// <summary>VIP players see the daily packs; a pack disappears after its purchase.</summary>
    [Fact]
    public void VipsFindThePacksOfTheDay()
    {
        SignIn();
        Change(
            static player =>
                (player.User.vipInitialDate, player.User.vipEndingDate, player.User.hardCurrency) = (player.Now, player.Now.AddDays(
                    30), 5000));
        TrialBilling.Open(Host, () => Server);
        Fetch();
        Result(Client.GetActivityLogs());
        FramesUntil(static () => App.Store.CanMakePayments);
        App.CanShowPack = true;
        var window = Show(score: 0);
        // The smaller numbers show the reward without VIP.
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.ActiveInScene && label.Text == "Without VIP");
        var packs = window.GetBelow<BattleResultPack>()!;
        Assert.Equal(2, Buttons().Count);
        // One pack is bought at a time, and the next press waits until the bought one has left the
        // list, so the count goes from 2 to 1 to 0.
        foreach (var left in (int[])[1, 0])
        {
            Buttons()[^1].Click();
            FramesUntil(() => Buttons().Count == left);
        }
        Assert.False(packs.ActiveInScene);
        // The purchases must have cost something: even with the gold from the daily pack added,
        // less than 5000 plus that reward may remain. The lower bound shows that the balance
        // wasn't used up.
        Assert.InRange(
            Kept().hardCurrency, 1,
            4999 + Data.Packs.First(static pack => pack.Category == PackItemData.PackCategory.DailyHardCurrency)
                .CreatePackItem().HardCurrencyReward);

        // Searches again at each call, because the active buttons change with every purchase.
        List<PriceButton> Buttons() => packs.GetAllBelow<PriceButton>().FindAll(static button => button.ActiveInScene);
    }

    /// <summary>The first gold in the piggy bank and a full one delay the button until the message was read. Other savings are announced at
    /// home.</summary>
    [Theory]
    [InlineData(0, "You now have a piggy bank", "+3 in your piggy bank")]
    [InlineData(6, "+3 in your piggy bank")]
    [InlineData(7)]
    [InlineData(399, "Your piggy bank is full")]
    public void ABattleTellsWhatItDidForThePiggyBank(int load, params string[] expected)
    {
        SignIn();
        Change(static player => player.User.totalBattles = 50);
        Fetch();
        PiggyBankManager.Instance!.Apply(new() { bankLoad = load });
        // Adds the battle's savings to the load just applied. This must precede Show, as the
        // window reports the deposit. A load of 0 gives two messages, 6 gives one, 7 gives none,
        // and 399 reaches the limit.
        PiggyBankManager.Instance.BattleDeposit(App.ServerTime);
        var window = Show(score: 0, frames: 0);
        var goOn = window.GetBelow<MainButton>(inactive: true)!;
        var (told, opened) = (new List<string>(), 0);
        window.OpenPiggyBank = () => opened++;
        // The bank is pressed in every frame until the button appears. These presses may hurry the
        // messages but must not open the bank, so the count is still 0 afterwards.
        while (!goOn.ActiveInScene)
        {
            // Only skips the animation.
            PressBank();
            Frames(1, 0.02);
            if (window.GetBelow<PiggyBankBattleReward>()?.GetBelow<Label>()?.Text is { } words && !told.Contains(words))
                told.Add(words);
        }
        Assert.Equal(expected, told);
        Assert.Equal(0, opened);
        PressBank();
        // Once the messages are through, a press opens the bank, but only if it had something to
        // tell.
        Assert.Equal(expected is [] ? 0 : 1, opened);
        Frames(100, 0.02);
        Assert.All(window.GetAllBelow<FallingDiamond>(), static diamond => Assert.Equal(0, diamond.Alpha));

        Host.Scenes.Current.Add(new GameEventsController());
        Frames(30, 0.02);
        // Savings that the results kept quiet about are announced at home, and those already told
        // aren't repeated there.
        Assert.Equal(expected is [], Host.Scenes.Find<GameEventsController>()!.Object.GetAllBelow<Label>()
            .Exists(static label => label.Text == "+3 in your piggy bank"));

        // Does nothing while there is no bank or button to press, which is why the case without
        // messages can run through the same steps.
        void PressBank() => window.GetBelow<PiggyBankBattleReward>()?.GetBelow<Button>()?.Click();
    }

    /// <summary>Fuel beyond the tank's capacity is lost, and the message says so. Fuel that just fits is kept.</summary>
    [Theory]
    [InlineData(0, "Fuel: full")]
    [InlineData(1, "Fuel: full")]
    [InlineData(2, "Fuel")]
    public void WhoLosesFuelIsToldThatHisTankIsFull(int missing, string expected)
    {
        SignIn();
        // The battle brings two units of fuel. With 0 or 1 missing, at least one is lost and the
        // text says "full"; with 2 missing, both fit.
        Profile.Energy = Profile.MaxEnergy - missing;
        var hud = new RewardHud();
        // The HUD must be in place before the reward is applied, since it is what catches the
        // computed reward for the window.
        App.NetworkManager.GameHud = hud;
        App.NetworkManager.ApplyBattleRewardLocal(
            new BattleStats { CollectedPacks = { [ItemType.GasItem] = 2 } }, victory: true, prize: null, isLastRank: false);
        var window = Show(score: 0, reward: hud.Reward);
        Assert.Contains(window.GetAllBelow<Label>(), label => label.Text == expected);
    }

    /// <summary>
    /// Opens the results window in the current scene. Reward and statistics are set, and a new
    /// level is reported, before the window's own Show starts the presentation. The default of 60
    /// frames at 0.1 lets six seconds pass; tests that watch the opening pass 0. Without a reward
    /// an empty one is used.
    /// </summary>
    private BattleResultsWindow Show(int score, bool hasLeveledUp = false, int frames = 60, EndGameReward? reward = null)
    {
        var window = new BattleResultsWindow { Again = () => _again++ };
        Host.Scenes.Current.Add(new Canvas { Children = [window] });
        window.SetReward(reward ?? new());
        window.Init(new BattleStats { Score = score });
        if (hasLeveledUp)
            window.LeveledUp();
        window.Show();
        Frames(frames, 0.1);
        return window;
    }

    /// <summary>
    /// Keeps the last reward handed to the HUD, so that a test can show the results of the real
    /// calculation. Reward is null until then.
    /// </summary>
    private sealed class RewardHud : NullGameHud
    {
        public EndGameReward? Reward { get; private set; }

        public override void SetEndGameReward(EndGameReward reward) => Reward = reward;
    }
}
