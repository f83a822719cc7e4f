/*
 * Drives a ScreenManager through a simulated player and checks which screen is on top, what is
 * hidden or closed, and which waiting windows and offers open by themselves at home. Each test has
 * its own Menus, whose home screen is the bottom entry, so a Count of 1 means that nothing lies
 * over it. Opening and closing take several frames, so tests call Settle or Step between an action
 * and the check of its outcome. Tests of the queue put windows in, come home, and use CloseNext to
 * learn what came up.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class ScreenManagerTests : IDisposable
{
    private readonly Menus _menus = new();
    private readonly List<string> _log = [];

    public ScreenManagerTests()
    {
        // Subscribed once Menus is built, so the log holds nothing about the home screen's first
        // showing and a test can compare it from its first action on.
        _menus.Manager.ShowScreenEvent += s => _log.Add($"show {s.Name}");
        _menus.Manager.HideScreenEvent += s => _log.Add($"hide {s.Name}");
    }

    private ScreenManager Manager => _menus.Manager;

    public void Dispose() => _menus.Dispose();

    [Fact]
    public void AFullScreenTakesThePlaceOfTheLastAndGoesBackToIt()
    {
        var shop = _menus.Screen("Shop", new Window());
        Manager.ShowScreen(shop);
        _menus.Settle();
        Assert.Equal(["hide Home", "show Shop"], Taken());
        Assert.False(_menus.Home.IsActive());
        Manager.Back();
        Assert.Equal(["hide Shop", "show Home"], Taken());
        Assert.True(_menus.Home.IsActive());
        // With the home screen alone left, going back removes nothing.
        Manager.Back();
        Assert.Same(_menus.Home, Manager.Top);
    }

    [Fact]
    public void AnAppendedWindowLeavesTheScreenBelowAsItWas()
    {
        var window = _menus.Add(new Window { Name = "Mail" });
        var screen = Manager.AppendNewWindow(window)!;
        _menus.Settle();
        Assert.Equal("AppendedScreenMail", screen.Name);
        Assert.True(_menus.Home.IsActive() && Manager.IsOnTop(window));
        Manager.Back();
        // No entry for Home appears between the two, which shows that an appended window neither
        // hides the screen below nor shows it anew.
        Assert.Equal(["show AppendedScreenMail", "hide AppendedScreenMail"], Taken());
        _menus.Settle();
        _menus.Settle();
        // The screen that AppendNewWindow made as a wrapper is destroyed after the window has
        // closed. The window itself outlives it.
        Assert.False(screen.Exists());
        Assert.True(window.Exists());
    }

    /// <summary>A window may find out only while it opens that its offer or event has ended.</summary>
    [Fact]
    public void AWindowWithNothingToShowClosesAgain()
    {
        var window = new EndedWindow();
        // EndedWindow calls Withdraw from OnEnabled, so the request to close arrives while the
        // manager is still opening the screen.
        Manager.ShowScreen(_menus.Screen("Season", window));
        _menus.Settle();
        _menus.Settle();
        Assert.Same(_menus.Home, Manager.Top);
        Assert.False(window.Active);
    }

    /// <summary>Each page has a back button of its own, at the same place.</summary>
    [Fact]
    public void SeveralPagesAreLeftWithoutAPause()
    {
        for (var page = 0; page < 3; page++)
        {
            var window = _menus.Add(new Window());
            window.Children = [new ScreenBar(window, "")];
            Manager.AppendWindow(window);
            _menus.Settle();
        }
        // The point is measured once, on the last page, and used for all three clicks. This works
        // because the bars of the pages lie at the same place.
        var back = Manager.Top!.Windows[0].GetBelow<ScreenBar>()!.Back.Placement.GetBounds().Centre;
        for (var press = 0; press < 3; press++)
        {
            _menus.Player.Click(back);
            // Sixteen frames must be enough for the page below to take the next click. If closing
            // blocked input for longer, a press would be lost and the last check would find a page
            // still open.
            _menus.Player.Step(16);
        }
        Assert.Same(_menus.Home, Manager.Top);
    }

    [Fact]
    public void ASecondBackWaitsForTheFirst()
    {
        var (first, second) = (_menus.Add(new Window()), _menus.Add(new Window()));
        Manager.AppendWindow(first);
        Manager.AppendWindow(second);
        _menus.Settle();
        Manager.Back();
        // This call comes while the second window is still closing, and it is dropped, not kept
        // for later: after Settle the first window is still on top.
        Manager.Back();
        Assert.True(Manager.IsOnTop(first));
        _menus.Settle();
        // Two features block the back key; releasing one of them isn't enough.
        foreach (var holder in (string[])["guide", "film"])
            Manager.SetBackBlocked(holder, true);
        Manager.SetBackBlocked("film", false);
        Manager.Back();
        Assert.True(Manager.IsOnTop(first));
    }

    [Fact]
    public void AWindowThatGoesWithItsOwnerWhileItClosesKeepsNobodyFromGoingBack()
    {
        var (offer, other) = (_menus.Screen("Offer", new Window()), _menus.Add(new Window()));
        Manager.ShowScreen(offer);
        _menus.Settle();
        Manager.Back();
        // Destroyed in the middle of its closing, the window can't finish it. If the manager went
        // on waiting for that end, the Back below would be ignored like a second Back in a row.
        offer.Windows[0].Object.Destroy();
        Manager.AppendWindow(other);
        _menus.Settle();
        Manager.Back();
        Assert.Same(_menus.Home, Manager.Top);
    }

    [Fact]
    public void AFullScreenSweepsAwayWhatLiesOverTheLast()
    {
        var (mail, gift) = (_menus.Add(new Window { Name = "Mail" }), _menus.Add(new Window { Name = "Gift" }));
        var shop = _menus.Screen("Shop", new Window());
        Manager.AppendWindow(mail);
        Manager.AppendWindow(gift);
        // Empties the log of the two appended windows, so that the next check sees just what
        // ShowScreen causes.
        Taken();
        Manager.ShowScreen(shop);
        Assert.Equal(["hide Home", "show Shop"], Taken());
        // Screens lists the top one first. Mail and Gift have left the list at once, although they
        // are checked as inactive only after Settle.
        Assert.Equal([shop, _menus.Home], Manager.Screens);
        _menus.Settle();
        Assert.False(mail.Active || gift.Active);
        // Home is already in the list, so the manager returns to it and drops the shop above,
        // instead of adding Home a second time.
        Manager.ShowScreen(_menus.Home);
        Assert.Equal([_menus.Home], Manager.Screens);
        _menus.Settle();
        Assert.True(_menus.Home.IsActive());
    }

    [Fact]
    public void WindowsWaitForTheHomeScreenOneForEachPriority()
    {
        var shop = _menus.Screen("Shop", new Window());
        var (high, refused, medium) =
            (_menus.Add(new Window { Name = "A" }), _menus.Add(new Window { Name = "B" }), _menus.Add(new Window { Name = "C" }));
        UIScreen? presented = null;
        Assert.True(Manager.EnqueueWindow(medium, WindowPriority.Medium));
        Assert.True(Manager.EnqueueWindow(high, WindowPriority.High, screen => presented = screen));
        // Each priority has room for one window, and High is taken. The window in the next line is
        // refused although Low is free, because it is already showing on the home screen.
        Assert.False(Manager.EnqueueWindow(refused, WindowPriority.High));
        Assert.False(Manager.EnqueueWindow(_menus.Home.Windows[0], WindowPriority.Low));
        Manager.ShowScreen(shop);
        // A hundred frames at the shop open nothing, because waiting windows come up over the home
        // screen.
        _menus.Player.Step(100);
        Assert.Null(presented);
        Manager.DelayPopUps(1);
        Manager.Back();
        _menus.Player.Step();
        Assert.Null(presented);
        // After another screen, the player first gets some time to continue elsewhere.
        _menus.Player.Step(100);
        Assert.Null(presented);
        _menus.Player.Step(100);
        // High comes before Medium, although the medium window was queued first.
        Assert.Same(presented, Manager.Top);
        Assert.True(Manager.IsOnTop(high));
    }

    /// <summary>Only one offer opens each time the player comes home, and the same offer returns at growing intervals. None opens while the
    /// mouse is moving.</summary>
    [Fact]
    public void OneOfferComesUpEachTimeThePlayerComesHome()
    {
        var isSaleOn = true;
        Assert.True(Manager.EnqueueOffer<SaleWindow>(WindowPriority.High, static window => window.What = "sale", () => isSaleOn, "sale"));
        // Refused because the sale already holds High. The offers below share its window type but
        // have their own priority and their own text in `what`, and are accepted.
        Assert.False(Manager.EnqueueOffer<SaleWindow>(WindowPriority.High));
        Assert.True(Manager.EnqueueOffer<SaleWindow>(WindowPriority.Medium, static window => window.What = "tank", what: "tank"));
        Assert.True(Manager.EnqueueOffer<SaleWindow>(WindowPriority.Low, static window => window.What = "paint", what: "paint"));
        for (var i = 0; i < 150; i++)
        {
            // The pointer moves in each of the 150 frames, which keeps putting the offer off. The
            // first CloseNext afterwards sends no movement, and the sale opens.
            _menus.Player.Devices.Post(InputEvent.MouseMove(new(100 + i, 100)));
            _menus.Player.Step();
        }
        Assert.Equal(1, Manager.Count);
        Assert.Equal("sale", ComesUp());
        Assert.Null(ComesUp());

        // The offers that were shown are remembered through a battle, so the next one follows.
        _menus.ComeHomeAgain();
        Assert.Equal("tank", ComesUp());
        // The condition is asked when an offer is due, not when it is queued. The new sale is
        // therefore accepted below although isSaleOn is already false, but the next visit skips it
        // and brings the paint from Low.
        isSaleOn = false;
        Assert.True(
            Manager.EnqueueOffer<SaleWindow>(WindowPriority.High, static window => window.What = "sale", () => isSaleOn, "new sale"));
        Assert.True(Manager.EnqueueOffer<SaleWindow>(WindowPriority.Medium, static window => window.What = "tank", what: "tank"));
        _menus.ComeHomeAgain();
        Assert.Equal("paint", ComesUp());
        // The tank was shown today, so it leaves its place to another offer.
        Assert.True(Manager.EnqueueOffer<SaleWindow>(WindowPriority.Medium, static window => window.What = "shells", what: "shells"));
        _menus.ComeHomeAgain();
        Assert.Equal("shells", ComesUp());
        _menus.ComeHomeAgain();
        Assert.Null(ComesUp());
        // The same offer returns on the next day, then less and less often.
        List<int> days = [];
        for (var day = 1; day <= 24; day++)
        {
            _menus.Player.Time.Advance(TimeSpan.FromDays(1));
            // Queued afresh each day, since a shown offer leaves the queue. Whether it opens then
            // depends on how long ago the tank was last shown.
            Manager.EnqueueOffer<SaleWindow>(WindowPriority.Medium, static window => window.What = "tank", what: "tank");
            _menus.ComeHomeAgain();
            if (ComesUp() == "tank")
                days.Add(day);
        }
        // The tank was last shown on day 0, so the pauses are 1, 2, 4, 7 and 7 days: they double
        // at first and then stay at a week.
        Assert.Equal([1, 3, 7, 14, 21], days);

        // The offers share one window type and so one name, which CloseNext can't tell apart. The
        // text that the offer's own callback put into What does.
        string? ComesUp() => CloseNext() == null ? null : Manager.Take<SaleWindow>().What;
    }

    /// <summary>One window opens by itself each time the player comes home from a battle, whatever else waits or he visits until the next
    /// one. Only what can't wait follows it.</summary>
    [Fact]
    public void NobodyHasToCloseMoreThanOneWindowPerBattle()
    {
        var (news, gift, draw) = (new Window { Name = "News" }, new Window { Name = "Gift" }, new PageWindow { Name = "Draw" });
        Manager.EnqueueOffer<SaleWindow>(WindowPriority.High);
        Manager.EnqueueWindow(news, WindowPriority.High);
        Manager.EnqueueWindow(draw, WindowPriority.Low);
        Manager.EnqueueWindow(gift, WindowPriority.Low1, canWait: false);
        // Gift has a lower priority than the three before it, but is queued with canWait: false
        // and so goes first. The tuple is evaluated from left to right, so its elements are the
        // first and the second window to open.
        Assert.Equal(("Gift", null), (CloseNext(), CloseNext()));
        // A visit to the shop isn't a return from battle. Coming back from it doesn't allow
        // another window, so the others keep waiting.
        Manager.ShowScreen(_menus.Screen("Shop", new Window()));
        _menus.Settle();
        Manager.Back();
        Assert.Null(CloseNext());
        Manager.EnqueueWindow(gift, WindowPriority.Low1, canWait: false);
        Manager.EnqueueWindow(new Window { Name = "Captcha" }, WindowPriority.Low2, canWait: false);
        // Both can't wait, so both open although this homecoming has already had its window.
        // Captcha comes first, although it was queued last.
        Assert.Equal(("Captcha", "Gift", null), (CloseNext(), CloseNext(), CloseNext()));

        _menus.ComeHomeAgain();
        Manager.EnqueueWindow(_menus.Add(new PageWindow { Name = "Draw" }), WindowPriority.Low);
        Assert.Equal(("Draw", null), (CloseNext(), CloseNext()));
        _menus.ComeHomeAgain();
        // The offer was queued once, before two homecomings, and is still there. Offers outlast a
        // battle without being queued again.
        Assert.Equal(("SaleWindow", null), (CloseNext(), CloseNext()));
        // A notice about the battle has already opened, so the news waits.
        _menus.ComeHomeAgain();
        Manager.HasPoppedUp = true;
        Manager.EnqueueWindow(_menus.Add(new Window { Name = "News" }), WindowPriority.Low);
        Assert.Null(CloseNext());
    }

    /// <summary>Six windows wait each day, two more offers do, and the player comes home three times, once to his daily gift. Each of them
    /// comes up again and again, and the weekly one at once.</summary>
    [Fact]
    public void NothingWaitsForeverBehindDailyNews()
    {
        var (isWeekOver, shown) = (false, new List<(int Day, string? Name)>());
        for (var day = 0; day < 30; day++)
        {
            // True from day 6, 13, 20 and 27 on. The |= keeps it set on the following days, until
            // the callback of the weekly window clears it, so a late showing would appear in the
            // list of days.
            isWeekOver |= day % 7 == 6;
            for (var visit = 0; visit < 3; visit++)
            {
                _menus.ComeHomeAgain();
                // Queues a daily window for each of the priorities 10 to 15, but leaves out those
                // that have already come up on this day.
                foreach (var priority in Enumerable.Range(10, 6).Where(priority => !shown.Contains((day, $"Daily{priority}"))))
                    Manager.EnqueueWindow(_menus.Add(new Window { Name = $"Daily{priority}" }), (WindowPriority)priority);
                if (isWeekOver)
                    Manager.EnqueueWindow(_menus.Add(new Window { Name = "Week" }), WindowPriority.Low2, _ => isWeekOver = false);
                if (visit == 0)
                    Manager.EnqueueWindow(_menus.Add(new Window { Name = "Gift" }), WindowPriority.Low1, canWait: false);
                foreach (var what in (string[])["paint", "tank"])
                {
                    // The offer reports itself through `shown` under its own text. CloseNext adds
                    // another entry for the same opening, named SaleWindow, which the checks below
                    // don't read.
                    Manager.EnqueueOffer<SaleWindow>(
                        what == "tank" ? WindowPriority.XsollaPurchase : WindowPriority.MilitaryOrder, what: what,
                        shown: () => shown.Add((day, what)));
                }
                // Three visits on 30 days give 90 openings. The gift takes 30 and the weekly
                // window 4, so at most 56 are left for six daily windows and two offers. Windows
                // must take turns to stay within the limits below.
                shown.Add((day, CloseNext()));
                Assert.Null(CloseNext());
            }
            _menus.Player.Time.Advance(TimeSpan.FromDays(1));
        }
        var days = shown.ToLookup(static each => each.Name, static each => each.Day);
        Assert.Equal(30, days["Gift"].Count());
        // The weekly window comes up on the very day on which it is first queued, so it goes ahead
        // of the daily ones that wait at the same time.
        Assert.Equal([6, 13, 20, 27], days["Week"]);
        foreach (var priority in Enumerable.Range(10, 6))
        {
            var own = days[$"Daily{priority}"].ToList();
            // Pairs each day with the one before it. The added -1 and 30 stand just outside the
            // days 0 to 29, so a long wait at the start or the end counts too. For days 2 and 6
            // the pauses would be 3, 4 and 24, and the last would fail.
            Assert.All(own.Append(30).Zip(own.Prepend(-1)), static pause => Assert.InRange(pause.First - pause.Second, 1, 5));
        }
        Assert.All((string[])["paint", "tank"], what => Assert.InRange(days[what].Count(), 3, 30));
    }

    /// <summary>Other windows have waited longer, but they can wait.</summary>
    [Fact]
    public void AnOfferThatEndsSoonComesUpFirst()
    {
        Manager.EnqueueOffer<SaleWindow>(WindowPriority.High);
        Assert.Equal("SaleWindow", CloseNext());
        _menus.ComeHomeAgain();
        Manager.EnqueueWindow(_menus.Add(new Window { Name = "News" }), WindowPriority.High);
        Manager.EnqueueOffer<SaleWindow>(WindowPriority.Medium, static window => window.What = "tank", what: "tank");
        // With endsSoon this offer passes both the window at High and the offer at Medium,
        // although it has the lowest priority and was queued last.
        Manager.EnqueueOffer<SaleWindow>(WindowPriority.Low, static window => window.What = "gift", what: "gift", endsSoon: true);
        Assert.Equal(("SaleWindow", "gift"), (CloseNext(), Manager.Take<SaleWindow>().What));
        _menus.ComeHomeAgain();
        Manager.EnqueueWindow(_menus.Add(new Window { Name = "News" }), WindowPriority.High);
        // No offer that ends soon is left, so News goes ahead of the tank, which is still waiting
        // at Medium.
        Assert.Equal("News", CloseNext());
    }

    /// <summary>Windows that the player has opened himself count as shown, and don't open again when he is back.</summary>
    [Fact]
    public void WhatThePlayerHasLookedAtDoesNotComeUpAgain()
    {
        var (window, page, shown) = (_menus.Add(new Window()), new PageWindow(), 0);
        Manager.EnqueueWindow(window, WindowPriority.High, _ => shown++);
        Manager.EnqueueWindow(page, WindowPriority.Medium, _ => shown++);
        Manager.AppendWindow(window);
        _menus.Settle();
        Manager.Back();
        _menus.Settle();
        // The page is opened through its screen, not as a window. The queue has to recognise it
        // all the same, run its callback and drop it.
        Manager.ShowScreen(page.Screen);
        _menus.Settle();
        Manager.Back();
        _menus.Player.Step(400);
        // Both callbacks have run, once for each window the player opened, and 400 frames at home
        // bring up nothing more.
        Assert.Equal((1, 2), (Manager.Count, shown));
    }

    /// <summary>A press in the moment in which a window opens still goes to the button below. The window closes, and opens again when the
    /// player is back.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void APressAtTheMomentWhenSomethingComesUpIsNotLost(bool isPage, bool isByKey)
    {
        var (window, shop, presented) = (_menus.Add(isPage ? new PageWindow() : new Window()), _menus.Screen("Shop", new Window()), 0);
        // TakesEnter lets the same button answer the key as well as the mouse, so both kinds of
        // press lead to the shop.
        var way = new Button("Shop") { Size = new(300, 100), TakesEnter = true, Clicked = () => Manager.ShowScreen(shop) };
        _menus.Home.Windows[0].Children = [way];
        _menus.Settle();
        Manager.EnqueueWindow(window, WindowPriority.Medium, _ => presented++);
        var place = way.Placement.GetBounds().Centre;
        // Sent once, before the wait. The pointer then rests over the button, so its movement
        // doesn't hold the window back.
        _menus.Player.Devices.Post(InputEvent.MouseMove(place));
        while (!Manager.IsOnTop(window))
            _menus.Player.Step();
        // Three frames after the opening a press still counts as meant for what lay there before.
        _menus.Player.Step(3);
        if (isByKey)
            _menus.Player.Press(Key.Enter);
        else
            _menus.Player.Click(place);
        _menus.Settle();
        // The two entries are Home and the shop, so the window has left the list. Its callback
        // hasn't run, which is why it stays in the queue and can come up again.
        Assert.Equal((shop, 2, false, 0), (Manager.Top, Manager.Count, window.Active, presented));

        Manager.Back();
        _menus.Player.Step(400);
        // A page replaces the home screen, while a plain window leaves it active below. Hence the
        // last value depends on isPage.
        Assert.Equal((true, 1, !isPage), (Manager.IsOnTop(window), presented, _menus.Home.IsActive()));
        Manager.Back();
        _menus.Settle();
        Assert.Equal((1, true), (Manager.Count, _menus.Home.IsActive()));
    }

    /// <summary>The player has hardly seen the offer, so its pause doesn't start, and it comes when he is back.</summary>
    [Fact]
    public void AnOfferThatCameAtTheWrongMomentIsNotLost()
    {
        var shown = 0;
        Manager.EnqueueOffer<SaleWindow>(WindowPriority.Medium, shown: () => shown++);
        while (Manager.Count == 1)
            _menus.Player.Step();
        // The key follows straight after the frame in which the offer opened. The offer closes
        // without running `shown`, and so remains queued.
        _menus.Player.Press(Key.Enter);
        _menus.Settle();
        Assert.Equal((1, 0), (Manager.Count, shown));
        // Now the offer stays open until CloseNext closes it, which counts as a showing. It is
        // therefore gone at the second call.
        Assert.Equal(("SaleWindow", null), (CloseNext(), CloseNext()));
        Assert.Equal(1, shown);
    }

    /// <summary>Purchases in a window that has just opened ignore clicks for a moment, since the player may have aimed at the button
    /// below.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoReachedForSomethingAtHomeDoesNotPressWhatCameOverIt(bool isPage)
    {
        var (battles, sold, kept) = (0, 0, 0);
        var window = _menus.Add(isPage ? new PageWindow() : new Window());
        _menus.Home.Windows[0].Children = [new Button("Battle") { Size = new(300, 100), Clicked = () => battles++ }];
        // The purchase lies in the middle, over the Battle button of the home screen. Collect lies
        // 300 away from it, so each click has one target.
        window.Children =
        [
            new Button("120 gold") { Size = new(200, 100), Clicked = () => sold++ },
            new Button("Collect") { Size = new(200, 100), Position = new(0, 300), Clicked = () => kept++ },
        ];
        _menus.Settle();
        Manager.EnqueueWindow(window, WindowPriority.Medium);
        while (!Manager.IsOnTop(window))
            _menus.Player.Step();
        var offer = window.GetAllBelow<Button>().First(static button => button.Text == "120 gold");
        var gift = window.GetAllBelow<Button>().First(static button => button.Text == "Collect");
        // 38 frames of 0.02 make 0.76 seconds since the opening. The purchase must still be dim
        // then, while Collect already takes clicks.
        _menus.Player.Step(38, 0.02);
        Assert.True(offer.IsDim && !gift.IsDim);
        _menus.Player.Click(offer.Placement.GetBounds().Centre);
        _menus.Player.Click(gift.Placement.GetBounds().Centre);
        // The click on the dim purchase is swallowed: it neither buys nor falls through to Battle
        // below.
        Assert.Equal((0, 0, 1), (battles, sold, kept));
        // Another 0.6 seconds, at least 1.36 in all, must be enough for the purchase to become
        // active.
        _menus.Player.Step(30, 0.02);
        _menus.Player.Click(offer.Placement.GetBounds().Centre);
        Assert.Equal((0, 1), (battles, sold));
    }

    /// <summary>A page that fills the screen replaces the home screen instead of lying above it.</summary>
    [Fact]
    public void APageThatWaitedHasTheScreenToItself()
    {
        var page = new PageWindow();
        Assert.True(Manager.EnqueueWindow(page, WindowPriority.Medium));
        _menus.Player.Step(100);
        _menus.Settle();
        Assert.Equal((page.Screen, false), (Manager.Top, _menus.Home.IsActive()));
        Manager.Back();
        _menus.Settle();
        Assert.True(_menus.Home.IsActive());
    }

    /// <summary>The question would wait below the start screen, and greet the player when that fades out.</summary>
    [Fact]
    public void TheBackKeyAsksNothingWhileTheMenusAreCovered()
    {
        // Fills the screen from a canvas of a high order, so that it lies above the menus.
        var cover = new Canvas { Order = 1100, Children = [new Panel { Anchor = Anchor.Fill }] };
        _menus.Player.Host.Scenes.Current.Add(cover);
        _menus.Settle();
        _menus.Player.Press(Key.Escape);
        Assert.Equal(1, Manager.Count);
        cover.Object.Destroy();
        _menus.Settle();
        // The same key does ask once the cover is gone, which proves that the cover was what held
        // the question back.
        _menus.Player.Press(Key.Escape);
        Assert.Equal(2, Manager.Count);
    }

    [Fact]
    public void TheBackKeyLeavesScreensAndAsksAtTheLast()
    {
        var window = _menus.Add(new Window { AllowEscape = false });
        Manager.AppendWindow(window);
        _menus.Settle();
        _menus.Player.Press(Key.Escape);
        Assert.True(Manager.IsOnTop(window));
        // The key obeys the flag of the screen on top, so setting it there is enough, although the
        // window was made with AllowEscape false.
        Manager.Top!.AllowEscape = true;
        _menus.Player.Press(Key.Escape);
        _menus.Settle();
        Assert.Equal(1, Manager.Count);
        _menus.Player.Press(Key.Escape);
        _menus.Settle();
        Assert.Equal(2, Manager.Count);
        // Here the key closes the question itself, which counts as a no: the game goes on.
        _menus.Player.Press(Key.Escape);
        _menus.Settle();
        Assert.Equal((1, false), (Manager.Count, _menus.Player.Host.IsQuitting));
        _menus.Player.Press(Key.Escape);
        _menus.Settle();
        // Nothing has the focus yet, so Enter answers nothing and the question stays. Two presses
        // of Tab are needed to reach the button that quits.
        _menus.Player.Press(Key.Enter);
        Assert.Equal(2, Manager.Count);
        _menus.Player.Press(Key.Tab);
        _menus.Player.Press(Key.Tab);
        _menus.Player.Press(Key.Enter);
        Assert.False(_menus.Player.Host.IsQuitting, "It ends without fading out");
        // Quitting waits for the fade, so IsQuitting turns true during these frames and not with
        // the key.
        _menus.Player.Step(150);
        Assert.True(_menus.Player.Host.IsQuitting);
    }

    [Fact]
    public void AHastyDoubleClickAnswersNoFurtherQuestion()
    {
        var (asked, bought) = (0, 0);
        PopUp.Build().WithYesNo(new PopUpStaticLabel("Buy?"), new PopUpStaticLabel(""), Ask, null).Show();
        _menus.Settle();
        var yes = Manager.Top!.Windows[0].GetBelow<PopUpCustomButton>()!.Get<Button>()!.Placement.GetBounds().Centre;
        // The first click answers "Buy?" and opens "Really?" with its button at the same place.
        // The other three fall on the new question and must not answer it.
        for (var i = 0; i < 4; i++)
            _menus.Player.Click(yes);
        _menus.Settle();
        Assert.Equal((1, 0, 2), (asked, bought, Manager.Count));
        // After Settle the question accepts an answer. The first click buys, and the second finds
        // the question already answered, so bought ends at 1.
        _menus.Player.Click(yes);
        _menus.Player.Click(yes);
        _menus.Settle();
        Assert.Equal((1, 1, 1), (asked, bought, Manager.Count));

        void Ask()
        {
            asked++;
            PopUp.Build().WithYesNo(new PopUpStaticLabel("Really?"), new PopUpStaticLabel(""), () => bought++, null).Show();
        }
    }

    [Fact]
    public void AReferenceToAWindowThatNobodyBroughtIsNone()
    {
        Assert.Null(Manager.Take("NobodyBroughtThis"));
        // The unknown name gives null, and `as` passes it on. AppendWindow takes null and adds
        // nothing.
        Manager.AppendWindow(Manager.Take("NorThis") as Window);
        Assert.Equal(1, Manager.Count);
        Assert.IsType<DescriptionPopUp>(Manager.DescriptionPopUp);
        Assert.Same(Manager.DescriptionPopUp, Manager.DescriptionPopUp);
    }

    /// <summary>Waits at home, and closes the window that has opened by itself. Returns its name, or null when none has.</summary>
    private string? CloseNext()
    {
        // Long enough for the pause after a homecoming to pass. With too few frames, null could
        // also mean that the window was still to come.
        _menus.Player.Step(200);
        if (Manager.Count == 1)
            return null;
        // Read before going back, since Top is another screen afterwards. Settle then lets the
        // closing end, so that the next call starts at home.
        var window = Manager.Top!.Windows[0];
        Manager.Back();
        _menus.Settle();
        return window.Name;
    }

    /// <summary>
    /// Sets no Name of its own and reports the name of its type, which is why the tests expect
    /// "SaleWindow".
    /// </summary>
    private sealed class SaleWindow : Window
    {
        public string What { get; set; } = "";
    }

    /// <summary>
    /// Copies the log before clearing it, so each check sees the events since the last call and not
    /// the whole history.
    /// </summary>
    private string[] Taken()
    {
        string[] taken = [.. _log];
        _log.Clear();
        return taken;
    }

    private sealed class PageWindow : Window
    {
        /// <summary>
        /// Made at the first access and then kept, so the manager and the tests get the same screen
        /// each time. A new one per call would break comparisons with Top.
        /// </summary>
        public override UIScreen Screen => field ??= new SceneObject("Page").Add(new UIScreen { Windows = { this } });
    }

    private sealed class EndedWindow : Window
    {
        protected override void OnEnabled() => Withdraw();
    }
}
