/*
 * Drives the game's offer windows, sales and packs from outside and checks both the client and the
 * account that the server keeps. A typical test prepares the account with Change, loads it into
 * Profile with Fetch, sets activities in App.ActivityData, and then opens a window or adds a
 * controller to the scene. Frames and FramesUntil let game time pass, Press buys or closes, and
 * Kept reads the account back for comparison with Profile. Order matters: a Change is unknown to
 * the client until the next Fetch, and tests of real money need Bill or another billing before the
 * store can take payments. Offers that open by themselves pass through the WaitingOffers queue,
 * which IsWaiting empties while it looks for a window.
 */
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Offers;

/// <summary>Offers that open by themselves, and the purchases made in them.</summary>
public sealed class OfferWindowTests : WindowTest
{
    /// <summary>
    /// Together with End this spans the dates that the tests reach, even after they move
    /// Time.Offset, so a sale made with both is running during the test.
    /// </summary>
    private const string Start = "2020-01-01 00:00:00";
    private const string End = "2099-12-31 00:00:00";

    /// <summary>
    /// Tests here write to more than a player: some change the server's configuration or the
    /// contents of packs.
    /// </summary>
    protected override bool ChangesRules => true;

    /// <summary>
    /// What the server promises. Tests copy rewards from here to App.ActivityData, so that the
    /// client shows what the server will really pay out.
    /// </summary>
    private Activity Told => Server.Configuration.Activities;

    /// <summary>The picture shows gold even where no real-money store is available.</summary>
    [Fact]
    public void WhoIsPromisedMoreGoldSeesGold()
    {
        App.ActivityData.doubleActivity = new() { discount = 200, hard = true, hardStartDate = Start, hardEndDate = End };
        // Bill hasn't been called, so no payments are possible at this point, and the picture has
        // to come from the activity alone.
        var thing = Sale.OfDouble(DoubleActivityType.Hard)!.Thing!(Host.Get<ModelKit>());
        Assert.NotNull(thing?.Find("Coins"));
    }

    /// <summary>The store's first crate isn't reduced.</summary>
    [Fact]
    public void ASaleOfCratesShowsOneOfThem()
    {
        Result(Client.GetActivityLogs());
        var sold = App.Packs.First(static pack => pack.Name == "Gold Crate");
        var reduced = App.Packs.First(static pack => pack.Name == "Gold Crate Sale");
        App.ActivityData.discountActivity =
        [
            new()
            {
                // originPackId names the crate at its usual price, couponPackId the reduced one.
                // The picture is expected to be that of the former.
                category = "ChestPack", enable = true, discount = 0.7f, startDate = Start, endDate = End,
                pack = [new() { originPackId = sold.UniqueId, couponPackId = reduced.UniqueId }],
            },
        ];
        var kit = Host.Get<ModelKit>();
        var shown = Sale.OfPacks(PackItemData.PackCategory.ChestPack)!.Thing!(kit)!;
        // Assert.Same compares references, not shapes. The test therefore relies on the kit using
        // one mesh object for both models of the crate.
        Assert.Same(PackModels.Make(kit, sold)!.Get<MeshRenderer>()!.Mesh, shown.Get<MeshRenderer>()!.Mesh);
    }

    [Theory]
    [InlineData("Officer's Kit", true)]
    [InlineData("Storm Kit", false)]
    public void OnlyAPackWithACrateShowsOne(string name, bool hasCrate)
    {
        OfferWindow.Open(App.Packs.First(pack => pack.Name == name));
        Frames(5, 0.02);
        var window = Host.Scenes.Find<OfferWindow>()!;
        // A view without a model gives a null name and counts as having no crate, so empty views
        // don't disturb the second case.
        Assert.Equal(hasCrate, window.GetAllBelow<ModelView>().Any(static view => view.Model?.Name == "Crate"));
    }

    /// <summary>The list would otherwise open at the tank that the player viewed last.</summary>
    [Fact]
    public void ASaleOfTanksLeadsToTheTankThatItShows()
    {
        Result(Client.GetActivityLogs());
        App.ActivityData.tankDiscountActivity = new() { discount = 0.8f, startDate = Start, endDate = End };
        var sale = Sale.OfTanks(Profile)!;
        sale.Go(Manager);
        // The expected tank is taken from the sale itself, so the test holds whichever tank the
        // sale puts first.
        Assert.Equal(sale.Examples[0].Title, Manager.TankList.SelectedTank!.Title);
    }

    /// <summary>The list would otherwise open at the pattern that the tank wears.</summary>
    [Fact]
    public void ASaleOfPaintLeadsToThePaintThatItShows()
    {
        Result(Client.GetActivityLogs());
        App.ActivityData.customItemDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End };
        var sale = Sale.OfCustoms(Profile)!;
        sale.Go(Manager);
        Frames(30, 0.02);
        // The two pairs chain two equalities: the chosen card has the title of the first example,
        // and that is also the title of the sale's Paint. Single also fails if no card, or more
        // than one, is chosen.
        Assert.Equal(
            (sale.Examples[0].Title, sale.Paint!.Title),
            (Manager.CustomsList.GetAllBelow<CustomsListItem>().Single(static card => card.IsChosen).Title, sale.Examples[0].Title));
    }

    /// <summary>The store doesn't sell shells before their level is reached.</summary>
    [Theory]
    [InlineData(9, false)]
    [InlineData(10, true)]
    public void MoreShellsAreAnnouncedToPlayersWhoCanUseThem(int battles, bool isAnnounced)
    {
        App.ActivityData.doubleActivity = new() { discount = 150, ammo = true, ammoStartDate = Start, ammoEndDate = End };
        // The level is derived from the number of battles, so that the two fields of the account
        // can't contradict each other. 9 and 10 battles lie on either side of the level at which
        // the shells are unlocked.
        Change(
            player => (player.User.totalBattles, player.User.levelId) = (battles, Data.PlayerLevels.GetByBattles(battles)!.UniqueId));
        Fetch();
        Result(Client.GetActivityLogs());
        Host.Scenes.Current.Add(new StartOffers());
        // StartOffers puts its offers into the queue while frames run, so the queue is read after
        // two of them.
        Frames(2, 0.02);
        Assert.Equal(isAnnounced, IsWaiting<SaleWindow>());
    }

    /// <summary>The store reduces gold only after the first payment, which brings twice as much instead.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASaleOfGoldIsAnnouncedAfterTheFirstPayment(bool hasPaid)
    {
        TrialBilling.Open(Host, () => Server);
        Change(player => player.User.paying = hasPaid);
        Fetch();
        Result(Client.GetActivityLogs());
        // Billing becomes ready some frames after the account is loaded. Without this wait, the
        // store might still look as if it took no money, and the second case would fail.
        FramesUntil(static () => App.Store.CanMakePayments);
        App.ActivityData.discountActivity =
            [new() { category = "HardCurrency", enable = true, discount = 0.7f, startDate = Start, endDate = End }];
        Frames(2, 0.02);
        Host.Scenes.Current.Add(new StartOffers());
        Frames(2, 0.02);
        // Both signs have to follow hasPaid: the mark on the store's gold section and the window
        // in the queue. Before the first payment the expected pair is (false, false), although the
        // sale itself is running in both cases.
        Assert.Equal((hasPaid, hasPaid), (StoreNews.IsOn(PackItemData.PackCategory.HardCurrency, Profile), IsWaiting<SaleWindow>()));
    }

    /// <summary>Rewards for the first purchase. Players who own the tank get other rewards, and a refused claim can be repeated.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFirstPaymentBringsSomethingOnTop(bool hasTank)
    {
        // The tank among the rewards is read from the server's configuration, so the test follows
        // it if another tank is chosen there.
        var tank = Data.Tanks[Told.newFirstIapRewardsTank!.duroz[0]];
        Change(player =>
        {
            // The tank is removed first in both cases. This gives the first case a player without
            // it, and keeps the second from holding it twice.
            player.User.duroz!.RemoveAll(held => held.tankId == tank.UniqueId);
            if (hasTank)
                player.AddTank(tank.UniqueId);
            (player.User.paying, player.User.firstIapBonusStatus, player.User.newFirstIapBonusStatus) = (false, 0, 0);
        });
        (App.ActivityData.newFirstIapRewards, App.ActivityData.newFirstIapRewardsTank) =
            (Told.newFirstIapRewards, Told.newFirstIapRewardsTank);
        // Bill also fetches the account, so the Change above reaches the client here without a
        // Fetch of its own.
        Bill();
        // Before any payment the window may be shown as an advertisement, but there is nothing to
        // collect yet.
        Assert.True(FirstIapRewardsWindow.CanShow(Profile) && !FirstIapRewardsWindow.CanCollect(Profile));
        Result(App.Store.Purchase(App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem()));
        FramesUntil(static () => FirstIapRewardsWindow.CanCollect(Profile));

        var window = Open<FirstIapRewardsWindow>();
        // The request to buy something has to be gone once the payment is known, since the same
        // window now hands out the rewards.
        Assert.DoesNotContain(window.GetAllBelow<Label>(), static label => label.Text.StartsWith("Buy anything", StringComparison.Ordinal));
        // Changes the account behind the client's back. The client still believes in the payment
        // and sends the claim, and the server, which now knows of none, refuses it.
        Change(static player => player.User.paying = false);
        Press(window.GetAllBelow<PriceButton>().First());
        // After the refusal the window has to stay open with its button in place, or the player
        // would have no way to claim again.
        Assert.True(Manager.IsOnTop(window) && window.GetAllBelow<PriceButton>().First().ActiveInScene);
        Change(static player => player.User.paying = true);
        Fetch();
        // Taken after the account is loaded again and before the claim succeeds, so that the
        // growth checked below comes from the rewards.
        var energy = Profile.MaxEnergy;
        Frames(30, 0.02);
        Press(window.GetAllBelow<PriceButton>().First());
        Assert.False(Manager.IsOnTop(window) || FirstIapRewardsWindow.CanShow(Profile));
        // The rewards are credited when their windows close.
        for (; Manager.Count > 1; Frames(60, 0.05))
            Manager.Back();
        // The tank is looked up by its id in GameData.Current, since tank was taken from Data. A
        // higher MaxEnergy shows that the rewards beside the tank have arrived, too.
        Assert.True(Profile.HasTank(GameData.Current.Tanks[tank.UniqueId]) && Profile.MaxEnergy > energy);
        // Counting tanks on both sides reveals a tank that was added twice or on one side alone.
        // This matters most for the player who owned it already.
        Assert.Equal((Kept().duroz!.Count, Kept().hardCurrency), (Profile.Inventory.OfType<TankData.Item>().Count(), Profile.HardCurrency));
    }

    /// <summary>When the offer ends, its button disappears from the open window.</summary>
    [Fact]
    public void AnOfferEndsBeforeTheBuyersEyes()
    {
        var pack = App.Packs.First(static pack => pack.Name == "Officer's Kit");
        OfferWindow.Open(pack);
        Frames(30, 0.02);
        // The button is remembered while it is visible. A search for an active button after the
        // end of the offer would miss the one in question.
        var buy = Manager.Take<OfferWindow>().GetAllBelow<PriceButton>().First(static button => button.ActiveInScene);
        // Moves the clock instead of waiting. The jump is as long as the pack's ExpirationTime, so
        // the offer is over when the next frames run.
        Time.Offset += pack.ExpirationTime;
        Frames(3, 0.02);
        Assert.False(buy.ActiveInScene);
    }

    /// <summary>The platform's store may tell prices late. The offer can be bought all the same, and says what its pattern does.</summary>
    [Fact]
    public void AnOfferWithoutAPriceHasNoBlankButton()
    {
        // This billing is given no products, so the message about a missing product belongs to the
        // test and is announced beforehand.
        Expect("The platform's store has no product");
        Host.Get<PlatformServices>().Billing = new ScriptedBilling(Host);
        Host.Put(new Duskroll.Services.Modules.IapData { AndroidPublicKey = "trial" });
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        OfferWindow.Open(App.Packs.First(static pack => pack.Name == "Starter Pack"));
        Frames(30, 0.02);
        var shown = Manager.Take<OfferWindow>().GetAllBelow<Label>().Where(static label => label.ActiveInScene)
            .Select(static label => label.Text).ToHashSet();
        // The first set holds the texts that must be there; the window may show others. The
        // character before 4% is a no-break space, and an ordinary space wouldn't match.
        Assert.Superset(new HashSet<string> { "Get it", "Ember (fire rate\u00A04%)" }, shown);
    }

    /// <summary>A paid crate opens at once, and the offer closes. The client then shows the same amounts as the account.</summary>
    [Theory]
    [InlineData("Officer's Kit")]
    [InlineData("Gold 1")]
    public void APaidCrateOpensBeforeTheBuyersEyes(string name)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        Bill();
        // For "Gold 1", the VIP points are added below to both the client's pack and the server's.
        // They are separate objects, and if one were left out, the two sides would disagree about
        // what the purchase brings.
        var pack = App.Packs.First(pack => pack.Name == name);
        // This pack has no crate, but its VIP points reach a level with one.
        if (name == "Gold 1")
            Array.ForEach(
                [pack, Server.Data.Packs[pack.UniqueId]],
                static pack => pack.ClaimablesFactories.Add(new VipPointsFactoryData { VipPointsChange = new(2000) }));
        OfferWindow.Open(pack);
        Frames(30, 0.02);
        Press(Manager.Take<OfferWindow>().GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
        var view = Manager.Take<ChestOpeningView>();
        // Take returns the view even while it isn't showing, so the test waits until it is really
        // the top window.
        FramesUntil(() => Manager.IsOnTop(view));
        // The button is still hidden while the crate opens, so the search includes inactive ones.
        // It is recognised by reacting to the Enter key.
        var goOn = view.GetAllBelow<Button>(inactive: true).First(static button => button.TakesEnter);
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
        Frames(60, 0.05);
        // One window is left, the one at the bottom of the stack. Neither the view of the crate
        // nor the offer may remain.
        Assert.Equal(1, Manager.Count);
        var kept = Kept();
        Assert.Equal(
            (kept.softCurrency, kept.hardCurrency, kept.vipPoints), (Profile.SoftCurrency, Profile.HardCurrency, Profile.VipPoints));
        // Compares the total number of cards, not the single kinds. The crate's cards have to be
        // counted once on each side.
        Assert.Equal(kept.cardCollection!.Values.Sum(), Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount));
    }

    /// <summary>The gift for new VIPs may contain more than crates. It is added and shown at once.</summary>
    [Fact]
    public void ANewVipSeesHisGift()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        // One object is assigned to the client and to the server, so the gift that is shown is
        // also the one that is credited.
        App.ActivityData.newVipRewards = Server.Configuration.Values.activity!.newVipRewards = new() { luckyTicket = 3 };
        // With both dates empty, the account has never had VIP, which makes its owner a new VIP
        // after the purchase. The gold is there to pay for the day.
        Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate, player.User.hardCurrency) = (null, null, 1000));
        Fetch();
        var tickets = Profile.luckyTicket;
        Result(App.Store.PurchaseUnasked(App.Packs.First(static pack => pack.Name == "1 Day of VIP").CreatePackItem()));
        FramesUntil(() => Manager.IsOnTop(Manager.Take<RewardsWindow>()));
        // The tickets must be on both sides while the window is still open: unlike the
        // first-purchase rewards, they don't wait for it to close.
        Assert.Equal((tickets + 3, tickets + 3), (Profile.luckyTicket, Kept().luckyTicket));
        Manager.Back();
        Frames(60, 0.05);
        // Checks the amount once more after closing, because a window that credited its contents
        // on closing would give the three tickets twice.
        Assert.Equal((tickets + 3, 1), (Profile.luckyTicket, Manager.Count));
    }

    /// <summary>The pauses between VIP offers grow, and players who have had VIP get none.</summary>
    [Fact]
    public void VipIsOfferedAfterMoreAndMoreBattles()
    {
        var shown = new List<int>();
        Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null));
        Fetch();
        // Plays through 120 battles by raising the client's counter. No battle is fought and the
        // account isn't changed.
        for (var battle = 1; battle <= 120; battle++)
        {
            Profile.Stats = Profile.Stats with { Battles = battle };
            if (!OffersController.IsDue)
                continue;
            shown.Add(battle);
            // Marking the offer as shown starts the next pause. Without it, IsDue would stay true
            // and there would be no pauses to measure.
            OffersController.MarkShown();
        }
        // Pairs each battle with the following one and subtracts. If offers came at battles 5, 9
        // and 15, the pauses would be 4 and 6.
        var (data, pauses) = (Profile.Data, shown.Zip(shown.Skip(1), static (a, b) => b - a).ToList());
        Assert.Equal(data.BattlesForFirstOffer, shown[0]);
        // The first two pauses lead to the second and the third offer and have a range of their
        // own. One battle beyond its upper end is accepted.
        Assert.All(
            pauses.Take(2),
            pause => Assert.InRange(pause, data.BattlesForSecondAndThirdOffers.Min, data.BattlesForSecondAndThirdOffers.Max + 1));
        // Bounds the number of pauses instead of fixing it: too few would mean that the offers dry
        // up, too many that the pauses don't grow.
        Assert.InRange(pauses.Count, 4, 12);
        Assert.True(pauses[^1] > data.BattlesForOtherOffers.Min);
        // This VIP began 90 days ago and ended 60 days ago. The player has none now, but has had
        // it, and that alone must stop the offers.
        Change(
            static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (player.Now.AddDays(-90), player.Now.AddDays(-60)));
        Fetch();
        Assert.False(OffersController.IsDue);
    }

    /// <summary>An offer that didn't open, because another one did, comes after the next battle. Another player of the machine has pauses
    /// of his own.</summary>
    [Fact]
    public void OnlyAVipOfferThatOpenedStartsThePause()
    {
        BeginWithoutVip();
        // The VIP offer isn't queued before the first crate has been opened, so without this line
        // nothing would come up.
        Profile.ChestsTutorialDone = true;
        App.LastBattle = new(GameData.Current.Modes[0], "Harvest Ridge", 3, new());
        Host.Scenes.Current.Add(new OffersController()).OnGarageHomeShown();
        // The offer is queued here but hasn't opened. It must still count as due, since another
        // window could take its place.
        Assert.True(OffersController.IsDue);
        FramesUntil(() => Manager.Take<VipAfterBattleWindow>().ActiveInScene);
        Frames(30, 0.02);
        // By now the window has really opened, and that is what starts the pause.
        Assert.False(OffersController.IsDue);
        // Another player signs in. The pause that the first one started must not apply to him.
        SignIn();
        BeginWithoutVip();
        Assert.True(OffersController.IsDue);

        void BeginWithoutVip()
        {
            Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null));
            Fetch();
            // Comes after Fetch because it changes the client's copy, which loading the account
            // would renew. The number is the lowest at which the first offer is due.
            Profile.Stats = Profile.Stats with { Battles = Profile.Data.BattlesForFirstOffer };
        }
    }

    /// <summary>The VIP offer can't be closed at once, so it waits until the player has opened the first crate.</summary>
    [Fact]
    public void TheFirstCrateComesBeforeVip()
    {
        Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null));
        Fetch();
        Profile.Stats = Profile.Stats with { Battles = Profile.Data.BattlesForFirstOffer };
        var controller = Host.Scenes.Current.Add(new OffersController());
        // The order matters: the queue isn't emptied between the passes, so the pass that expects
        // it to be empty has to come first.
        foreach (var isOpened in (bool[])[false, true])
        {
            Profile.ChestsTutorialDone = isOpened;
            // Gives each pass a battle to come home from, so that the two differ in nothing but
            // the first crate.
            App.LastBattle = new(GameData.Current.Modes.First(), "Harvest Ridge", 3, new());
            controller.OnGarageHomeShown();
            Assert.Equal(isOpened, !Host.Get<WaitingOffers>().IsEmpty);
        }
    }

    /// <summary>The player fought another battle and changed the language while the offer was queued.</summary>
    [Fact]
    public void VipIsOfferedForTheLatestBattle()
    {
        Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null));
        Fetch();
        Profile.Stats = Profile.Stats with { Battles = Profile.Data.BattlesForFirstOffer };
        Profile.ChestsTutorialDone = true;
        var (controller, modes) = (Host.Scenes.Current.Add(new OffersController()), GameData.Current.Modes);
        App.LastBattle = new(modes[0], "Harvest Ridge", 3, new());
        // This homecoming queues the offer with the first battle. No frames run before the second
        // one, so the offer is still waiting when its battle is out of date.
        controller.OnGarageHomeShown();
        App.LastBattle = new(modes[1], "Old Harbour", 5, new());
        controller.OnGarageHomeShown();
        // Switches the language after the offer was queued. Texts that were composed at that time
        // would appear in the wrong language.
        LocalizationManager.SetPreferredLanguage("ru");
        var window = Manager.Take<VipAfterBattleWindow>();
        FramesUntil(() => window.ActiveInScene);
        // Looks for either place and demands exactly one label, so the test also fails if the
        // first battle is still mentioned somewhere.
        var place = Assert.Single(
            window.GetAllBelow<Label>(),
            static label => label.Text.Contains("Harvest Ridge") || label.Text.Contains("Old Harbour"));
        Assert.Contains("Old Harbour", place.Text);
        // The title is read after the language was changed, so the label has to use the mode's
        // name in the new language.
        Assert.Contains(modes[1].Title, place.Text);
    }

    /// <summary>After a battle, the VIP offer tells the same opening time as the window of the won crate.</summary>
    [Fact]
    public void VipOpensACrateAsFastAsTheOfferSays()
    {
        Change(static player =>
        {
            (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null);
            // The crate must not be opening yet. Otherwise its window would tell the time that is
            // left instead of the whole opening time.
            player.CrateSlots[0]!.timeOpened = null;
        });
        Fetch();
        ChestOpeningPopUp.Open(0);
        var chest = App.Chests.Get(Profile.ChestSlots![0]!.ItemId)!;
        var offer = Manager.Take<VipAfterBattleWindow>();
        // The battle's prize is the very crate in slot 0 for which the other window was opened, so
        // both have to tell the same time.
        offer.SetUp(new(GameData.Current.Modes[0], "Harvest Ridge", 3, new() { Prize = new(chest, 0) }), isHeld: false);
        Open(offer);
        // The numbers count up.
        Frames(100, 0.05);
        // The multiplier is a speed, so it divides the time: a crate of 8 hours would take 4 hours
        // with a multiplier of 2.
        var time = Utils.FormatTimeSpanInText(chest.BaseStoreInfo.DeliveryTime / Profile.VipLevel.ChestSpeedMultiplier);
        foreach (var window in (Window[])[Manager.Take<ChestOpeningPopUp>(), offer])
            Assert.Contains(time, window.GetAllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>The window can't be closed for five seconds. If it is closed by other means, the back key works again.</summary>
    [Fact]
    public void WhatIsHeldCanBeLeftAfterAWhile()
    {
        var window = Open<FirstIapRewardsWindow>();
        HeldWindow.Hold(window);
        Frames(3, 0.02);
        Press(Key.Escape);
        Frames(30, 0.02);
        // About 0.66 seconds have passed, well within the five, so the Escape key must have had no
        // effect.
        Assert.True(Manager.IsOnTop(window));
        Assert.Null(window.GetBelow<CloseButton>());
        // Adds 6 seconds, which takes the window beyond its five. The close button exists from
        // then on.
        Frames(60, 0.1);
        Press(window.GetBelow<CloseButton>()!);
        Assert.False(Manager.IsOnTop(window));

        Open(window);
        HeldWindow.Hold(window);
        Frames(3, 0.02);
        // Hides the window without its close button or the back key. The hold has to end with it,
        // or the back key would stay blocked for the rest of the game.
        window.Object.Active = false;
        Frames(3, 0.02);
        Assert.True(Manager.CanDismissExternal);
    }

    /// <summary>A purchase closes the payment page and the offer, although the offer can't be left yet.</summary>
    [Fact]
    public void WhatIsHeldClosesOnceItIsBought()
    {
        Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null));
        // Makes the payment page appear as a window of its own on top of the offer, so that there
        // are two windows for the purchase to close.
        Bill().Page = TrialStorePage.Show;
        var window = Manager.Take<VipAfterBattleWindow>();
        window.SetUp(new(GameData.Current.Modes[0], "Harvest Ridge", 3, new()), isHeld: true);
        Open(window);
        Press(window.GetBelow<PriceButton>()!);
        // Presses the second button of the payment page. That this one pays is confirmed by the
        // check for VIP that follows.
        Press(Manager.Top!.Windows[0].GetAllBelow<PopUpCustomButton>()[1].Get<Button>()!);
        Assert.True(Profile.HasVip);
        // Both the page and the offer must be gone, although the five seconds haven't passed for
        // the held offer.
        Assert.Equal(1, Manager.Count);
    }

    /// <summary>A subscription renews, so the offer says that, and links to the rules. VIP for gold ends by itself.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OffersOfVipTellThatASubscriptionRenews(bool takesMoney)
    {
        Change(static player => (player.User.vipInitialDate, player.User.vipEndingDate) = (null, null));
        // Decides what the windows sell: with billing, VIP is a subscription for money; without
        // it, a single day for gold.
        if (takesMoney)
            Bill();
        Fetch();
        var afterBattle = Manager.Take<VipAfterBattleWindow>();
        afterBattle.SetUp(new(GameData.Current.Modes[0], "Harvest Ridge", 3, new()), isHeld: false);
        Open(afterBattle);
        // The gold that comes with the subscription may be promised for money and must not be
        // mentioned when VIP is bought with gold.
        Assert.Equal(takesMoney, afterBattle.GetAllBelow<Label>().Exists(static label => label.Text == "50 gold at once"));
        SubscriptionOfferPopUp.OpenForCrate("PowerUpsScreen");
        Frames(30, 0.02);
        foreach (var window in (Window[])[afterBattle, Manager.Take<SubscriptionOfferPopUp>()])
        {
            // A window without the details counts as one with no links. For gold, both a missing
            // and an empty widget are right; for money there must be two links.
            Assert.Equal(takesMoney ? 2 : 0, window.GetBelow<SubscriptionDetails>()?.GetAllBelow<SmallButton>().Count ?? 0);
            Assert.Equal(takesMoney ? "Premium Week" : "1 Day of VIP", window.GetBelow<PriceButton>()!.Verb);
        }
    }

    /// <summary>The player opens them from a tile or a banner before they open by themselves.</summary>
    [Fact]
    public void OffersThatThePlayerHasLookedAtDoNotComeUp()
    {
        var pack = App.Packs.First(static pack => pack.Name == "Winter Coat");
        // The name of the pack is passed along with the window's type, since OfferWindow serves
        // many packs and the queue has to tell them apart.
        Manager.EnqueueOffer<OfferWindow>(WindowPriority.High, window => window.Present(pack), what: pack.Name);
        Manager.EnqueueOffer<FirstIapRewardsWindow>(WindowPriority.Medium, what: "Again");
        OfferWindow.Open(pack);
        // Looking at the pack must not clear the whole queue: the offer for the first purchase is
        // still waiting.
        Assert.False(Host.Get<WaitingOffers>().IsEmpty);
        // The banner opens the first-purchase window directly. The queued one has to go, too, even
        // though it was queued under a name of its own.
        new FirstPurchaseBanner().GoOn();
        Assert.True(Host.Get<WaitingOffers>().IsEmpty);
    }

    /// <summary>Each sale is announced once in a run, however often the player comes home.</summary>
    [Fact]
    public void ASaleIsAnnouncedOnceAndLeadsToItsThings()
    {
        App.ActivityData.tankDiscountActivity = new() { discount = 0.8f, startDate = Start, endDate = End };
        // Takes away the tanks above tier 2, except the first tank of the list, so that the sale
        // has tanks to show that the player doesn't own.
        Change(
            static player => player.User.duroz!.RemoveAll(
                static held => Data.Tanks[held.tankId].Tier > 2 && held.tankId != Data.Tanks.First().UniqueId));
        Fetch();
        Result(Client.GetActivityLogs());
        Host.Scenes.Current.Add(new StartOffers());
        SaleWindow? sale = null;
        // Keeps the window that the last check found, as the rest of the test works with this same
        // object.
        FramesUntil(() => (sale = Host.Scenes.Find<SaleWindow>()) is { ActiveInScene: true });
        Frames(40, 0.02);
        var texts = sale!.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text).ToList();
        // The discount is the factor that remains of the price: 0.8 leaves 80 percent, which is
        // told as 20 percent off. The sign is a true minus, not a hyphen.
        Assert.Contains("−20%", texts);
        Press(sale.GetBelow<CloseButton>()!);
        Profile.Touch();
        // Stands for coming home again in the same run. The 10 seconds that follow give a second
        // announcement ample time to open.
        Host.Scenes.Current.Add(new StartOffers());
        Frames(200, 0.05);
        Assert.False(sale.ActiveInScene);
        // The window reacts when the sale ends while it is open.
        Open(sale);
        App.ActivityData.tankDiscountActivity = null;
        Frames(3, 0.02);
        // Checks the tiles alone, since these carry the reduced prices. The window itself stays
        // open until the player closes it.
        Assert.DoesNotContain(
            "−20%", sale.GetAllBelow<SaleExampleTile>().Where(static tile => tile.ActiveInScene).Select(static tile => tile.Name));
        Press("Close");
        Assert.False(Manager.IsOnTop(sale));
    }

    /// <summary>Palisade is sold to VIPs only.</summary>
    [Theory]
    [InlineData(-1, false)]
    [InlineData(1, true)]
    public void ASaleShowsTanksThatThePlayerCanBuy(int daysOfVip, bool isShown)
    {
        var rank = Data.Tanks.First(static tank => tank.Name == "Palisade").UnlockedRank!;
        Change(player =>
        {
            // The tank in use stays, so that the player still has one. The others go, because
            // Palisade couldn't be sold to someone who owns it.
            player.User.duroz!.RemoveAll(held => held.tankId != player.User.activeTankId);
            (player.User.rankId, player.User.totalScore) = (rank.UniqueId, rank.ScoreNeeded);
            // One day back, VIP has just ended; one day ahead, it is running. Rank and score
            // suffice in both cases, so VIP alone decides.
            player.User.vipEndingDate = player.Now.AddDays(daysOfVip);
        });
        Fetch();
        Result(Client.GetActivityLogs());
        App.ActivityData.tankDiscountActivity = new() { discount = 0.8f, startDate = Start, endDate = End };
        Assert.Equal(isShown, Sale.OfTanks(Profile)!.Examples.Any(static example => example.Title == "Palisade"));
    }

    /// <summary>The offer for the first purchase opens once in a run, and once more after a battle without a crate, but not twice in a day
    /// for that.</summary>
    [Fact]
    public void ABattleWithoutACrateIsConsoledByTheFirstPurchase()
    {
        Change(static player => (player.User.paying, player.User.firstIapBonusStatus, player.User.newFirstIapBonusStatus) = (false, 0, 0));
        (App.ActivityData.newFirstIapRewards, App.ActivityData.newFirstIapRewardsTank) =
            (Told.newFirstIapRewards, Told.newFirstIapRewardsTank);
        Bill();
        // The four checks build on each other: the first homecoming offers it, the second doesn't,
        // a battle without a crate brings it back once, and another such battle on the same day
        // doesn't.
        Assert.True(ComesUp());
        Assert.False(ComesUp());
        App.CanShowFirstWithBattleResult = true;
        Assert.True(ComesUp());
        // Set again, since it stands for a new battle. Otherwise the refusal below could be due to
        // a missing battle instead of the day's limit.
        App.CanShowFirstWithBattleResult = true;
        Assert.False(ComesUp());

        // Each call adds a new StartOffers, as coming home does. IsWaiting then empties the queue,
        // so an offer left from one call can't be mistaken for a result of the next.
        bool ComesUp()
        {
            Host.Scenes.Current.Add(new StartOffers());
            Frames(2, 0.02);
            return IsWaiting<FirstIapRewardsWindow>();
        }
    }

    /// <summary>The prices of all parts are added without rounding errors.</summary>
    [Fact]
    public void AllPartsTogetherAreToldToTheCent()
    {
        Bill();
        // Reads the set of tank parts from the server's yearly content instead of building one, so
        // the prices added up are those that players will see.
        var told =
            Json.Read<Metagame.Activity>(
                Json.Parse(
                    File.ReadAllText(Path.Combine(
                        ContentFolder.Find("server")!, "year", "tank-in-parts.json")))!["sets"]!["activity"]!)!.multiPacksActivity!;
        (told.startDate, told.endDate) = (Start, End);
        // A player who owns the tank has no use for its parts, so it is taken away before the
        // offer is made.
        Change(player => player.User.duroz!.RemoveAll(held => held.tankId == told.excludeTankId));
        Fetch();
        App.ActivityData.multiPacksActivity.Create(told);
        var sale = SaleOfSet.Make()!;
        // Packs without a store id count as 0. A sum of 0 therefore means that the parts are sold
        // for gold.
        var dollars = App.ActivityData.multiPacksActivity.Packs.Sum(static pack => pack!.BaseStoreInfo.IapId?.ExpectedPriceDollars ?? 0);
        // Three parts at 1.99, for example, must be told as US$5.97. The invariant culture keeps
        // the decimal point whatever the language of the machine.
        Assert.Contains(dollars > 0 ? FormattableString.Invariant($"US${dollars:0.00}") : " gold", sale.Note);
        Assert.Equal(3, sale.Examples.Count);
    }

    /// <summary>Items that aren't used at once appear in the loadout right after the purchase.</summary>
    [Theory]
    [InlineData("Winter Coat")]
    [InlineData("Long Drive")]
    public void WhatIsKeptForLaterIsThereAtOnce(string name)
    {
        Change(static player => player.User.hardCurrency = 1000);
        Fetch();
        OfferWindow.Open(App.Packs.First(pack => pack.Name == name));
        Frames(30, 0.02);
        var kept = Profile.ConsumableInventory.Count;
        Press(Manager.Take<OfferWindow>().GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
        // No frame runs between the press and this check, so the items must be there as soon as
        // the purchase returns.
        Assert.True(Profile.ConsumableInventory.Count > kept);
        AssertBothSidesAgree();
    }

    /// <summary>The gift's purchase cycle ends some hours after the player has collected it, still on the day of the return.</summary>
    [Fact]
    public void AReturnHasOneGift()
    {
        var gift = App.Packs.First(static pack => pack.ConditionType == ConditionType.Comeback);
        Change(player =>
        {
            player.Account.CameBack = player.Now;
            // Places the start of the cycle so that it ends in three hours: with a cycle of 24
            // hours, it would have begun 21 hours ago.
            player.User.packsStates![gift.UniqueId] = new() { cycleStartDate = player.Now - gift.CycleDuration + TimeSpan.FromHours(3) };
        });
        Fetch();
        OfferWindow.Open(App.ConditionPackController.GetActivePack(ConditionType.Comeback)!);
        Frames(30, 0.02);
        Press(Manager.Take<OfferWindow>().GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
        Assert.Equal(1, Kept().packsStates![gift.UniqueId].cycleCount);
        // Four hours later the cycle of three remaining hours is over and the pack could be had
        // anew, if the return itself didn't allow just one gift.
        Time.Offset += TimeSpan.FromHours(4);
        Assert.Null(App.ConditionPackController.GetActivePack(ConditionType.Comeback));
        // The server refuses it, too.
        var silver = Kept().softCurrency;
        // Bypasses the window and asks for the gift directly. It isn't wrapped in Result, because
        // the request is meant to fail; Settle lets the answer arrive.
        App.Store.Purchase(gift.CreatePackItem(), null, Store.Currency.FreeIap);
        Settle();
        Assert.Equal(silver, Kept().softCurrency);
    }

    /// <summary>The game may stay open during the absence, with an offer in the queue, and until the gift is over.</summary>
    [Theory]
    [InlineData(23, true)]
    [InlineData(25, false)]
    public void AReturnsGiftComesFirstWhileItIsThere(int hours, bool isFirst)
    {
        // Updates once before the return, so that the next update has to notice the change in a
        // game that stayed open.
        new ConditionPackTiles().Update(Profile);
        Change(static player => player.Account.CameBack = player.Now);
        Fetch();
        new ConditionPackTiles().Update(Profile);
        Time.Offset += TimeSpan.FromHours(hours);
        // The offer stays in the queue while the clock moves. After 23 hours it is still there and
        // urgent; after 25 hours it is over and must no longer push ahead of others.
        Assert.Equal(isFirst, Host.Get<WaitingOffers>().IsAnyEndingSoon);
    }

    /// <summary>Packs that can be bought several times show their contents, and stay open for the next purchase.</summary>
    [Fact]
    public void WhatCanBeHadAgainIsHandedOverEachTime()
    {
        Change(static player => player.User.hardCurrency = 1000);
        Fetch();
        App.ActivityData.techPointsPackActivity = new() { startDate = Start, endDate = End };
        OfferWindow.Open(SeasonPacks.Find(SeasonPacks.Technology)!);
        Frames(30, 0.02);
        var window = Manager.Take<OfferWindow>();
        PressInHaste(window.GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
        // The flying gain is how the contents are handed over here, as the window stays open and
        // no window of rewards follows.
        FramesUntil(() => Host.Scenes.Find<FlyingGain>() != null);
        Frames(100, 0.02);
        Assert.True(window.ActiveInScene);
        // One of three purchases is used up, so the press was counted exactly once.
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.Text == "2 of 3 left");
    }

    /// <summary>The offer splits the amount into the store's usual one for that price and the bonus.</summary>
    [Theory]
    [InlineData(6000, 0, 20, "4,500", "+1,500")]
    [InlineData(0, 10_000, 10, "8,000", "+2,000")]
    [InlineData(800, 0, 25, "600", "+200")]
    [InlineData(100, 0, 20, "80", "+20")]
    public void AFestivalsPackTellsWhatComesOnTop(int gold, int silver, int percent, string usual, string more)
    {
        var pack = App.Packs.First(static pack => pack.ConditionType == ConditionType.Festival);
        // Overwrites the numbers of the real pack with those of the case, so the test doesn't
        // depend on what festivals currently offer.
        var money = pack.ClaimablesFactories.OfType<CurrencyFactoryData>().Single();
        (money.HardCurrency, money.SoftCurrency, pack.PercentageOff) = (gold, silver, percent);
        // The usual amount isn't simply the percentage: 6000 less 20 percent would be 4,800, but
        // the store sells 4,500 at that price, which leaves 1,500 as the bonus. For 800 and 25
        // percent, both ways give 600. The two amounts add up to the whole in each case.
        Assert.Equal([usual, more], PackContents.Of(pack).Select(static content => content.Amount));
    }

    /// <summary>The price that an offer crosses out isn't higher than what its contents cost elsewhere, in gold or in money. Offers with
    /// contents that aren't sold elsewhere are left out.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnOfferIsAsCheapAsItSays(bool isForMoney)
    {
        // The price list for comparison: packs with a single content, without condition or
        // reduction. The daily gold is left out, as its price isn't one at which any amount can be
        // had.
        var sold = Data.Packs.Where(static pack => pack is
        {
            ConditionType: null, PercentageOff: 0, Category: not PackItemData.PackCategory.DailyHardCurrency, ClaimablesFactories.Count: 1,
        }).ToList();
        // Recovers the crossed-out price from the reduced one: 80 at 20 percent off gives 80 / 0.8
        // = 100. Free packs are excluded, since 100 percent would divide by zero. Packs without a
        // price in the chosen currency, or with infinite worth, drop out below.
        var offers = Data.Packs.Where(static pack => pack is { ConditionType: not null, PercentageOff: > 0 and < 100 })
            .Select(pack => (
                pack.Name, Before: PriceOf(pack, isForMoney) / (1 - (pack.PercentageOff / 100.0)),
                Worth: pack.ClaimablesFactories.Sum(WorthOf)))
            .Where(static offer => offer.Before != null && double.IsFinite(offer.Worth)).ToList();
        // Guards the check below, which would pass without testing anything if the filters had
        // left no offers.
        Assert.True(offers.Count > 10);
        // Rounding may add a little.
        Assert.DoesNotContain(offers, offer => offer.Before > offer.Worth + (isForMoney ? 0.01 : 1.5));

        // Values one content at the store's own prices. Shells are scaled to the amount: if 50
        // cost 10 gold, 200 are worth 40. For crates and shells the cheapest gold price counts,
        // and at least one such pack must exist, or reading the value throws. Contents not listed
        // are worth infinity, which removes their offer from the comparison.
        double WorthOf(ClaimableFactoryData content) => content switch
        {
            CurrencyFactoryData money => WorthOfGold(money.HardCurrency)
                + WorthOfHeap(money.SoftCurrency, static heap => heap.SoftCurrency, isForMoney),
            // The player may have all levels but the last one.
            TankUpgradeFactoryData { Info: { TankData: { } tank, PartsUpgrades: var levels } } => WorthOfHeap(
                tank.Parts.AllUpgrades.Where(part => part.Level == levels.Muzzle)
                    .Sum(part => tank.Parts[part.Name][part.Level].BaseStoreInfo.SoftCurrency.OriginalValue),
                static heap => heap.SoftCurrency, isForMoney),
            TankFactoryData { Info.TankData.BaseStoreInfo.HardCurrency: { HasValue: true } price } => WorthOfGold(price.OriginalValue),
            TankCustomsFactoryData { TankCustomsData.BaseStoreInfo.HardCurrency: { HasValue: true } price } =>
                WorthOfGold(price.OriginalValue),
            ChestFactoryData crate => WorthOfGold(
                sold.Where(pack => (pack.ClaimablesFactories[0] as ChestFactoryData)?.ChestData == crate.ChestData)
                    .Min(static pack => PriceOf(pack, isForMoney: false))!.Value),
            AmmoFactoryData shells => WorthOfGold(
                sold.Where(pack => (pack.ClaimablesFactories[0] as AmmoFactoryData)?.Ammo == shells.Ammo)
                    .Min(pack => PriceOf(pack, isForMoney: false) * shells.Amount / ((AmmoFactoryData)pack.ClaimablesFactories[0]).Amount)!
                        .Value),
            _ => double.PositiveInfinity,
        };

        // Gold is its own measure, but for money it is valued like any heap. If 100 gold cost 1
        // dollar and 500 cost 4, then 300 gold are worth 3 dollars, at the rate of the 100,
        // because the larger pack is considered only when no smaller one exists.
        double WorthOfGold(double amount) =>
            isForMoney ? WorthOfHeap(amount, static heap => heap.HardCurrency, isForMoney: true) : amount;

        // At the rate of the largest pack that isn't larger, or of the smallest one.
        double WorthOfHeap(double amount, Func<CurrencyFactoryData, int> read, bool isForMoney) => amount == 0 ? 0 : sold
            .Select(pack => (
                Price: PriceOf(pack, isForMoney), Amount: pack.ClaimablesFactories[0] is CurrencyFactoryData heap ? read(heap) : 0))
            .Where(static pack => pack is { Price: not null, Amount: > 0 })
            .OrderBy(pack => pack.Amount > amount).ThenBy(pack => Math.Abs(pack.Amount - amount))
            .Select(pack => amount * pack.Price!.Value / pack.Amount).First();

        // Gives null when the pack isn't sold in that currency. Callers filter such packs out or
        // let Min skip them, so a missing price isn't taken for a price of 0.
        static double? PriceOf(PackItemData pack, bool isForMoney) => isForMoney ? (double?)pack.BaseStoreInfo.IapId?.ExpectedPriceDollars
            : pack.BaseStoreInfo.HardCurrency is { HasValue: true } gold ? gold.Value
            : null;
    }

    /// <summary>The pack upgrades all parts to the level that it names. It completes a running upgrade, so that the workshop is
    /// free.</summary>
    [Fact]
    public void AnOverhaulLeavesTheWorkshopFree()
    {
        var rampart = Data.Tanks.First(static tank => tank.Name == "Rampart");
        Change(player =>
        {
            player.User.duroz!.RemoveAll(held => held.tankId == rampart.UniqueId);
            // Starts with two parts partly upgraded, so the pack has to bring parts from different
            // levels to the same one.
            player.AddTank(rampart.UniqueId, new() { muzzle = 1, turret = 1 });
            (player.User.hardCurrency, player.User.softCurrency, player.User.pendingOrders) = (1000, 50_000, []);
        });
        Fetch();
        var tank = Profile.Inventory.OfType<TankData.Item>().First(tank => tank.UniqueId == rampart.UniqueId);
        Result(App.Store.PurchaseUnasked(tank.GetBuyablePartUpgrade(TankData.PartName.Muzzle, 0)));
        // Makes sure that the workshop is really busy before the pack is bought. Otherwise the
        // test would prove nothing about the running upgrade.
        Assert.Single(Kept().pendingOrders!);

        var pack = App.Packs.First(static pack => pack.Name == "Rampart Overhaul");
        OfferWindow.Open(pack);
        Frames(30, 0.02);
        var window = Manager.Take<OfferWindow>();
        // The window counts levels from 1 and the data from 0, so "Level 3" here is the level 2
        // that is checked after the purchase.
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.Text == "Level 3");
        Press(window.GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
        Assert.All(tank.PartsUpgrades, static part => Assert.Equal(2, part.Level));
        // A further upgrade can start only if the muzzle's order is gone, as the workshop would
        // otherwise be occupied.
        Result(App.Store.PurchaseUnasked(tank.GetBuyablePartUpgrade(TankData.PartName.Turret, 0)));
        AssertBothSidesAgree();
        // The one pending order is the turret's, which was just placed. No resync means that the
        // client had worked out the same result as the server.
        Assert.Equal((1, 0), (Kept().pendingOrders!.Count, Resyncs));
    }

    /// <summary>After one tank's pack was bought, the window continues with the next tank's.</summary>
    [Fact]
    public void TheNextTanksOverhaulFollows()
    {
        string[] names = ["Briar", "Rampart"];
        Change(player =>
        {
            player.User.hardCurrency = 5000;
            foreach (var tank in names.Select(static name => Data.Tanks.First(tank => tank.Name == name).UniqueId))
            {
                // Removing and adding the tank again resets its parts, so that there is something
                // left to overhaul.
                player.User.duroz!.RemoveAll(held => held.tankId == tank);
                player.AddTank(tank);
            }
        });
        Fetch();
        OfferWindow.Open(App.ConditionPackController.GetActivePack(ConditionType.TankUpgrade)!);
        Frames(30, 0.02);
        var window = Manager.Take<OfferWindow>();
        // One pass for each tank. The window chooses the order, so the test buys whatever is shown
        // and checks both tanks at the end.
        foreach (var _ in names)
        {
            Assert.True(Manager.IsOnTop(window));
            Press(window.GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
            Frames(100, 0.02);
        }
        // Closes by itself after the last pack, which also shows that no tank was offered twice.
        Assert.False(Manager.IsOnTop(window));
        Assert.All(Profile.Inventory.OfType<TankData.Item>().Where(tank => names.Contains(tank.Data.Name)), static tank =>
            Assert.All(tank.PartsUpgrades, static part => Assert.Equal(2, part.Level)));
        AssertBothSidesAgree();
    }

    /// <summary>When the time for a set is over, the player can't pay for a part that he could never complete.</summary>
    [Fact]
    public void ASetClosesWhenItsTimeIsOver()
    {
        var set = App.ActivityData.multiPacksActivity;
        set.Create(Server.Configuration.Values.activity!.multiPacksActivity!);
        // Has to follow Create, because the tank of the set is known only from then on.
        Change(player => player.User.duroz!.RemoveAll(held => held.tankId == set.ExcludeTank!.UniqueId));
        Fetch();
        var window = Open<MultiPacksActivityPopup>();
        // Jumps to one second before the end. The three frames that follow are still within the
        // time; the 60 after them take 3 seconds and cross the end.
        Time.Offset += set.GetExpiredDate()!.Value - App.ServerTime - TimeSpan.FromSeconds(1);
        Frames(3);
        Assert.True(Manager.IsOnTop(window));
        Frames(60, 0.05);
        Assert.Equal(1, Manager.Count);
    }

    /// <summary>A player who has bought all parts can collect the tank late. If the player has got it elsewhere meanwhile, its price is
    /// paid instead.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APaidSetWaitsUntilItIsCollected(bool hasTankSince)
    {
        var set = App.ActivityData.multiPacksActivity;
        set.Create(Server.Configuration.Values.activity!.multiPacksActivity!);
        Change(player =>
        {
            player.User.duroz!.RemoveAll(held => held.tankId == set.ExcludeTank!.UniqueId);
            player.User.hardCurrency = 1000;
        });
        Fetch();
        // The time of the set must already be running, or it couldn't run out later in this test.
        Assert.NotNull(set.GetExpiredDate());
        var shown = Open<MultiPacksActivityPopup>();
        Assert.True(SaysTotal());
        foreach (var pack in set.Packs)
            Result(App.Store.PurchaseUnasked(pack!.CreatePackItem()));
        Settle();
        Frames(3);
        // With the parts paid for, a total price would ask the player to pay again.
        Assert.False(SaysTotal());
        Manager.Back();
        // Goes a day beyond the end of the set, when its parts can no longer be bought.
        Time.Offset += set.ExpirationTime + TimeSpan.FromDays(1);
        if (hasTankSince)
            Change(player => player.AddTank(set.ExcludeTank!.UniqueId));
        Fetch();
        // The two states part here: the set isn't available for purchases any more, but remains
        // open because the paid tank hasn't been collected.
        Assert.Equal((false, true), (set.IsAvailable, set.IsOpen));

        // The gold is read before collecting, so the difference below is just what the set has
        // paid.
        var (gold, window) = (Profile.HardCurrency, Open<MultiPacksActivityPopup>());
        Press("Collect");
        Assert.False(set.IsOpen || Manager.IsOnTop(window));
        // The first press claimed the tank and closed the set. This one is for the window that
        // hands over the result.
        Press("Collect");
        AssertBothSidesAgree();
        Assert.True(Profile.HasTank(set.ExcludeTank!));
        // Whoever got the tank elsewhere receives its full, unreduced price in gold. For the
        // others the gold must not change, as they get the tank itself.
        Assert.Equal(hasTankSince ? set.ExcludeTank!.BaseStoreInfo.HardCurrency.OriginalValue : 0, Profile.HardCurrency - gold);
        Fetch();
        // After loading the account again, the set must still be closed, so the server has
        // recorded the collection as well.
        Assert.False(set.IsOpen);

        bool SaysTotal() => shown.GetAllBelow<Label>().Exists(static label => label.Text == "All parts for 350 gold instead of 700 gold");
    }

    /// <summary>A personal discount is announced, and applies in the client and on the server.</summary>
    [Fact]
    public void APersonalOfferHoldsInTheGameAndInTheAccount()
    {
        Change(static player =>
        {
            (player.User.totalBattles, player.User.discountOffers, player.User.hardCurrency, player.User.softCurrency) =
                (100, null, 50_000, 5_000_000);
            // The last offer lies 40 days back and none is stored, so the server has reason to
            // make a new one when the account is loaded.
            player.Account.LastOffer = player.Now.AddDays(-40);
        });
        Fetch();
        // By the client's clock, the offer may begin a moment later.
        FramesUntil(() => Profile.Discounts.ActiveOffer != null);
        var offer = Profile.Discounts.ActiveOffer!;
        Assert.Equal("A fresh coat", Sale.OfOffer(offer, Profile)!.Title);
        // Looks for a pattern that the player may buy, doesn't own yet and gets at a reduced
        // price. Without a real reduction, the purchase below wouldn't test the discount.
        var pattern =
            GameData.Current.Patterns.First(pattern => Profile.IsRankUnlocked(pattern) && !Duskroll.Offers.PackUse.Has(pattern, Profile)
                && App.Store.GetPrice(pattern.CreatePatternItem()) is { HasValue: true } price && price.Value < price.OriginalValue);
        var (gold, silver) = (Profile.HardCurrency, Profile.SoftCurrency);
        Result(App.Store.PurchaseUnasked(pattern.CreatePatternItem()));
        Settle();
        // If the client had reckoned with another price than the server, it would have had to load
        // the account again.
        Assert.Equal(0, Resyncs);
        Assert.Equal((Kept().hardCurrency, Kept().softCurrency), (Profile.HardCurrency, Profile.SoftCurrency));
        // The pattern may cost gold or silver, so it is enough that one of the two has gone down.
        Assert.True(Profile.HardCurrency < gold || Profile.SoftCurrency < silver);

        Host.Scenes.Current.Add(new DiscountOffersController()).OnGarageHomeShown();
        FramesUntil(() => Host.Scenes.Find<SaleWindow>() is { ActiveInScene: true });
        Frames(30, 0.02);
        // Having just been shown, the offer has to pause. After 121 minutes it may come again.
        Assert.False(DiscountOffersController.CanShowInterstitial(offer.UniqueId));
        Time.Offset += TimeSpan.FromMinutes(121);
        Assert.True(DiscountOffersController.CanShowInterstitial(offer.UniqueId));
    }

    /// <summary>Players with a high rank don't get the starter pack.</summary>
    [Theory]
    [InlineData("Corporal", true)]
    [InlineData("General", false)]
    public void TheStarterPackIsForWhoStarts(string rank, bool isOffered)
    {
        Change(player =>
        {
            // The score is set along with the rank, so that the account doesn't hold a rank that
            // its score contradicts.
            var reached = player.Data.Ranks.First(known => known.Name == rank);
            (player.User.rankId, player.User.totalScore) = (reached.UniqueId, reached.ScoreNeeded);
        });
        Bill();
        // No offer at all gives a null name, which counts as not offered, so the second case holds
        // whether another offer or none is found.
        Assert.Equal(isOffered, StoreOfferTiles.FindOffer(Profile)?.Name == "Starter Pack");
        Assert.Equal(isOffered, App.OffersStats.GetAllAvaiableOffer().Count > 0);
    }

    /// <summary>Neither the Christmas pack's decal, which each newcomer is given, nor a lack of gold is an obstacle.</summary>
    [Theory]
    [InlineData("Recruit", false)]
    [InlineData("Lieutenant", true, SeasonPacks.Technology)]
    [InlineData("Lieutenant", false, SeasonPacks.Technology, SeasonPacks.Christmas)]
    public void PacksOfEventsAreForWhoCanBuyThem(string rank, bool hasTank, params string[] offered)
    {
        // The tank comes from the Christmas pack itself. Owning it is what takes that pack out of
        // the offers in the second case.
        var tank = SeasonPacks.Find(SeasonPacks.Christmas)!.ClaimablesFactories.OfType<TankFactoryData>().Single().Info.TankData!;
        Change(player =>
        {
            var reached = player.Data.Ranks.First(known => known.Name == rank);
            (player.User.rankId, player.User.totalScore, player.User.hardCurrency) = (reached.UniqueId, reached.ScoreNeeded, 0);
            player.User.duroz!.RemoveAll(held => held.tankId == tank.UniqueId);
            if (hasTank)
                player.AddTank(tank.UniqueId);
        });
        Fetch();
        var activities = App.ActivityData;
        // Both events share one activity and so run at the same time. The differences between the
        // cases come from rank and tank alone.
        activities.techPointsPackActivity = activities.christmasActivity = new() { startDate = Start, endDate = End };
        // Compares the order, too: the technology pack comes before the Christmas pack. For the
        // recruit the expected list is empty.
        Assert.Equal(offered, SeasonPacks.FindOffered(Profile).Select(static pack => pack.Name));
    }

    /// <summary>Shows all offers in the queue; returns whether a window was among them.</summary>
    private bool IsWaiting<T>()
        where T : Window
    {
        var isThere = false;
        // Goes on after a match, since the queue has to be empty for the next check. Marking each
        // offer as shown makes it count as announced, which tests of repeated homecomings need.
        while (Host.Get<WaitingOffers>().Take() is { } offer)
        {
            WaitingOffers.MarkShown(offer);
            // Compares just the beginning, because an offer's name can continue with what it is
            // about, such as the pack.
            isThere |= offer.Name.StartsWith(typeof(T).Name, StringComparison.Ordinal);
        }
        return isThere;
    }

    /// <summary>
    /// Opens billing, loads the account and waits until the store takes payments. As it fetches, a
    /// Change made before it needs no Fetch of its own. The billing is returned for tests that set
    /// its payment page.
    /// </summary>
    private ScriptedBilling Bill()
    {
        var billing = TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(static () => App.Store.CanMakePayments);
        return billing;
    }
}
