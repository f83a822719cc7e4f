/*
 * Climbs the fortune tower through its windows and compares the outcome with the account that the
 * server keeps. The constructor injects the configuration and fetches the tower, so each test
 * starts with a known state. Enter opens the entry window and waits for the board, and Turn
 * chooses a card by its content in Tower.currentRewards and presses the one at the same index.
 * Between two presses a test waits for IsWaiting or for a button's verb, because the board takes
 * no card until the answer has arrived and the cards are dealt. Some climbs are begun or changed
 * directly on the server with Change, and the client has to catch up.
 */
using Duskroll.Core.Languages;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Sound;
using Duskroll.Events;
using Duskroll.Events.Tower;
using Duskroll.Events.Tower.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Events.Tower.FortuneTowerManager;

namespace Duskroll.Tests.Events;

/// <summary>Climbs in the fortune tower.</summary>
public sealed class TowerTests : WindowTest
{
    public TowerTests()
    {
        App.InjectMetagame(Server.Configuration.Values);
        // Marks the first visit as done, so that its hints don't appear. Only the test of the
        // hints sets this back to 0.
        Host.Get<Engine.Storage.Preferences>().Set("MineCleanEnterState", 1);
        Result(Client.GetFortuneTower());
    }

    /// <summary>
    /// Read from the profile on each use, since an answer may bring a new state. It's null after a
    /// fetched profile until the tower is requested again.
    /// </summary>
    private FortuneTower Tower => Profile.FortuneTowerData!;

    private MineCleanPopUp Board => Manager.Take<MineCleanPopUp>();

    [Fact]
    public void AFreeClimbToTheTopBringsEverythingHome()
    {
        Assert.True(TowerButton.New.IsOn);
        Enter("Climb");
        Assert.Equal((1, true), (Tower.level, Tower.isInTower));
        // The window also opens by itself, without the button that is marked as new.
        Assert.False(TowerButton.New.IsOn);
        for (var floor = 1; floor <= 10; floor++)
        {
            Assert.Equal(floor, Tower.level);
            // On the first floor there is nothing to show yet.
            Assert.Equal(floor > 1, Board.GetAllBelow<SmallButton>().Single(static button => button.Text == "Show").Interactable);
            // The client's list tells which card is the mine, so the climb to the top doesn't
            // depend on luck.
            Turn(static card => !card.death);
            // After the last floor no cards are dealt and the list stays empty, so waiting for new
            // cards alone would never end there.
            Await(() => Tower.currentRewards!.Count == 0 || IsWaiting);
        }
        Await(() => Find("Take it all") != null);
        // Worked out before the press, which ends the climb. One ticket comes on top of those in
        // the collected total.
        var tickets = Kept().luckyTicket + Tower.totalRewards!.luckyTicket + 1;
        Press("Take it all");
        var rewards = Manager.Take<RewardsWindow>();
        Assert.True(Manager.IsOnTop(rewards));
        Assert.Equal(tickets, Kept().luckyTicket);
        // Rewards and crates open one after the other, and how many depends on what was drawn. The
        // limit of 12 keeps a window that doesn't close from holding up the test forever.
        for (var steps = 0; steps < 12 && (Manager.IsOpen(nameof(RewardsWindow)) || Manager.IsOpen(nameof(ClanWarClaimRewardPopUp))
            || Manager.IsOpen(nameof(ChestOpeningView))); steps++)
        {
            Manager.Back();
            Frames(60, 0.02);
        }
        AssertBothSidesAgree();
        // The paint from the top floor is in the inventory that the server sends.
        Assert.Contains(Profile.ConsumableInventory, static item => GameData.Current.Patterns.Get(item.itemId)?.Name == "Splinter");
        Assert.True(Tower is { isInTower: false, isFree: false });
    }

    /// <summary>
    /// &lt;summary&gt;With the hints of the first visit on the board, a card can be turned as usual
    /// and leads to the second floor.&lt;/summary&gt;
    /// </summary>
    [Fact]
    public void HintsOfTheFirstVisitBlockNoPress()
    {
        Host.Get<Engine.Storage.Preferences>().Set("MineCleanEnterState", 0);
        Enter("Climb");
        Turn(static card => !card.death);
        Await(() => Tower.level == 2);
    }

    /// <summary>Another window opens before the server's answer: the climb has begun all the same, and can be continued.</summary>
    [Fact]
    public void WhoGoesElsewhereMeanwhileStaysThere()
    {
        MineCleanWindow.Open();
        Frames(80, 0.02);
        var entry = Manager.Take<MineCleanWindow>();
        // The answer could otherwise arrive before the next line.
        var answer = HoldAnswers();
        entry.GetBelow<MainButton>()!.Click();
        // The other window is on top before the answer is released, so the board must not push
        // itself in front of it.
        Manager.AppendWindow(Manager.Take<RewardsWindow>());
        answer.Set();
        Await(() => Tower.isInTower);
        Frames(20, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<RewardsWindow>()));
        Manager.Back();
        // The entry window beneath has learned of the climb and offers to continue it.
        FramesUntil(() => entry.GetBelow<MainButton>() is { Verb: "Continue" });
        Assert.True(Manager.IsOnTop(entry));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(4)]
    public void AMineIsMadeGoodForGoldAndStaysAway(int mine)
    {
        // The climb is begun on the server so that the mine can be put in a chosen place. Take
        // removes it before Insert runs, so the list is one card shorter then and the index may be
        // at most the number of the other cards.
        Change(player =>
        {
            var cards = player.Tower.Start(FortuneTower_Free).currentRewards!;
            cards.Insert(mine, Take(cards, static card => card.death));
        });
        Result(Client.GetFortuneTower());
        Enter("Continue");
        Turn(static card => card.death);
        Await(() => Find("Continue") != null);
        var gold = Kept().hardCurrency;
        Press("Continue");
        // The repair costs 5 gold on both sides, and the climb goes on in a state of its own.
        Assert.Equal((gold - 5, gold - 5, FortuneTowerStatus_Resurgence), (Kept().hardCurrency, Profile.HardCurrency, Tower.status));
        Frames(60, 0.02);
        // Pressing the repaired place again must do nothing: the floor and the state stay, and the
        // other cards can still be turned.
        Cards[mine].Click();
        Frames(30, 0.02);
        Assert.Equal((1, FortuneTowerStatus_Resurgence), (Tower.level, Tower.status));
        Assert.Equal((true, true), (IsWaiting, Cards.IsOpen));
        // The repaired mine keeps its place in the list, so it has to be left out when the next
        // card is chosen.
        Turn(card => !IsClearedMine(card));
        Await(() => IsWaiting);
        Assert.Equal(2, Tower.level);
    }

    [Fact]
    public void ASaleShowsTheRepairsFormerPrice()
    {
        Change(static player => player.Tower.Start(FortuneTower_Free));
        Result(Client.GetFortuneTower());
        // The dates span decades, so the sale is on whatever the test's clock says.
        App.ActivityData.fortuneTowerSaleActivity = new() { startDate = "2020-01-01", endDate = "2099-01-01", discount = 0.6f };
        Enter("Continue");
        Turn(static card => card.death);
        Await(() => Find("Continue") != null);
        // 5 is the price without the discount, and it must be the only former price in sight.
        Assert.Equal("5", Board.GetAllBelow<OldNumber>().Single(static number => number.ActiveInScene).Text);
    }

    /// <summary>The repair deals new cards, and a new floor usually begins without a sound.</summary>
    [Fact]
    public void ThePaidRepairIsHeard()
    {
        InstalledContent.Open(Host);
        var (output, repair) = (Host.Get<AudioOutput>(), Host.Get<AssetStore>().Load<AudioClip>("sounds/upgrade"));
        // Guards the test itself: a clip without samples would be silent even when played
        // correctly.
        Assert.NotEmpty(repair.Samples);
        output.HasDevice = true;
        Change(static player => player.Tower.Start(FortuneTower_Free));
        Result(Client.GetFortuneTower());
        Enter("Continue");
        Turn(static card => card.death);
        Await(() => Find("Continue") != null);
        var samples = new float[48000];
        // Reads away what is still sounding from the mine, so that only the repair can be heard in
        // the next buffer.
        for (var second = 0; second < 8; second++)
            output.Read(samples);
        Press("Continue");
        output.Read(samples);
        Assert.True(samples.Max(MathF.Abs) > 0.01f);
    }

    /// <summary>The server's answer may arrive while the confirmation fades out. The board closes without another message, and the player
    /// is home, whether the climb was paid for or free.</summary>
    [Theory]
    [InlineData(false, "Give up")]
    [InlineData(true, "Give up")]
    [InlineData(false, "Leave")]
    [InlineData(true, "Leave")]
    public void WhoEndsHisClimbIsHome(bool isPaid, string verb)
    {
        var home = Manager.Count;
        Host.Put<Store.IClerk>(new StoreClerk());
        // Setting FreeClimb to today marks the free climb as used. The entry then asks for a
        // confirmation with the price of 15, which Enter doesn't answer, so the steps are written
        // out here.
        if (isPaid)
        {
            Change(static player => player.Account.FreeClimb = player.Now.Date);
            Result(Client.GetFortuneTower());
            MineCleanWindow.Open();
            Frames(80, 0.02);
            Press("Climb");
            Answer("15");
        }
        else
            Enter("Climb");
        Await(() => Manager.IsOpen(nameof(MineCleanPopUp)) && IsWaiting);
        Frames(40, 0.02);
        Turn(static card => !card.death);
        Await(() => Tower.level == 2 && IsWaiting);
        // Giving up is offered after a mine, while leaving is possible as long as the cards wait.
        // The test therefore turns the mine only in the first case.
        if (verb == "Give up")
        {
            Turn(static card => card.death);
            Await(() => Find("Continue") != null);
        }
        Press(verb);
        Answer(verb);
        Await(() => !Tower.isInTower);
        Frames(30, 0.02);
        Assert.False(Manager.IsOpen(nameof(MineCleanPopUp)));
        // Only leaving brings the collected rewards home, in a window that has to be closed before
        // the windows are counted.
        if (verb == "Leave")
        {
            Assert.True(Manager.IsOnTop(Manager.Take<RewardsWindow>()));
            Manager.Back();
            Frames(60, 0.02);
        }
        // As many windows are open as before the climb, and the client shows the same gold and
        // silver as the server.
        Assert.Equal((home, Kept().hardCurrency, Kept().softCurrency), (Manager.Count, Profile.HardCurrency, Profile.SoftCurrency));
        Assert.DoesNotContain(Manager.GetAllBelow<Label>(), static label => label.Text == "This climb is over.");
    }

    /// <summary>The free climb becomes available at midnight while the window is open, so nobody has to pay for it.</summary>
    [Fact]
    public void ANewDaysClimbIsFree()
    {
        FortuneTowerManager.Create();
        Change(static player => player.Account.FreeClimb = player.Now.Date);
        Result(Client.GetFortuneTower());
        MineCleanWindow.Open();
        Frames(80, 0.02);
        // Moves the clock exactly to the next midnight, when the free climb of the day before no
        // longer counts.
        Time.Offset += App.ServerTime.Date.AddDays(1) - App.ServerTime;
        var gold = Kept().hardCurrency;
        // A request before the update arrives is refused, and the client fetches the tower's state.
        Assert.Null(Result(Client.StartFortuneTower(FortuneTower_Gold)));
        Await(() => Tower.isFree);
        Enter("Climb");
        Assert.Equal((gold, gold), (Kept().hardCurrency, Profile.HardCurrency));
    }

    /// <summary>The new configuration has no tower any more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NobodyStaysInATowerThatIsClosed(bool isClimbing)
    {
        var home = Manager.Count;
        if (isClimbing)
            Enter("Climb");
        else
            MineCleanWindow.Open();
        Frames(80, 0.02);
        // Guards the test itself: if nothing had opened, the final count would match from the
        // start.
        Assert.True(Manager.Count > home);
        Server.Configuration.Values.fortuneTower = null;
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Await(() => Host.Scenes.FindAll<Label>().Any(static label => label.ActiveInScene && label.Text == "The tower is closed."));
        Await(() => Manager.Count == home);
    }

    /// <summary>The profile of a new connection doesn't include the climb: the open window fetches it again and continues.</summary>
    [Fact]
    public void TheClimbGoesOnAfterANewConnection()
    {
        Enter("Climb");
        // The card is turned on the server only, so the client can know of the second floor only
        // by fetching the climb again.
        Change(player => player.Tower.TurnCard(player.Tower.Show().currentRewards!.FindIndex(static card => !card.death)));
        Fetch();
        Assert.Null(Profile.FortuneTowerData);
        Await(() => Profile.FortuneTowerData != null && IsWaiting);
        Assert.Equal(2, Tower.level);
        Turn(static card => !card.death);
        Await(() => Tower.level == 3);

        // The climb is ended on another device.
        Await(() => IsWaiting);
        Change(static player => player.Tower.Leave(FortuneTower_Claim));
        Fetch();
        // With the climb claimed elsewhere, there is nothing to continue and the board closes by
        // itself.
        Await(() => !Manager.IsOpen(nameof(MineCleanPopUp)));
    }

    /// <summary>
    /// &lt;summary&gt;In a very wide window the cards keep to the right edge, at most 60 away from
    /// it and not beyond it.&lt;/summary&gt;
    /// </summary>
    [Fact]
    public void TheCardsDontLieOverTheTowerInAWideWindow()
    {
        const int Width = 3440;
        Enter("Climb");
        Host.Get<Display>().Resize(Width, 1440);
        Frames(3, 0.02);
        Assert.InRange(Width - Board.GetAllBelow<CardWindow>().Single().Placement.GetBounds().Max.X, 0, 60);
    }

    /// <summary>The prizes of the top floor are placed beside its name, however long that is.</summary>
    [Fact]
    public void TheTopFloorsNameEndsBeforeItsPrizes()
    {
        // The buttons are German from here on. Enter and IsWaiting look for English verbs, so this
        // test waits for its own.
        LocalizationManager.SetPreferredLanguage("de");
        MineCleanWindow.Open();
        Frames(80, 0.02);
        Press("Hinauf");
        Await(() => Find("Gehen") is { Interactable: true });
        Frames(40, 0.02);
        var name = Board.GetAllBelow<Label>().First(static label => label.ActiveInScene && label.Text == "Oberster Stock");
        var prizes = name.GetAbove<Panel>()!.GetBelow<RowList<Image>>()!.Rows.ToList();
        // The name must be shown in full and end before the leftmost prize. A single prize
        // wouldn't show that the row as a whole keeps its distance.
        Assert.True(
            prizes.Count > 1 && name.Fits && name.Placement.GetBounds().Right <= prizes.Min(static prize => prize.Placement.GetBounds().X));
    }

    /// <summary>
    /// &lt;summary&gt;Repeated visits to the tower's stage don't let the number of objects in the
    /// scene grow.&lt;/summary&gt;
    /// </summary>
    [Fact]
    public void AVisitLeavesNothingBehind()
    {
        Host.Scenes.Current.Add(new Hangar());
        // Counts the objects after each of three visits. The first is the measure for the last, so
        // what is built once and kept for later visits isn't taken for a leftover. ToList runs the
        // visits at once.
        var objects = Enumerable.Range(0, 3).Select(_ =>
        {
            var (stage, visitor) = (TowerStage.Current!, new object());
            stage.ShowWhole(visitor, floors: 10);
            Frames(20, 0.1);
            stage.BlowUp();
            // The stage is ended with the same visitor it was shown for. The frames after it give
            // the explosion time to disappear before the count.
            stage.End(visitor);
            Frames(80, 0.1);
            return Host.Scenes.Current.Roots.Sum(Count);
        }).ToList();
        Assert.Equal(objects[0], objects[^1]);

        static int Count(SceneObject item) => 1 + item.Children.Sum(Count);
    }

    /// <summary>
    /// Removes the first matching card from the list itself, not from a copy, and returns it. There
    /// must be one.
    /// </summary>
    private static Email.Annex Take(List<Email.Annex> cards, Predicate<Email.Annex> match)
    {
        var card = cards.Find(match)!;
        cards.Remove(card);
        return card;
    }

    private CardWindow Cards => Board.GetBelow<CardWindow>()!;

    /// <summary>True when the cards are dealt and can be turned.</summary>
    private bool IsWaiting =>
        Board.GetBelow<CardWindow>() is { IsOpen: true, ActiveInScene: true } && Find("Leave") is { Interactable: true };

    /// <summary>
    /// Looks only at the board's first main button, whose verb changes with the state of the climb.
    /// The result is null while it says something else, so a test can wait for a verb.
    /// </summary>
    private MainButton? Find(string verb) => Board.GetBelow<MainButton>() is { } button && button.Verb == verb ? button : null;

    /// <summary>Presses a button in the open confirmation, once it accepts clicks.</summary>
    private void Answer(string text) =>
        Press(
            Manager.GetAllBelow<PopUpCustomButton>()
                .Last(
                    button => button.ActiveInScene && button.GetAllBelow<Label>()
                        .Any(label => string.Equals(label.Text, text, StringComparison.OrdinalIgnoreCase))).Get<Button>()!);

    /// <summary>
    /// Begins a free climb or continues one, depending on the verb. It returns only when the cards
    /// can be turned, after some frames more for the board to come to rest.
    /// </summary>
    private void Enter(string verb)
    {
        MineCleanWindow.Open();
        Frames(80, 0.02);
        Press(verb);
        Await(() => Manager.IsOpen(nameof(MineCleanPopUp)) && IsWaiting);
        Frames(40, 0.02);
    }

    /// <summary>
    /// The cards lie in the same order as the list, so an index in one is valid in the other. At
    /// least one card must match.
    /// </summary>
    private void Turn(Predicate<Email.Annex> match)
    {
        Frames(40, 0.02);
        Press(Cards[Tower.currentRewards!.FindIndex(match)]);
    }
}
