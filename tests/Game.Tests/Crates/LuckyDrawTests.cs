/*
 * Plays the lucky wheel through its windows and compares what the client's Profile shows with what
 * the server has Kept. A typical test changes the server's player or wheel, fetches if the client
 * must know of it, opens the pop-up, lets frames pass and presses "Draw". The prize's pop-up comes
 * on top when the animation has ended or was cut short. Take then collects the prize and closes
 * the crates that came with it, so that the next press reaches the wheel again.
 */
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

/// <summary>The lucky wheel: draws, prizes and extra rewards.</summary>
public sealed class LuckyDrawTests : WindowTest
{
    /// <summary>
    /// xUnit creates the class anew for each test case, so each one starts with the metagame's
    /// values injected before a window opens.
    /// </summary>
    public LuckyDrawTests() => App.InjectMetagame(Server.Configuration.Values);

    private LuckyDrawPopUp Draw => Manager.Take<LuckyDrawPopUp>();

    private LotteryRewardsPopUp Prize => Manager.Take<LotteryRewardsPopUp>();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLightStopsOnThePrizeAndItIsPaidOnce(bool isHurried)
    {
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        var (gold, count) = (Kept().hardCurrency, Kept().luckDrawStates!.count);
        Press("Draw");
        Assert.False(Manager.IsOnTop(Prize));
        // Only the way to the prize differs between the two cases. The count, the payment and the
        // extra reward below must be the same.
        if (isHurried)
            Draw.StopAnimation();
        Await(() => Manager.IsOnTop(Prize));
        Assert.Equal((count + 1, false), (Kept().luckDrawStates!.count, Profile.luckDrawStates.free));
        Take();
        // The prize need not be gold, so the sum may stay the same or grow.
        Assert.True(Kept().hardCurrency >= gold);

        Press("10 draws");
        Await(() => Manager.IsOnTop(Prize));
        Take();
        // One single draw and one press for ten make 1 + 10 = 11.
        Assert.Equal(count + 11, Kept().luckDrawStates!.count);
        // Some of the extra rewards have been reached by now.
        var cards = Kept().cardCollection!.Values.Sum();
        // The second item is the extra reward with the key "10". With at least 11 draws counted it
        // can be collected, and it brings one card.
        var gift = Draw.GetAllBelow<LuckyDrawItem>()[1];
        Assert.Contains(gift.GetAllBelow<Label>(), static label => label.Text == "Collect");
        Press(gift);
        Assert.Equal((cards + 1, true), (Kept().cardCollection!.Values.Sum(), Kept().luckDrawStates!.receivedRewards.Contains("10")));
        Assert.Contains(gift.GetAllBelow<Label>(), static label => label.Text == "Collected");
    }

    /// <summary>The draw's window also opens by itself once a day, without a press on the button that says "New".</summary>
    [Fact]
    public void AWheelThatWasTurnedIsNotNewAnyMore()
    {
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        // Opening the window leaves the mark on; the draw is what takes it away.
        Assert.True(LuckyDrawButton.New.IsOn);
        Press("Draw");
        Assert.False(LuckyDrawButton.New.IsOn);
    }

    /// <summary>A click on a prize tells its name and how many the player has. From the start of a draw on, it only skips the
    /// animation.</summary>
    [Fact]
    public void APrizeTellsWhatItIs()
    {
        var prizes = App.ActivityData.CurrentluckDrawRewards!;
        // The same index picks the prize in the data and its button on the wheel, so both must
        // keep the same order.
        var place = prizes.FindIndex(static prize => prize.ammos.Count > 0);
        var shells = Data.Ammo[prizes[place].ammos[0].id];
        Change(player => player.User.ammoCollection![shells.UniqueId] = 7);
        Fetch();
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        var prize = Draw.GetBelow<DriveWheel>()!.GetAllBelow<Button>()[place];
        Press(prize);
        var preview = Manager.Take<RewardShowWindow>();
        Assert.True(Manager.IsOnTop(preview));
        // The preview may have more labels; these two must be among them. The 7 was set on the
        // server and reached the client with the fetch.
        Assert.Superset(
            new HashSet<string> { shells.Title, "You have 7" },
            preview.GetAllBelow<Label>().Select(static label => label.Text).ToHashSet());
        Manager.Back();
        Frames(30, 0.02);

        // The first press on the prize follows the draw without settling in between, the second
        // comes after settling. Neither may open the preview, and the drawn prize must still
        // appear.
        PressInHaste(Draw.GetBelow<MainButton>()!);
        PressInHaste(prize);
        Assert.False(Manager.IsOnTop(preview));
        Settle();
        Press(prize);
        Assert.False(Manager.IsOnTop(preview));
        Await(() => Manager.IsOnTop(Prize));
    }

    [Theory]
    [InlineData(4, false)]
    [InlineData(5, true)]
    public void TheWheelComesWithTheFifthBattle(int battles, bool isThere)
    {
        // The button reads the client's profile, so the new number of battles has to be fetched
        // before it is asked.
        Change(player => player.User.totalBattles = battles);
        Fetch();
        Assert.Equal(isThere, new LuckyDrawButton().IsThere);
    }

    /// <summary>The server may have wheels for several versions of the game, and draws from that of the player's version.</summary>
    [Fact]
    public void WhatIsDrawnStandsOnTheWheelOfHisVersion()
    {
        // The amounts tell the wheels apart: the player's own adds 7 gold, the other would add 99.
        // The exact sum also shows that this draw costs no gold.
        Server.Configuration.Activities.luckDraw!.rewardsByVersion = [Wheel(BuildInfo.AppVersion, 7), Wheel("99.0", 99)];
        var gold = Kept().hardCurrency;
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        Press("Draw");
        Await(() => Manager.IsOnTop(Prize));
        Take();
        Assert.Equal((gold + 7, gold + 7), (Kept().hardCurrency, Profile.HardCurrency));

        // All eight places hold the same prize, so the result doesn't depend on where the light
        // stops.
        static Metagame.LuckDrawRewardsByVersionData Wheel(string version, int gold) => new()
        {
            version = version,
            rewards = [new() { contents = [.. Enumerable.Repeat(new Email.Annex { hardCurrency = gold }, 8)] }],
        };
    }

    /// <summary>A prize that exceeds the player's limit is marked as full.</summary>
    [Theory]
    [InlineData(10, false)]
    [InlineData(9, true)]
    [InlineData(0, true)]
    public void WhoHasNoRoomForAPrizeIsTold(int room, bool isFull)
    {
        var shells = Data.Ammo.First(static ammo => ammo.Limit > 0);
        Server.Configuration.Activities.luckDraw!.rewardsByVersion =
        [
            new()
            {
                version = BuildInfo.AppVersion,
                rewards =
                [
                    new()
                    {
                        contents = [.. Enumerable.Repeat(new Email.Annex { ammos = [new() { id = shells.UniqueId, amount = 10 }] }, 8)],
                    },
                ],
            },
        ];
        // The prize is 10 shells. With room for 10 it just fits, with room for 9 one is too many,
        // and with room for 0 nothing fits.
        Change(player => player.User.ammoCollection![shells.UniqueId] = shells.Limit - room);
        Fetch();
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        Press("Draw");
        Await(() => Manager.IsOnTop(Prize));
        Assert.Equal(isFull, Prize.GetAllBelow<Label>().Exists(label => label.Text == $"{shells.Title}: full"));
        Assert.NotEqual(isFull, Prize.GetAllBelow<Label>().Exists(label => label.Text == shells.Title));
        Take();
        // Every case ends exactly at the limit: limit - 10 + 10 fits, limit - 9 + 10 is cut by
        // one, and a full stock stays as it is.
        Assert.Equal(shells.Limit, Kept().ammoCollection![shells.UniqueId]);
    }

    /// <summary>The home screen marks the wheel as new on its first three days, each day until it is opened.</summary>
    [Fact]
    public void TheWheelIsNewForThreeDays()
    {
        var tile = new LuckyDrawButton();
        Host.Scenes.Current.Add(new Canvas { Children = [tile] });
        var marked = new List<bool>();
        for (var day = 0; day < 4; day++)
        {
            // Two looks before the click show that refreshing the tile doesn't use up the mark.
            marked.AddRange([IsMarked(), IsMarked()]);
            tile.Click();
            Frames(30, 0.02);
            marked.Add(IsMarked());
            Time.Offset += TimeSpan.FromDays(1);
        }
        // Three values per day: two before the click and one after it. The fourth day has no mark
        // at all.
        Assert.Equal([true, true, false, true, true, false, true, true, false, false, false, false], marked);

        bool IsMarked()
        {
            ((IHomePart)tile).Refresh(Profile);
            return tile.GetAllBelow<Ribbon>().Exists(static ribbon => ribbon is { ActiveInScene: true, Text: "New" });
        }
    }

    /// <summary>Closing the window while the light runs shows the prize at once, above the screen below, and the buttons work the next
    /// time.</summary>
    [Fact]
    public void LeavingEarlyLosesNoPrize()
    {
        // The wheel needs a window below it, to tell whether the player is back there once the
        // prize has been collected.
        var home = new Window();
        Manager.Object.AddChild(home.Object);
        Manager.ShowScreen(new SceneObject("Home").Add(new UIScreen { Windows = { home } }));
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        Press("Draw");
        Assert.False(Manager.IsOnTop(Prize));
        // This closes the wheel before the prize has appeared. The wait that follows fails if the
        // prize is lost with the window.
        Manager.Back();
        Await(() => Manager.IsOnTop(Prize));
        Take();
        Assert.True(home.ActiveInScene && Manager.IsOnTop(home));
        LuckyDrawPopUp.Open();
        Frames(60, 0.02);
        Press("Draw");
        Await(() => Manager.IsOnTop(Prize));
    }

    /// <summary>Collects the prize, closes the crates that come with it, and compares the client with the server.</summary>
    private void Take()
    {
        Frames(60, 0.02);
        Press(Prize.GetBelow<MainButton>()!);
        Frames(60, 0.02);
        // Several crates may follow one another, each with its pop-up and its opening view, so
        // this goes back until neither is open. The limit of 30 ends the loop even if a window
        // stays.
        for (var crates = 0; crates < 30
            && (Manager.IsOpen(nameof(ClanWarClaimRewardPopUp)) || Manager.IsOpen(nameof(ChestOpeningView))); crates++)
        {
            Manager.Back();
            Frames(60, 0.02);
        }
        // Gold, silver and tickets are compared after the crates are closed, since these may bring
        // some of them, too.
        Assert.Equal(
            (Kept().hardCurrency, Kept().softCurrency, Kept().luckyTicket),
            (Profile.HardCurrency, Profile.SoftCurrency, Profile.luckyTicket));
    }
}
