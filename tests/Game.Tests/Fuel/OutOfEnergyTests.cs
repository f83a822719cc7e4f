/*
 * Tries the window for a player without fuel, and the widgets that show fuel elsewhere: the line
 * beside the battle button, the bar of cans and the top bar. Tests that concern the server edit
 * the account with Change and bring it to the client with Fetch; the others set the client's
 * Profile directly. Time passes in two ways: Frames plays frames of a given length, so that
 * animations and countdowns run, and Time.Offset jumps ahead, after which a few frames let the
 * widgets notice.
 */
using System.Globalization;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Fuel.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services.Ads;
using Duskroll.Services.Windows;
using Duskroll.Shop;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Fuel;

public sealed class OutOfEnergyTests : WindowTest
{
    /// <summary>Each way to get fuel works in the client and on the server, and closes the window.</summary>
    [Theory]
    [InlineData("50")]
    [InlineData("Use it")]
    public void WhoIsOutOfFuelGetsMore(string way)
    {
        // Empties the account, not only the client, because the result is checked on the server as
        // well.
        Change(player => player.User.energy = 0);
        Fetch();
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        Press(way);
        // Some ways ask for confirmation first. Where no such window appears, the first press was
        // enough.
        if (Host.Scenes.Find<PopUpCustomButton>() is { } yes)
            Press(yes.Get<Button>()!);
        var player = App.UserProfile!;
        Assert.True(player.HasEnoughEnergy(1));
        // One way brings cans and the other a period of free fuel, so either is accepted in the
        // account.
        Assert.True(Kept().energy > 0 || Kept().freeEnergyEndingDate > App.ServerTime);
        // Three seconds, enough for the window to notice the fuel and close.
        Frames(60, 0.05);
        Assert.False(Manager.Take<OutOfEnergy>().Active);
    }

    /// <summary>The player has two kinds of free fuel, one of each; the window counts only the kind that it offers.</summary>
    [Fact]
    public void FreeFuelIsCountedByItsKind()
    {
        Profile.Energy = 0;
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        // Makes sure that there are two items of this type to confuse; otherwise "You have one"
        // would prove nothing.
        Assert.Equal(
            2, Profile.ConsumableInventory.Count(static item => item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy));
        Assert.Contains(Manager.Take<OutOfEnergy>().GetAllBelow<Label>(), static label => label.Text == "You have one");
    }

    /// <summary>Some modes cost more than one can.</summary>
    [Theory]
    [InlineData("Last Tank Standing", 0, 2)]
    [InlineData("Free for All", 0, 1)]
    [InlineData("Free for All", 2, 2)]
    public void ItIsToldWhatTheNextBattleTakes(string last, int wanted, int told)
    {
        Profile.Energy = 0;
        // The last mode played decides the cost when the window is opened with 0. Last Tank
        // Standing then takes 2 and Free for All 1, while a wanted 2 prevails over the 1 of Free
        // for All.
        Profile.LastPlay = LevelListWindow.GetOffered().First(mode => mode.ModeData?.Name == last);
        OutOfEnergy.Open(wanted);
        Frames(30, 0.02);
        Assert.Contains(
            Manager.Take<OutOfEnergy>().GetAllBelow<Label>(),
            label => label.ActiveInScene && label.Text.EndsWith($"your next battle takes {told}", StringComparison.Ordinal));
    }

    /// <summary>With a full tank, the only button starts a battle.</summary>
    [Fact]
    public void AFullTankLeadsIntoABattle()
    {
        Profile.Energy = Profile.MaxEnergy;
        OutOfEnergy.Open(cost: 0);
        Frames(30, 0.02);
        Press("Battle");
        Assert.True(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>The additional capacity that comes with the first purchase is announced once.</summary>
    [Fact]
    public void WhoSeesHisNewPlacesIsToldNoMore()
    {
        Change(player => player.User.viewedPurchaseReward = false);
        Fetch();
        // The reporter has to listen before the profile changes, since it carries the change to
        // the account that is checked at the end.
        ProfileReporter.Subscribe(Profile);
        Profile.BecamePayingUser();
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        // Opening the window doesn't yet count as having seen the reward; only claiming it does.
        Assert.False(Profile.ViewPurchaseRewardDone);
        Profile.ClaimFirstIapBonus();
        Frames(5, 0.02);
        // Lets the report reach the account before it is read.
        Settle();
        Assert.True(Kept().viewedPurchaseReward);
    }

    /// <summary>When fuel arrives, the window closes only itself.</summary>
    [Fact]
    public void WhatHeOpenedMeanwhileStaysOpen()
    {
        Profile.Energy = 0;
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        // Three cans pay for the battle of 1, so the window is about to close. The other one is
        // opened a tenth of a second later, in between.
        Profile.Energy = 3;
        Frames(5, 0.02);
        var other = Open<OptionsWindow>();
        // Three seconds are enough for the first window to close, and the other must still be on
        // top afterwards.
        Frames(60, 0.05);
        Assert.True(Manager.IsOnTop(other));
    }

    /// <summary>The countdown shows the time until the wanted battle can be paid for.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void TheWaitLastsUntilTheBattleCanBePaid(int cost)
    {
        Change(player => player.User.energy = 0);
        Fetch();
        OutOfEnergy.Open(cost);
        Frames(30, 0.02);
        var wait = Manager.Take<OutOfEnergy>().Object.GetAllBelow<Countdown>()[0];
        // Compares moments, not displayed texts, so the result doesn't depend on how many frames
        // have passed. For a cost above 1, the time of the next can alone would be too early.
        Assert.Equal(App.UserProfile!.GetRechargeEnergyTime(cost), wait.Until);
    }

    /// <summary>With any frame rate, the animated number of cans approaches the real one without overshooting.</summary>
    [Theory]
    [InlineData(0.01)]
    [InlineData(0.13)]
    [InlineData(1)]
    public void CansStopWhereTheFuelEnds(double frame)
    {
        var bar = new GasBar();
        Host.Scenes.Current.Add(new Canvas { Children = [bar] });
        // Once filling and once emptying, because the animation has to stop properly in both
        // directions.
        foreach (var (from, to) in new[] { (2, 7), (7, 1) })
        {
            Profile.Energy = from;
            // Lets the bar come to rest at the first number, so that only the second change is
            // recorded.
            Frames(60);
            Profile.Energy = to;
            var seen = new List<int>();
            for (var i = 0; i < 40; i++)
            {
                // Forty frames last 0.4 seconds at the shortest length and 40 at the longest. The
                // bar has to arrive in either case.
                Frame(frame);
                seen.Add(bar.FullCans);
            }
            // Sorting changes nothing if the number only moved one way. Overshooting from 2 to 7,
            // as in 2, 5, 8, 7, would be sorted to 2, 5, 7, 8 and fail.
            Assert.Equal(from < to ? seen.Order() : seen.OrderDescending(), seen);
            Assert.Equal(to, seen[^1]);
        }
    }

    /// <summary>The cans beside the button for a battle agree with the number in the top bar; rewards can bring more than their
    /// places.</summary>
    [Theory]
    [InlineData(false, 10, 10, "")]
    [InlineData(false, 0, 10, "")]
    [InlineData(false, 12, 10, "+2")]
    [InlineData(false, 45, 10, "+35")]
    [InlineData(true, 12, 12, "")]
    public void ALineOfFuelHasAsManyPlacesAsThePlayer(bool hasBought, int fuel, int places, string more)
    {
        var line = new FuelLine();
        Host.Scenes.Current.Add(new Canvas { Children = [line] });
        // The bonus for the first purchase raises the places from 10 to 12, so 12 cans are 2 too
        // many without it and just fit with it.
        Profile.FirstIapBonusStatus = hasBought ? LocalProfile.FIRST_IAP_BONUS_RECEIVED : 0;
        Profile.ExtraEnergy = fuel;
        Frames(60);
        var bar = line.GetBelow<GasBar>()!;
        // Counts the places by the width: n cans have n - 1 gaps, so one more gap makes the width
        // a multiple of can and gap. With cans of 20 and gaps of 5, ten take 245, and 250 / 25 is
        // 10.
        Assert.Equal(places, (int)MathF.Round((bar.Width + bar.Spacing) / (bar.CanSize.X + bar.Spacing)));
        // Joins all visible labels with a plus, so that a missing one gives an empty text and a
        // second one would fail, too.
        Assert.Equal(more, string.Concat(line.GetAllBelow<Label>().Where(static label => label.ActiveInScene && label.Text.StartsWith('+'))
            .Select(static label => label.Text)));
    }

    /// <summary>More places come with the gift for a first purchase. Without payments, only who has already paid can get it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PlacesThatNobodyCanGetAreNotShown(bool hasPaid)
    {
        (Profile.FirstIapBonusStatus, Profile.Paying) = (0, hasPaid);
        OutOfEnergy.Open(cost: 0);
        Frames(30, 0.02);
        var window = Manager.Take<OutOfEnergy>();
        // The case depends on a store without payments; with them, the result would no longer hang
        // on hasPaid alone.
        Assert.False(App.Store.CanMakePayments);
        var isTold = window.GetAllBelow<Label>().Exists(
            static label => label.ActiveInScene && label.Text.Contains("purchase", StringComparison.Ordinal));
        // The click must open a tip only for the player who can get the places, as the visible
        // label must mention the purchase only to him.
        window.GetBelow<GasRefill>()!.Click();
        Assert.Equal((hasPaid, hasPaid), (isTold, window.GetBelow<GasRefill>()!.HasTips));
    }

    /// <summary>
    /// The countdown has to stay at one second until the can is there, and must not show zero while
    /// the player still waits.
    /// </summary>
    [Fact]
    public void TheCountdownEndsWhenTheFuelArrives()
    {
        // Three seconds leave time to build the line and to see the countdown before it reaches
        // its last second.
        Change(static player => (player.User.energy, player.User.nextEnergy) = (0, player.Now.AddSeconds(3)));
        Fetch();
        var line = new FuelLine();
        Host.Scenes.Current.Add(new Canvas { Children = [line] });
        var time = line.GetBelow<Countdown>()!;
        FramesUntil(() => time.Text == "00:01");
        // Goes in steps of a tenth of a second, so that a wrong text shortly before the arrival is
        // caught.
        while (Profile.Energy == 0)
        {
            Assert.Equal("00:01", time.Text);
            Frames(1, 0.1);
        }
    }

    /// <summary>The dot would lead to a countdown while the next video isn't available yet.</summary>
    [Fact]
    public void TheDotForAVideoWaitsForTheNextOne()
    {
        Host.Scenes.Lasting.Add(new AdsManager());
        Host.Get<PlatformServices>().Ads = new HouseAds(Host);
        // The manager and the source of the ads have to be in place before the controller starts.
        AdsController.Instance.Init();
        Change(static player => player.User.energy = 0);
        Fetch();
        var line = new FuelLine();
        Host.Scenes.Current.Add(new Canvas { Children = [line] });
        FramesUntil(() => line.GetBelow<AlertBadge>() != null);
        // The pause is stored as text. The invariant culture keeps the slashes and colons, which
        // other cultures replace by their own separators.
        var end = App.ServerTime.AddMinutes(5).ToString("MM/dd/yyyy HH:mm:ss", CultureInfo.InvariantCulture);
        Host.Get<Preferences>().Set("FuelAdEndTime", end);
        Frames(2);
        Assert.Null(line.GetBelow<AlertBadge>());
        // Six minutes go past the pause of five, so the dot has to return without a new video
        // being watched.
        Time.Offset += TimeSpan.FromMinutes(6);
        Frames(2);
        Assert.NotNull(line.GetBelow<AlertBadge>());
    }

    /// <summary>The pause after a video runs down in the open window, and nothing else happens meanwhile.</summary>
    [Fact]
    public void TheNextVideoCanBeWatchedWhenItsTimeHasCome()
    {
        Host.Scenes.Lasting.Add(new AdsManager());
        Host.Get<PlatformServices>().Ads = new HouseAds(Host);
        AdsController.Instance.Init();
        // The next can is 15 minutes away, so none arrives during the minute that this test waits
        // and changes the window.
        Change(static player => (player.User.energy, player.User.nextEnergy) = (0, player.Now.AddMinutes(15)));
        Fetch();
        Host.Get<Preferences>().Set(
            "FuelAdEndTime", App.ServerTime.AddMinutes(1).ToString("MM/dd/yyyy HH:mm:ss", CultureInfo.InvariantCulture));
        // The offer needs a video before the window opens; otherwise the button could be disabled
        // for lack of one and not because of the pause.
        FramesUntil(static () => VideoOffer.Fuel.Placement != null);
        OutOfEnergy.Open(cost: 0);
        Frames(30, 0.02);
        var watch = Manager.Take<OutOfEnergy>().GetAllBelow<Label>().Find(static label => label.Text == "Watch")!.GetAbove<Button>()!;
        Assert.False(watch.Interactable);
        // 130 frames of half a second are 65 seconds, just past the pause of one minute. Time runs
        // in frames here, as the open window has to follow it.
        Frames(130, 0.5);
        Assert.True(watch.Interactable);
    }

    /// <summary>The top bar counts no fuel while battles take none.</summary>
    [Fact]
    public void TheTopBarShowsHowLongFuelIsFree()
    {
        var purse = Purse.Fuel;
        Host.Scenes.Current.Add(new Canvas { Children = [purse] });
        Profile.FreeEnergyEndingDate = App.ServerTime.AddHours(1);
        Frames(2);
        Assert.Equal("1h", purse.GetBelow<Label>()!.Text);
        // 50 of the 60 minutes are gone, so 10 remain.
        Time.Offset += TimeSpan.FromMinutes(50);
        Frames(2);
        Assert.Equal("10m", purse.GetBelow<Label>()!.Text);
        // Now the hour is over, and the label goes back to the cans and their limit.
        Time.Offset += TimeSpan.FromMinutes(10);
        Frames(2);
        Assert.Equal($"{Profile.Energy} / {Profile.MaxEnergy}", purse.GetBelow<Label>()!.Text);
    }

    /// <summary>The end of free fuel changes the bar without any input.</summary>
    [Fact]
    public void GoldenCansAreOrdinaryAgainWhenFreeFuelEnds()
    {
        Profile.Energy = 0;
        Profile.FreeEnergyEndingDate = App.ServerTime.AddMinutes(1);
        OutOfEnergy.Open(cost: 1);
        Frames(30, 0.02);
        var window = Manager.Take<OutOfEnergy>();
        var bar = window.GetBelow<GasBar>()!;
        Assert.True(bar.IsGolden);
        // While fuel is free there is nothing to get, so the window shows no card with a way to
        // more.
        Assert.DoesNotContain(window.GetAllBelow<FuelCard>(), static way => way.ActiveInScene);
        // One second more than the minute of free fuel. The player still has no cans of his own,
        // so the cards have to come back.
        Time.Offset += TimeSpan.FromSeconds(61);
        Frames(30, 0.02);
        Assert.False(bar.IsGolden);
        Assert.Contains(window.GetAllBelow<FuelCard>(), static way => way.ActiveInScene);
    }
}
