/*
 * Plays the crate shelf from both ends: the tests press buttons in the client's windows and
 * compare its `Profile` with `Kept`, the player as the server has him. `Change` edits the server's
 * player and `Fetch` brings the result to the client, so a test that leaves out the `Fetch` has a
 * client with outdated knowledge. `OpenShelf` prepares the usual two silver crates, and
 * `ChestOpeningPopUp` starts, hurries or claims a crate before `ChestOpeningView` shows what was
 * in it. Waiting times are passed by moving `Time.Offset`. Several tests interrupt this path with
 * a reconnect, a closed window or a refusal.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Input;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Players;
using Duskroll.Tests.Ui;
using Duskroll.Tracking;
using Duskroll.Ui.Widgets;
using static Duskroll.Crates.Windows.ChestItemUI.ChestState;

namespace Duskroll.Tests.Crates;

/// <summary>The shelf at home with the crates that the player has won, against the real account server.</summary>
public sealed class ChestsTests : WindowTest
{
    private static ChestData SilverCrate => Data.Chests.First(static crate => crate.Name == "Silver Crate");

    [Fact]
    public void CratesOpenOneAfterTheOtherOrForGold()
    {
        var places = OpenShelf();
        // The fourth place is the premium one and keeps its state throughout, even when all of the
        // server's slots are empty at the end.
        Assert.Equal([Normal, Normal, Empty, Premium], places.Select(place => place.State));

        Press(places[0]);
        Press("Start opening");
        Assert.NotNull(Kept().chestSlots![0]!.timeOpened);
        Close<ChestOpeningPopUp>();
        // While the first crate is being opened, the second can't be started but can be opened for
        // gold. That must empty its own slot and leave the first one's timer running.
        Press(places[1]);
        Press("Open now");
        Assert.Equal([Delivering, Empty, Empty, Premium], places.Select(place => place.State));
        Assert.True(Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
        Close<ChestOpeningView>();

        // Moves the clock by the whole delivery time, so the first crate is ready without any
        // gold.
        Time.Offset += SilverCrate.BaseStoreInfo.DeliveryTime;
        Frames(5);
        Assert.Equal(WaitingForClaim, places[0].State);
        Press(places[0]);
        // The window has a button for each of its steps, and only the active one belongs to the
        // crate's present state.
        Press(Manager.Take<ChestOpeningPopUp>().GetAllBelow<WaitButton>().First(button => button.ActiveInScene));
        Assert.Equal([Empty, Empty, Empty, Premium], places.Select(place => place.State));
        var kept = Kept();
        Assert.All(kept.chestSlots!, Assert.Null);
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
    }

    /// <summary>A player presses again after a second, where the button now opens the crate for gold.</summary>
    [Fact]
    public void StartingACrateTwiceTakesNoGold()
    {
        Press(OpenShelf()[0]);
        var (gold, window) = (Kept().hardCurrency, Manager.Take<ChestOpeningPopUp>());
        Press("Start opening");
        // 30 frames of 0.02 make 0.6 seconds, within which a second press has to be ignored. The
        // later 120 frames add 2.4 seconds, after which the same press counts.
        Frames(30, 0.02);
        PressInHaste(window.Steps[1]);
        Settle();
        Assert.Equal(gold, Kept().hardCurrency);
        Frames(120, 0.02);
        PressInHaste(window.Steps[1]);
        Settle();
        // The upper bound is one below the old balance, so the second press must have cost
        // something. It proves that the first one was ignored for its haste and not because the
        // button was dead.
        Assert.InRange(Kept().hardCurrency, 0, gold - 1);
    }

    /// <summary>The button must not stay for another frame after the server's answer, or the next press is refused.</summary>
    [Fact]
    public void ACrateIsStartedOnceHoweverOftenItIsPressed()
    {
        Press(OpenShelf()[0]);
        var start = Manager.Take<ChestOpeningPopUp>().Steps[0];
        // Taken once in advance: the presses must keep hitting the same spot, as an impatient
        // player's would.
        var at = start.Placement.GetBounds().Centre;
        Await(() =>
        {
            // Ends the pressing as soon as the button is gone. Until then each round sends one
            // more complete press.
            if (!start.ActiveInScene)
                return true;
            Host.Get<Devices>().Post(InputEvent.MouseDown(at));
            Host.Get<Devices>().Post(InputEvent.MouseUp(at));
            return false;
        });
        // Lets outstanding answers arrive, or a late refusal would be missed in the log.
        Settle();
        Assert.DoesNotContain(Logged, static line => line.Contains("is refused", StringComparison.Ordinal));
    }

    /// <summary>The missions' button at home shows that a reward is waiting, without a look into the missions.</summary>
    [Fact]
    public void AnOpenedCrateFinishesItsMissionAtHome()
    {
        var places = OpenShelf();
        var mission = Data.Missions.First(static mission => mission.Counts == MissionData.Deed.Crate).UniqueId;
        // One opened crate is enough to finish this mission. The client learns of it through
        // `UpdateMission` and not through a `Fetch`.
        Change(player => player.Missions.missions = new() { ["one"] = new() { missionId = mission, targetValue = 1 } });
        var missions = MissionsManager.Instance!;
        Host.Put<IMissionsManager>(missions);
        missions.UpdateMission();
        Await(() => missions.DailyMissions?.Items.Count == 1);
        Press(places[0]);
        Press("Start opening");
        Close<ChestOpeningPopUp>();
        // Starting a crate doesn't count yet. Only the second one, which is opened at once for
        // gold, finishes the mission.
        Assert.Equal(0, missions.CountToCollect());
        Press(places[1]);
        Press("Open now");
        Await(() => missions.CountToCollect() == 1);
    }

    /// <summary>A new profile after a battle already includes the won crate. It still drops onto the shelf, as soon as home is
    /// visible.</summary>
    [Fact]
    public void AWonCrateFallsWhenItsWinnerIsHome()
    {
        Change(static player => player.User.finishedChestsTutorial = true);
        Fetch();
        // The client notes the win and its slot first; then the server adds the crate and the
        // fetched profile already contains it. The fall must still happen after this exchange.
        var slot = Profile.RewardBattleChest()!.Slot;
        Change(static player => player.AddBattleCrate());
        Fetch();
        var shelf = new ChestsController();
        Manager.BootScreen!.Object.AddChild(shelf.Object);
        // Covers home before the shelf has had any frames. The crate has to stay invisible for as
        // long as the window is open, and may appear only after it closes.
        Open<ChestOpeningPopUp>();
        Frames(60, 0.02);
        var crate = shelf.GetAllBelow<ChestItemUI>()[slot].GetBelow<ModelView>()!;
        Assert.Equal(0, crate.Alpha);
        Close<ChestOpeningPopUp>();
        Frames(60, 0.02);
        Assert.Equal(1, crate.Alpha);
    }

    /// <summary>The server has no crate in this slot: the timer doesn't start, and analytics get no event.</summary>
    [Fact]
    public void ARefusedStartIsNoStart()
    {
        var crate = SilverCrate;
        Change(
            player => (player.User.finishedChestsTutorial, player.CrateSlots[0]) = (true, new()
            {
                itemId = crate.UniqueId, rarity = $"{crate.ChestType}",
            }));
        Fetch();
        var places = Open<ChestsController>().GetAllBelow<ChestItemUI>();
        // Takes the crate away on the server without a `Fetch`, so the client still shows it and
        // offers to start it.
        Change(player => player.CrateSlots[0] = null);
        var told = new List<string>();
        // Listening begins just before the press, so only events that it causes are collected.
        Host.Get<Analytics.Reports>().Reported += (name, _) => told.Add(name);
        Press(places[0]);
        Press("Start opening");
        Assert.NotEqual(Delivering, places[0].State);
        Assert.DoesNotContain(told, static name => name.Contains("UnlockingChest", StringComparison.Ordinal));
    }

    /// <summary>When the server refuses to open a crate for gold, no gold is spent, and the client doesn't claim that gold is
    /// missing.</summary>
    [Fact]
    public void ARefusedOpeningCostsNothing()
    {
        var crate = SilverCrate;
        Change(player =>
        {
            player.User.finishedChestsTutorial = true;
            // The first crate is already being opened, so the window offers the second one for
            // gold instead of a start.
            for (var i = 0; i < 2; i++)
                player.CrateSlots[i] = new()
                {
                    itemId = crate.UniqueId, rarity = $"{crate.ChestType}", timeOpened = i == 0 ? Server.Now : null,
                };
        });
        Fetch();
        var places = Open<ChestsController>().GetAllBelow<ChestItemUI>();
        // The client doesn't hear of this, so its request is sure to be refused.
        Change(player => player.CrateSlots[1] = null);
        var gold = Profile.HardCurrency;
        Press(places[1]);
        Press("Open now");
        Assert.Equal((gold, false), (Profile.HardCurrency, Manager.IsOnTop(Manager.Take<AlertPopupWindow>())));

        // The new profile has no crate there.
        Fetch();
        // The window is still open from before, but now the client's own profile lacks the crate
        // too. The press must do nothing rather than fail or cost gold.
        Press("Open now");
        Assert.Equal(gold, Profile.HardCurrency);
    }

    /// <summary>A crate that is ready doesn't block the queue: the message names the one that is still being opened.</summary>
    [Fact]
    public void AWaitingCrateNamesTheOneBeforeIt()
    {
        // Without hours the crate hasn't been started. Otherwise it was started a day ago and is
        // due that many hours from now: -1 makes it ready since an hour, 1 leaves it an hour to
        // go.
        UserProfile.ChestSlot Make(string name, double? hours = null) => new()
        {
            itemId = Data.Chests.First(crate => crate.Name == name).UniqueId, timeOpened = hours == null ? null : Server.Now.AddDays(-1),
            deliverTime = hours is { } left ? Server.Now.AddHours(left) : null,
        };
        Change(player =>
        {
            player.User.finishedChestsTutorial = true;
            (player.CrateSlots[0], player.CrateSlots[1], player.CrateSlots[2]) =
                (Make("Bronze Crate", -1), Make("Silver Crate", 1), Make("Gold Crate"));
        });
        Fetch();
        // The third crate is the one that waits. The ready bronze crate comes first on the shelf,
        // so naming simply the first started crate would be wrong here.
        Press(Open<ChestsController>().GetAllBelow<ChestItemUI>()[2]);
        Assert.Contains(
            Manager.Take<ChestOpeningPopUp>().GetAllBelow<Duskroll.Engine.Interface.Label>(),
            static label => label.Text.Contains("Silver Crate", StringComparison.Ordinal));
    }

    /// <summary>The guide's outermost ring is drawn at this distance from the button.</summary>
    [Fact]
    public void TheGuidesRingsAroundAFirstCratesButtonCrossNoWords()
    {
        const float ring = 38;
        // Puts the tutorial's crate into the client's profile only, which is enough to show the
        // window.
        Profile.ChestSlots!.UpdateChestSlot(0, new(App.TutorialChestData!.UniqueId, null, null, null, ChestData.Type.Common));
        ChestOpeningPopUp.Open(0);
        Frames(30, 0.02);
        var window = Manager.Take<ChestOpeningPopUp>();
        // Goes through the window's buttons in the order in which they appear. Each round has to
        // bring up the next button, which the following round then expects to be active.
        foreach (var step in window.Steps)
        {
            Assert.True(step.ActiveInScene);
            // A negative inset enlarges the area: a button 200 wide becomes 200 + 2 × 38 = 276
            // wide.
            var lit = window.Placement.Locate(step).Inset(-ring);
            // The button's own words naturally lie inside its rings, so they are left out.
            Assert.DoesNotContain(
                window.GetAllBelow<Duskroll.Engine.Interface.Label>().Except(step.GetAllBelow<Duskroll.Engine.Interface.Label>()),
                label => label.ActiveInScene && window.Placement.Locate(label).Overlaps(lit));
            // Pressing the first button starts the crate and brings up the second. From there a
            // minute's jump makes the crate ready, which leads to the last button.
            if (step == window.Steps[0])
                Press((Duskroll.Engine.Interface.Button)step);
            else
                Time.Offset += TimeSpan.FromMinutes(1);
            Frames(30, 0.02);
        }
    }

    /// <summary>Lower ranks get rare cards instead of legendary ones.</summary>
    [Fact]
    public void NoCardIsPromisedThatTheRankDoesNotKnow()
    {
        var crate = Data.Chests.First(crate => crate.Name == "Platinum Crate");
        App.InitializeUserProfile(SignedIn.Newcomer());
        // The legendary cards are not lost but counted as rare ones. A crate with 4 rare cards and
        // 1 legendary would promise 5 and 0 to a newcomer, and 4 and 1 to the higher rank below.
        Assert.Equal((crate.MinRareCards + crate.MinLegendaryCards, 0), CrateFacts.FindPromised(crate));
        App.UserProfile!.Rank = Data.Ranks.First(static rank => rank.Name == "Lieutenant Colonel");
        Assert.Equal((crate.MinRareCards, crate.MinLegendaryCards), CrateFacts.FindPromised(crate));
    }

    /// <summary>The client reconnects and gets a new profile while the opening animation plays. The season shop leads to the crates, too,
    /// and hides the shelf, which then doesn't hear of the new profile.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASynchronisationDoesNotHoldUpTheCards(bool isShelfSeen)
    {
        var crate = SilverCrate;
        Change(player =>
        {
            player.User.finishedChestsTutorial = true;
            // Started a day ago and due an hour ago, so the crate can be claimed without gold.
            player.CrateSlots[0] = new()
            {
                itemId = crate.UniqueId, rarity = $"{crate.ChestType}", timeOpened = Server.Now.AddDays(-1),
                deliverTime = Server.Now.AddHours(-1),
            };
        });
        Fetch();
        if (isShelfSeen)
            Open<ChestsController>();
        ChestOpeningPopUp.Open(0);
        Frames(30, 0.02);
        // Clicks directly and fetches right afterwards, so the new profile arrives while the
        // opening is under way.
        Manager.Take<ChestOpeningPopUp>().GetAllBelow<WaitButton>().First(button => button.ActiveInScene).Click();
        Fetch();
        var view = Manager.Take<ChestOpeningView>();
        // The cards have to appear although the profile that the opening began with has been
        // replaced. The balances are compared only then, when the reward has been counted.
        FramesUntil(() => view.GetAllBelow<PowerUpCardRewardItem>().Count > 0);
        Assert.Equal((Kept().softCurrency, Kept().hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
    }

    /// <summary>The window is closed before the server answers: what was paid for is still granted and shown.</summary>
    [Fact]
    public void WhoClosesTheWindowTooEarlyLosesNothing()
    {
        var places = OpenShelf();
        Hurry(0, "Start opening");
        // The window is already closed, so the shelf alone shows that the start went through.
        FramesUntil(() => places[0].State == Delivering);
        Frames(30, 0.02);
        Hurry(1, "Open now");
        FramesUntil(() => places[1].State == Empty);
        // The opening view has to come up by itself, although the window that asked for it is
        // gone.
        Assert.True(Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);

        // Presses the button with the given words and leaves at once. No frame passes between the
        // click and `Back`, so the answer can only come after the window was told to close.
        void Hurry(int place, string verb)
        {
            Press(places[place]);
            var window = Manager.Take<ChestOpeningPopUp>();
            window.GetAllBelow<WaitButton>()
                .First(
                    button => button.ActiveInScene && button.GetAllBelow<Duskroll.Engine.Interface.Label>()
                        .Exists(label => label.Text == verb)).Click();
            window.Back();
        }
    }

    /// <summary>The price falls with the remaining time, also while the request is on its way.</summary>
    [Fact]
    public void ACrateCostsWhatItDoesWhenTheServerHears()
    {
        var crate = SilverCrate;
        // Finds the shortest time, from 600 seconds up, after which one more second costs more.
        // `First` throws if the price has no such step within the range, so the test can't pass
        // without a change of price.
        var step = Enumerable.Range(600, 10_000).Select(static seconds => TimeSpan.FromSeconds(seconds))
            .First(left => CostOf(left) < CostOf(left + TimeSpan.FromSeconds(1)));
        Change(player =>
        {
            (player.User.finishedChestsTutorial, player.User.vipEndingDate) = (true, default);
            player.CrateSlots[0] = new() { itemId = crate.UniqueId, rarity = $"{crate.ChestType}" };
            // The crate starts 4 seconds above the price step. The jump of 8 seconds below takes
            // it to about 4 seconds under it: with a step at 600, from 604 to 596.
            player.StartOpening(0).deliverTime = player.Now + step + TimeSpan.FromSeconds(4);
        });
        Fetch();
        Press(Open<ChestsController>().GetAllBelow<ChestItemUI>()[0]);
        // Holds the answers back, so that the price falls between the click and the moment when
        // the client hears the result.
        using (var answers = HoldAnswers())
        {
            Manager.Take<ChestOpeningPopUp>().GetAllBelow<PriceButton>().First(static button => button.ActiveInScene).Click();
            Frames(20, 0.02);
            Time.Offset += TimeSpan.FromSeconds(8);
            answers.Set();
        }
        FramesUntil(() => Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
        // Whichever price the server took, the client must have taken the same one.
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);

        static int CostOf(TimeSpan left) => Store.SkipDeliveryCost.Of(left, Data.Balance.SkipDeliveryCosts);
    }

    /// <summary>The tutorial's crate costs nothing and can be opened once, also from the season shop, which hides the shelf.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheFirstCrateIsAGift(bool isShelfSeen)
    {
        Change(player =>
        {
            // With the tutorial unfinished and the slots empty, the player has no crate but the
            // tutorial's.
            player.User.finishedChestsTutorial = false;
            for (var i = 0; i < player.CrateSlots.Count; i++)
                player.CrateSlots[i] = null;
        });
        Fetch();
        // Comes after the `Fetch`, so that it concerns the profile that the rest of the test uses.
        ProfileReporter.Subscribe(Profile);
        var (silver, gold) = (Profile.SoftCurrency, Profile.HardCurrency);
        // The shelf supplies the tutorial's crate when it is opened. Without the shelf the test
        // has to put the crate into slot 0 itself.
        if (isShelfSeen)
            Open<ChestsController>();
        else
            Profile.ChestSlots!.UpdateChestSlot(0, new(App.TutorialChestData!.UniqueId, null, null, null, ChestData.Type.Common));
        ChestOpeningPopUp.Open(0);
        Frames(30, 0.02);
        Press("Start opening");
        Press("Open now");
        Assert.True(Manager.IsOnTop(Manager.Take<ChestOpeningView>()));
        // The empty slot is what keeps the gift from being opened a second time.
        Assert.Null(Profile.ChestSlots![0]);
        var kept = Kept();
        Assert.True(kept.finishedChestsTutorial);
        // Silver grows by exactly the tutorial's amount and gold stays as it was, although the
        // crate was opened with "Open now".
        Assert.Equal((silver + Data.Balance.TutorialChestSoftAmount, gold), (kept.softCurrency, kept.hardCurrency));
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
    }

    /// <summary>Opens the shelf with two silver crates in it.</summary>
    private List<ChestItemUI> OpenShelf()
    {
        // Finishes the tutorial and clears the VIP time, so that neither has a part in times and
        // prices. The remaining slots are emptied, as the tests count on the exact states. `Fetch`
        // has to come before the shelf opens, or it would show the old crates.
        var crate = SilverCrate;
        Change(player =>
        {
            (player.User.finishedChestsTutorial, player.User.vipEndingDate) = (true, default);
            for (var i = 0; i < player.CrateSlots.Count; i++)
                player.CrateSlots[i] = i < 2 ? new() { itemId = crate.UniqueId, rarity = $"{crate.ChestType}" } : null;
        });
        Fetch();
        return Open<ChestsController>().GetAllBelow<ChestItemUI>();
    }

    /// <summary>
    /// Goes back from the window and lets 30 frames pass, so that it has time to disappear before
    /// the next press has to reach what lies below it.
    /// </summary>
    private void Close<T>() where T : Duskroll.Ui.Window, new()
    {
        Manager.Take<T>().Back();
        Frames(30, 0.02);
    }
}
