/*
 * Buys crates, gold and cards through the store window and checks the result on both sides. A test
 * first notes what the server holds with Kept(), then opens the window, switches to a tab, runs 30
 * frames so the cards are in place and presses the real buttons. Afterwards it compares a fresh
 * Kept() with the noted values and with the client's Profile, so a purchase booked on one side
 * alone fails. Tests that need a question before payment, or must show that none comes, put a
 * StoreClerk in the host before opening the window.
 */
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class StoreWindowTests : WindowTest
{
    [Fact]
    public void ACrateIsBoughtOnceAWeekAndOpenedAtOnce()
    {
        // Later checks are differences from these numbers, because the veteran already owns gold
        // and cards. The sum counts copies of cards, not kinds.
        var (gold, cards) = (Kept().hardCurrency, Kept().cardCollection!.Values.Sum());
        var window = Open<StoreWindow>();
        window.ShowChests();
        Frames(30, 0.02);
        Press(Card(window, "Silver Crate").GetBelow<PriceButton>()!);
        var after = Kept();
        // A net cost of 38 or 39 passes, as a crate can give some gold back.
        Assert.InRange(after.hardCurrency, gold - 39, gold - 38);
        Assert.Equal(cards + 6, after.cardCollection!.Values.Sum());
        Assert.Equal((after.hardCurrency, after.softCurrency), (Profile.HardCurrency, Profile.SoftCurrency));
        Assert.False(Card(window, "Silver Crate").GetBelow<PriceButton>()!.Interactable);
        // The offset goes a little past seven days, so the weekly limit has run out. The window
        // stays open: its button must come back by itself within three frames.
        Time.Offset += TimeSpan.FromDays(7.1);
        Frames(3);
        Assert.True(Card(window, "Silver Crate").GetBelow<PriceButton>()!.Interactable);
    }

    /// A tab that could sell nothing isn't there, and with a store for real money all are.
    [Fact]
    public void TabsSellWhatCanBeBoughtHere()
    {
        var window = Open<StoreWindow>();
        // The list is compared as a whole, so a wrong order fails as well as a missing tab. Gold
        // is absent until there is a billing service.
        Assert.Equal(["Silver", "VIP", "Crates", "Ammo"], Tabs());
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Frames(3);
        Assert.Equal(["Gold", "Silver", "VIP", "Crates", "Ammo"], Tabs());
        var gold = Kept().hardCurrency;
        window.ShowHard();
        Frames(30, 0.02);
        Press(Card(window, "Box of Gold").GetBelow<PriceButton>()!);
        // Only a lower bound, so anything given on top of the 600 passes too.
        Assert.True(Kept().hardCurrency >= gold + 600);
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);

        IEnumerable<string> Tabs() => window.GetAllBelow<Tab>().Select(tab => tab.Label!.Text);
    }

    /// Who spends much is asked first; saying no, in whatever way, costs nothing and leaves him free to press again.
    [Fact]
    public void DearThingsAreAskedFor()
    {
        // The first test has no such clerk and buys the same crate with one press; here the press
        // stops at a question.
        Host.Put<Store.IClerk>(new StoreClerk());
        var gold = Kept().hardCurrency;
        var window = Open<StoreWindow>();
        window.ShowChests();
        Frames(30, 0.02);
        var buy = Card(window, "Silver Crate").GetBelow<PriceButton>()!;
        Press(buy);
        Assert.True(buy.IsWaiting);
        Press("Cancel");
        Assert.Equal((false, gold), (buy.IsWaiting, Kept().hardCurrency));
        Press(buy);
        // The second refusal goes through Escape instead of a button. The pop-up gets its 30
        // frames first, and the buy button may take some more until it stops waiting.
        Frames(30, 0.02);
        Manager.Escape();
        FramesUntil(() => !buy.IsWaiting);
        Assert.Equal(gold, Kept().hardCurrency);
        Press(buy);
        // The pop-up found last is the one just opened, and its confirming button is known by its
        // style, not by its text.
        Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(button => button.Style == Look.Premium));
        FramesUntil(() => !buy.IsWaiting);
        Assert.InRange(Kept().hardCurrency, gold - 39, gold - 38);
        Assert.True(Manager.Take<ChestOpeningView>().ActiveInScene);
    }

    /// They are paid together, fall one after the other, and all that was in them is the player's, here as on the server. What
    /// the server refuses doesn't count as bought.
    [Theory]
    [InlineData(5, 3)]
    [InlineData(1, 0)]
    public void SeveralCratesCanBeBoughtAtOnce(int allowedAWeek, int bought)
    {
        var pack = App.Packs.First(static pack => pack.Name == "Bronze Crate");
        // The server has its own copy of the rules, which all tests share.
        var rule = Data.Packs[pack.UniqueId];
        // Kept to be put back further down, or later tests would meet the changed limits. The
        // client's pack and the server's rule get the same new limits.
        var usual = (rule.PerPurchaseLimit, rule.CycleLimit);
        (pack.PerPurchaseLimit, pack.CycleLimit) = (rule.PerPurchaseLimit, rule.CycleLimit) = (5, allowedAWeek);
        Host.Put<Store.IClerk>(new StoreClerk());
        var (gold, cards) = (Kept().hardCurrency, Kept().cardCollection!.Values.Sum());
        var store = Open<StoreWindow>();
        store.ShowChests();
        Frames(30, 0.02);
        Press(Card(store, "Bronze Crate"));
        // Two presses raise the amount from one to three. With five allowed a week all three are
        // bought; with one allowed the order is refused as a whole, not cut down to one, so
        // nothing is paid.
        Press("+");
        Press("+");
        Press("Buy");
        Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(button => button.Style == Look.Premium));
        var view = Manager.Take<ChestOpeningView>();
        // Searched among inactive widgets too, because the button only becomes active once a crate
        // has been shown.
        var goOn = view.GetAllBelow<Button>(inactive: true).First(button => button.TakesEnter);
        // Each crate needs its own press to go on. After a refusal the loop doesn't run at all.
        for (var seen = 0; seen < bought; seen++)
        {
            FramesUntil(() => goOn.ActiveInScene);
            Assert.True(Manager.IsOnTop(view));
            Press(goOn);
        }
        Settle();
        (rule.PerPurchaseLimit, rule.CycleLimit) = usual;
        Fetch();
        var kept = Kept();
        // Now and then there is some gold in a crate.
        Assert.InRange(kept.hardCurrency, gold - (bought * 15), gold - (bought * 12));
        // Three cards a crate, so three crates add nine.
        Assert.Equal(cards + (bought * 3), kept.cardCollection!.Values.Sum());
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
        // After a refusal the server may have no entry for this pack, which counts as zero.
        Assert.Equal(bought, kept.packsStates!.GetValueOrDefault(pack.UniqueId)?.cycleCount ?? 0);
    }

    /// A crate's card tells what may be in it; and with an activity each crate brings a second one, here as on the server.
    [Fact]
    public void AnActivityGivesEachCrateASecondOne()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        // The dates lie far apart so that the activity is running whenever the test is run. The
        // same configuration is then injected into the client, or the two sides would disagree
        // about the second crate.
        Server.Configuration.Values.activity!.doubleActivity = new() { chest = true, chestStartDate = "2020-01-01", chestEndDate = "2099-01-01", chestPayerType = "ALL" };
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetActivityLogs());
        Assert.True(App.ActivityData.IsDoubleActivity(DoubleActivityType.Chest));
        Result(Client.SyncActivityLogs(null));
        var cards = Kept().cardCollection!.Values.Sum();
        var store = Open<StoreWindow>();
        store.ShowChests();
        Frames(30, 0.02);
        Press(Card(store, "Bronze Crate"));
        var window = Manager.Take<ChestRewardsPopUp>();
        Assert.True(Manager.IsOnTop(window));
        // No question comes here although there is a clerk: a single Bronze Crate costs at most 15
        // gold, while the three in the test above are asked about.
        Press("Buy");
        var (view, offer) = (Manager.Take<ChestOpeningView>(), Manager.Take<FreeChestPopUp>());
        var goOn = view.GetAllBelow<Button>(inactive: true).First(button => button.TakesEnter);
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
        // The offer of the second crate comes to the top only after the first has been dismissed.
        Assert.True(Manager.IsOnTop(offer));
        Press("Open");
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
        Assert.True(Manager.IsOnTop(store));
        var kept = Kept();
        // Two crates of three cards each, though only one was paid for.
        Assert.Equal(cards + 6, kept.cardCollection!.Values.Sum());
        Assert.Equal((kept.softCurrency, kept.hardCurrency, kept.energy), (Profile.SoftCurrency, Profile.HardCurrency, Profile.Energy));
        // The client keeps cards as inventory items with amounts, so those amounts are summed to
        // match the server's count.
        Assert.Equal(kept.cardCollection!.Values.Sum(), Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount));
    }

    /// <summary>
    /// Finds a card by the title of its item. First throws if there is none, so a missing card
    /// fails the test right here.
    /// </summary>
    private static StoreListItem Card(StoreWindow window, string title) => window.GetAllBelow<StoreListItem>().First(card => card.Item.OriginalTitle == title);
}
