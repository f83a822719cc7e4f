/*
 * Exercises purchases from the store windows and pop-ups down to the record that the server keeps.
 * A typical test sets up money, tokens or rank with Change, calls Fetch so that Profile knows of
 * it, presses buttons while frames run, and then compares Profile with Kept(). Answers are found
 * by the price on their buttons, so a wrong price on a button fails a test as surely as a wrong
 * payment. Two tests move the clock past the end of an offer while its window or question is open,
 * so the order of clock, frames and presses matters there.
 */
using System.Globalization;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Garage;

/// <summary>Prices in tokens, discounts, and the confirmation before a purchase.</summary>
public sealed class PriceTests : WindowTest
{
    /// <summary>
    /// Tests here change game data, such as the token price of a tank, and add an activity.
    /// </summary>
    protected override bool ChangesRules => true;

    /// <summary>Another tank is selected while the purchase is under way; the tokens paid are those for the tank that was bought.</summary>
    [Fact]
    public void TokensArePaidForTheTankThatWasBought()
    {
        var (wildfire, other) = (Tank("Wildfire"), Tank("Ironwood"));
        Rise();
        // The 50 extra tokens are what must be left. If the price of the other tank were taken,
        // another number would remain.
        Change(player => player.User.militaryToken = wildfire.RequireMilitaryNumber + 50);
        Fetch();
        var window = Open(Manager.TankList);
        window.SetUp(wildfire.CreateItem());
        Frames(30, 0.02);
        window.GetBelow<MainButton>()!.Click();
        // No frame runs between the click and this selection, so the purchase is still pending
        // when the window turns to the other tank.
        window.SetUp(Profile.Inventory.FirstOrCreate(other));
        // Waits for both sides, the tank in the profile and the lower number of tokens on the
        // server, as they may change in different frames.
        FramesUntil(() => Profile.HasTank(wildfire) && Kept().militaryToken < wildfire.RequireMilitaryNumber);
        Assert.Equal((50, 50), (Profile.MilitaryToken, Kept().militaryToken));
    }

    /// <summary>A tank may cost tokens besides silver; without the tokens it can't be bought.</summary>
    [Fact]
    public void ATankMayTakeTokensBesideItsPrice()
    {
        var citadel = Tank("Citadel");
        // The client's data and the server's data are separate lookups, and both must know the
        // price of 20 tokens, or the two would judge the purchase differently.
        citadel.RequireMilitaryNumber = Server.Data.Tanks[citadel.UniqueId].RequireMilitaryNumber = 20;
        Change(player => (player.User.softCurrency, player.User.militaryToken) = (100_000, 19));
        Fetch();
        // Silver is plentiful and 19 tokens are one short of 20, so the tokens decide.
        Assert.Equal(Store.OrderError.NotEnoughCurrency, App.Store.CanBuy(citadel.CreateItem()));
        Change(player => player.User.militaryToken = 21);
        Fetch();
        // Asking in an unknown currency returns null. After this call and the purchase below, 21 -
        // 20 = 1 token is left, so the price was taken once.
        Assert.Null(Result(Client.BuyTank(citadel.UniqueId, Store.Currency.Unknown)));
        Fetch();
        Result(App.Store.Purchase(citadel.CreateItem()));
        Settle();
        Assert.Equal((1, 1, Profile.SoftCurrency), (Profile.MilitaryToken, Kept().militaryToken, Kept().softCurrency));
    }

    /// <summary>
    /// Asks the clerk directly, with a current price of 12,000 and a former one of 15,000, so
    /// nothing has to be on sale.
    /// </summary>
    [Fact]
    public void OnlyThePriceBeforeIsStruckOut()
    {
        Rise();
        new StoreClerk().Ask("Gnat", null, [new(Store.Currency.Soft, static () => 12_000, 15_000)], static _ => { });
        Frame();
        // Takes button faces that have a visible label as a direct child. Single fails if a face
        // shows several texts, and a visible Panel beside the label counts as the line through it.
        // The expected order is that of the faces in the pop-up.
        var prices = Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<PopUpButtonFace>()
            .Where(static face => face.Children.Any(static part => part is Label { ActiveInScene: true }))
            .Select(static face => (Texts(face).Single(), face.Children.Any(static part => part is Panel { ActiveInScene: true })));
        Assert.Equal([("Cancel", false), ("15,000", true), ("12,000", false)], prices);
    }

    /// <summary>The button and the confirmation show the price in tokens that is paid.</summary>
    [Fact]
    public void APatternIsSoldForTokens()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var splinter = GameData.Current.Patterns.First(pattern => pattern.Name == "Splinter");
        var (token, price) = (splinter.BaseStoreInfo.TokenCost!.id, splinter.BaseStoreInfo.TokenCost.num);
        Rise();
        Change(player =>
        {
            // Three tokens more than the price, so that 3 must remain. The pattern is taken away
            // below, as the player might own it already.
            player.Tokens[token] = price + 3;
            player.Patterns.RemoveAll(pattern => pattern.patternId == splinter.UniqueId);
        });
        Fetch();
        var window = Open(Manager.CustomsList);
        window.ShowCustom(splinter);
        Frames(30, 0.02);
        var button = window.GetAllBelow<MainButton>().Single();
        Assert.Contains($"{price}", Texts(button));
        Press(button);
        var question = Host.Scenes.FindAll<PopUpBuilder>()[^1];
        Assert.Contains("Buy Splinter?", Texts(question));
        Assert.Contains($"{price}", Texts(question));
        // The answer is chosen by its price and not by its position, so this also proves that the
        // price is on the button that pays.
        Press(question.GetAllBelow<Button>().First(answer => Texts(answer).Contains($"{price}")));
        // The order is completed some frames after the answer.
        FramesUntil(() => Profile.GetTokenDataAmount(token) == 3);
        Settle();
        Assert.Equal((3, splinter.UniqueId), (Profile.GetTokenDataAmount(token), Kept().activePatternId));
        // Change serves to read here: the assertion runs on the server's player, whose tokens
        // aren't compared through Kept() above.
        Change(player => Assert.Equal(3, player.Tokens[token]));
    }

    /// <summary>
    /// The price is 0, so the result is there after two frames although nobody has pressed a
    /// button.
    /// </summary>
    [Fact]
    public void WhatCostsNothingIsNotAskedAbout()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        // Texts needs its namespace here, because the method Texts of this class hides the type of
        // that name.
        var agreed = App.Store.ConfirmPurchase(static () => 0, Store.Currency.Hard, Duskroll.Ui.Texts.IsFull);
        Frames(2);
        Assert.Equal((true, 0), (agreed.Valid, agreed.Result));
    }

    /// <summary>The sale ends while the confirmation is open: the player has to confirm the new price.</summary>
    [Theory]
    [InlineData(7, false)]
    [InlineData(11, true)]
    public void NobodyPaysMoreThanHeHasAgreedTo(int weekAfterSale, bool isDraw)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var end = ISOWeek.ToDateTime(2027, weekAfterSale, DayOfWeek.Monday);
        // Puts the server's clock 9 seconds before the end of the sale, which leaves time to open
        // the question at the reduced price.
        Time.Offset += end - TimeSpan.FromSeconds(9) - Server.Now;
        Rise();
        Change(static player =>
        {
            (player.User.softCurrency, player.User.hardCurrency, player.User.discountOffers) = (1000, 1000, null);
            player.Account.LastOffer = player.Now;
        });
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetActivityLogs());
        if (isDraw)
        {
            LuckyDrawPopUp.Open();
            Frames(30, 0.02);
            Press("10 draws");
        }
        else
            App.Store.Purchase(GameData.Current.Patterns[0].CreateItem(), alwaysAsks: true);
        Frames(20, 0.02);
        // Both reduced prices are 70% of the full ones: 180 * 0.7 = 126 and 350 * 0.7 = 245.
        var (reduced, full) = isDraw ? (126, 180) : (245, 350);
        // Guards the set-up: if opening the windows took longer than the 9 seconds, the question
        // would never have shown the reduced price.
        Assert.True(Server.Now < end);
        Assert.Contains($"{reduced}", Texts(Question));
        // The question stays open past the end of the sale, so the next answer agrees to a price
        // that is no longer valid.
        Await(() => Server.Now > end.AddSeconds(15));
        Answer($"{reduced}");
        // The old answer bought nothing: the silver is untouched if a pattern was asked for, and
        // the count is still 0 if it was a draw.
        Assert.Equal((1000, 0), (Kept().softCurrency, Kept().luckDrawStates!.count));
        // A question with the full price must be open now, or no button with this text is found.
        // Agreeing to it completes the purchase, which leaves 1000 - 350 = 650 silver for the
        // pattern.
        Answer($"{full}");
        Await(() => isDraw ? Manager.IsOnTop(Manager.Take<LotteryRewardsPopUp>()) : Kept().softCurrency == 1000 - full);
        if (isDraw)
        {
            Frames(60, 0.02);
            Press("Collect");
            Frames(60, 0.02);
            // Closes the crates that were drawn.
            for (var crates = 0; crates < 10 && !Manager.IsOnTop(Manager.Take<LuckyDrawPopUp>()); crates++)
            {
                // Goes back once per crate. The limit matches the 10 draws and ends the loop even
                // if the draw window never returns to the top.
                Manager.Back();
                Frames(60, 0.02);
            }
        }
        AssertBothSidesAgree();
    }

    /// <summary>The offer for a tank in parts disappears when it ends; the tank itself stays on sale.</summary>
    [Fact]
    public void OnlyTheWayToThePartsEndsWithTheOffer()
    {
        var citadel = Tank("Citadel");
        Change(player => player.User.softCurrency = 100_000);
        Fetch();
        var packs = App.Packs.Take(2).Select(pack => pack.UniqueId).ToList();
        // The offer lasts 48 hours for the player, while the activity itself goes on much longer.
        // Moving the clock by 49 hours therefore ends the first but not the second.
        App.ActivityData.multiPacksActivity.Create(new()
        {
            enable = true, id = UniqueId.Generate(), packs = packs, excludeTankId = citadel.UniqueId, expirationHours = 48,
            startDate = "2020-01-01", endDate = "2099-01-01",
        });
        var window = Open(Manager.TankList);
        Press("Citadel");
        var way = Ways().Single();
        Time.Offset += TimeSpan.FromHours(49);
        Frames(5, 0.02);
        // The button found before must be hidden, and the new search below must not find another
        // in its place.
        Assert.False(way.ActiveInScene);
        Assert.Empty(Ways());
        Press("Buy");
        Assert.True(Profile.HasTank(citadel));

        // Searches the window again whenever the result is enumerated, so it reflects the buttons
        // visible at that moment.
        IEnumerable<SmallButton> Ways() => window.GetAllBelow<SmallButton>()
            .Where(button => button.ActiveInScene && button.GetAllBelow<Label>().Exists(label => label.Text == "Get it in parts"));
    }

    /// <summary>While a pack upgrades all parts of a tank, each of its parts leads there. Other tanks' parts don't.</summary>
    [Theory]
    [InlineData("Rampart", true)]
    [InlineData("Ironwood", false)]
    public void AnOfferOfUpgradesIsReachedFromTheWorkshop(string name, bool isOffered)
    {
        var rampart = Tank("Rampart").UniqueId;
        Change(player =>
        {
            // Rampart is removed and added again, so upgrades it had before don't influence the
            // offer. This happens in both cases; they differ in the tank that is equipped.
            player.User.duroz!.RemoveAll(held => held.tankId == rampart);
            player.AddTank(rampart);
        });
        Fetch();
        Profile.EquippedTank = Profile.Inventory.FirstOrCreate(Tank(name));
        var window = Open<UpgradeListWindow>();
        window.ShowPart(TankData.PartName.Turret);
        Frames(30, 0.02);
        Assert.Equal(
            isOffered, window.GetAllBelow<SmallButton>().Exists(static way => way is { ActiveInScene: true, Text: "All in one pack" }));
        if (!isOffered)
            return;
        Assert.Contains(window.GetAllBelow<TimeChip>(), static chip => chip is { ActiveInScene: true, Time.Left.TotalHours: > 1 });
        Press("All in one pack");
        Assert.Contains(Manager.Take<OfferWindow>().GetAllBelow<Label>(), static label => label.Text == "Rampart Overhaul");
    }

    private static TankData Tank(string name) => GameData.Current.Tanks.First(tank => tank.Name == name);

    /// <summary>
    /// The pop-up found last, looked up anew at each use, so it follows when one question replaces
    /// another. It fails if no pop-up exists.
    /// </summary>
    private PopUpBuilder Question => Host.Scenes.FindAll<PopUpBuilder>()[^1];

    private void Answer(string price)
    {
        // Compares whole label texts: "245" doesn't match a button that says "1,245".
        Press(Question.GetAllBelow<Button>().First(answer => Texts(answer).Contains(price)));
        Frames(40, 0.02);
    }

    /// <summary>
    /// Hidden labels are left out, so tests see what a player could read.
    /// </summary>
    private static IEnumerable<string> Texts(Widget widget) =>
        widget.GetAllBelow<Label>().Where(label => label.ActiveInScene).Select(label => label.Text);

    /// <summary>Gives the player the highest rank, which unlocks everything.</summary>
    private void Rise() => Change(
        player => (player.User.totalScore, player.User.rankId) = (player.Data.Ranks[^1].ScoreNeeded, player.Data.Ranks[^1].UniqueId));
}
