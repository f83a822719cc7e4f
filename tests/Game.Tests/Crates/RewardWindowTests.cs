using System.Globalization;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Configuration;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

/// <summary>Rewards are shown, and granted once, however the player closes the windows.</summary>
public sealed class RewardWindowTests : WindowTest
{
    [Fact]
    public void WhatComesLaterWaitsItsTurnAndEverythingIsGivenOnce()
    {
        var silver = Profile.SoftCurrency;
        var window = Manager.Take<RewardsWindow>();
        window.SetUp(new Email.Annex { softCurrency = 100 });
        window.Append();
        window.SetUp(new Email.Annex { softCurrency = 20 });
        window.Append();
        Frames(30, 0.02);
        Press("Collect");
        Assert.Equal(silver + 100, Profile.SoftCurrency);
        Assert.Equal("20", Assert.Single(window.GetAllBelow<CommonRewardItem>()).titleOrNumber);
        Manager.Escape();
        Frames(30, 0.02);
        Assert.Equal(silver + 120, Profile.SoftCurrency);
        Assert.False(window.ActiveInScene);
    }

    /// <summary>Pressing a reward turns it over only if it has a description.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APressNeverHidesARewardBehindNothing(bool isWithDescription)
    {
        var window = Manager.Take<RewardsWindow>();
        window.SetUp(new Email.Annex { softCurrency = 100 }, isWithDescription: isWithDescription);
        window.Append();
        Frames(60, 0.02);
        var cell = Assert.Single(window.GetAllBelow<CommonRewardItem>());
        Press(cell);
        Assert.Equal(isWithDescription, cell.IsTelling);
    }

    /// <summary>A press beside a reward closes its description, as in all lists of rewards.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APressAnywhereTakesTheDescriptionAway(bool isPreview)
    {
        var rewards = new Email.Annex { softCurrency = 100 };
        Widget window;
        if (isPreview)
        {
            RewardShowWindow.Open(rewards);
            window = Manager.Take<RewardShowWindow>();
        }
        else
        {
            Manager.Take<RewardsWindow>().SetUp(rewards, isWithDescription: true);
            Manager.Take<RewardsWindow>().Append();
            window = Manager.Take<RewardsWindow>();
        }
        Frames(60, 0.02);
        var cell = Assert.Single(window.GetAllBelow<CommonRewardItem>());
        Press(cell);
        Assert.True(cell.IsTelling);
        Press(window.GetAllBelow<Label>().First(static label => label.ActiveInScene && label.GetAbove<Button>() == null));
        Assert.Equal((false, true), (cell.IsTelling, window.ActiveInScene));
    }

    /// <summary>A profile that is fetched while the window is open already includes the reward.</summary>
    [Fact]
    public void ANewProfileIsNotPaidAgain()
    {
        RewardsWindow.Open(new Email.Annex { softCurrency = 100 });
        Frames(30, 0.02);
        Fetch();
        var silver = Profile.SoftCurrency;
        Press("Collect");
        Assert.Equal(silver, Profile.SoftCurrency);
    }

    /// <summary>With the first gift the tank is full on the server, so there was no regular refill any more.</summary>
    [Fact]
    public void WhoLooksAtHisFuelForLongHasNoMoreOfIt()
    {
        var gift = new Email.Annex { energy = 1 };
        Change(player => (player.User.energy, player.User.nextEnergy) = (player.MaxEnergy - 1, player.Now.AddSeconds(3)));
        Fetch();
        Change(player =>
        {
            player.Grant(gift);
            player.Grant(gift);
        });
        RewardsWindow.Open(gift);
        RewardsWindow.Open(gift);
        Frames(200, 0.02);
        Profile.Update();
        Assert.True(Profile.IsEnergyFull);
        Press("Collect");
        Press("Collect");
        AssertBothSidesAgree();
    }

    /// <summary>A letter's score may reach several ranks, each with its rewards and its medal.</summary>
    [Fact]
    public void ARankReachedByAGiftBringsItsMedal()
    {
        var gift = new Email.Annex { score = 60_000 };
        var medals = Change(player => player.Grant(gift)).medals!.Count;
        Assert.True(medals > Profile.Medals!.Count);
        RewardsWindow.Open(gift);
        Frames(30, 0.02);
        Press("Collect");
        AssertBothSidesAgree();
    }

    /// <summary>Paints and free fuel go to the inventory, whatever window the crate comes from.</summary>
    [Fact]
    public void PaintsAndFreeFuelOfACrateAreThereToBeUsed()
    {
        var (paint, fuel) = (Data.Patterns[0].UniqueId, Data.UnlimitedEnergyPacks[0].UniqueId);
        Change(player =>
        {
            player.Keep(paint);
            player.Keep(fuel);
        });
        Profile.Reward(new() { specialPrizes = new() { patternDecal = [paint], unlimitedEnergy = [fuel] } }, isDoubleChestReward: false);
        AssertBothSidesAgree();
    }

    /// <summary>Collecting the prizes or closing the window grants them once.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void DrawsAreTakenOnce(bool isTaken)
    {
        var (silver, gold) = (Profile.SoftCurrency, Profile.HardCurrency);
        var window = Manager.Take<LotteryRewardsPopUp>();
        window.SetUp([new() { softCurrency = 1500 }, new() { hardCurrency = 3 }, new() { softCurrency = 40 }], null);
        Open(window);
        if (isTaken)
        {
            var take = window.GetBelow<MainButton>()!;
            take.Click();
            take.Click();
        }
        else
        {
            Manager.Escape();
        }
        Frames(30, 0.02);
        Assert.Equal((silver + 1540, gold + 3, false), (Profile.SoftCurrency, Profile.HardCurrency, window.ActiveInScene));
    }

    /// <summary>The server grants the same weekend reward as the window shows, once. The battle's date decides, even if the next week has
    /// begun meanwhile.</summary>
    [Theory]
    [InlineData("2026-01-10", 0)]
    [InlineData("2026-01-17", 0)]
    [InlineData("2026-01-11", 1)]
    [InlineData("2026-01-18", 1)]
    public void TheWeekendsRewardIsClaimedByTheWindowThatShowsIt(string fought, int daysLater)
    {
        var battle = new Email.Annex { softCurrency = 130, score = 20, localTechTreePoints = 6 };
        App.InjectMetagame(Server.Configuration.Values);
        Time.Offset += DateTime.SpecifyKind(DateTime.Parse(fought, CultureInfo.InvariantCulture), DateTimeKind.Utc) - Server.Now.Date;
        Change(player => player.Account.LastPay = new() { Pay = battle, Day = Server.Now });
        Fetch();
        Assert.True(App.ActivityData.IsResourceActivity);
        Profile.SaveWeekendReward(App.ActivityData.ResourceActivityReward(battle.softCurrency), battle, battle.softCurrency);
        Time.Offset += TimeSpan.FromDays(daysLater);
        Fetch();
        // The game was closed with the results open, and restarted.
        Profile.CopyPendingNotices(null);
        var (before, window) = (Worth(Kept()), Manager.Take<RewardsWindow>());

        // Another reward's window is open above this one.
        RewardsWindow.Open(new Email.Annex { vipPoints = 1 });
        window.SetUpCustom(Profile.WeekendActivityReward!, null, null);
        Frames(30, 0.02);
        Press("Collect");
        Press("Collect");
        Assert.Null(Profile.WeekendActivityReward);
        var kept = Kept();
        var after = Worth(kept);
        Assert.NotEqual(before, after);
        Assert.Equal(
            (kept.luckyTicket, kept.techTreePoints, kept.energy, kept.softCurrency),
            (Profile.luckyTicket, Profile.TechPoints, Profile.Energy, Profile.SoftCurrency));
        Client.ClaimResourcesActivity(Profile.ResourcesActivityWeek, battle);
        Settle();
        Assert.Equal(after, Worth(Kept()));
        // The bonus has been shown, even if the answer was lost.
        Change(static player => Assert.Empty(player.Account.LastGains));
        // The next start finds nothing left.
        Profile.CopyPendingNotices(null);
        Assert.Null(Profile.WeekendActivityReward);

        static (int, int, int, int, int) Worth(UserProfile user) =>
            (user.softCurrency, user.luckyTicket, user.techTreePoints, user.energy, user.duroz!.Sum(tank => tank.techTreePoints));
    }

    /// <summary>The weekend's banner is shown only to players whom the server would reward.</summary>
    [Theory]
    [InlineData(6, false)]
    [InlineData(7, true)]
    public void AWeekendIsForWhoKnowsTheGame(int battles, bool isForHim)
    {
        App.InjectMetagame(Server.Configuration.Values);
        Time.Offset += new DateTime(2026, 1, 10, 12, 0, 0, DateTimeKind.Utc) - Server.Now;
        Change(player => (player.User.totalBattles, player.Account.LastPay) = (battles, new() { Day = player.Now }));
        Fetch();
        Assert.Equal(isForHim, new WeekendBanner().IsThere);
        Assert.Equal(isForHim, Result(Client.ClaimResourcesActivity(Profile.ResourcesActivityWeek, new())) != null);
    }

    [Fact]
    public void WonCratesAreOpenedOneAfterTheOther()
    {
        var silver = Profile.SoftCurrency;
        RewardsWindow.Open(new Email.Annex { hardCurrency = 1 }, new ClanWarRewards { rewards = [Crate(0, 50), Crate(1, 70)] });
        Frames(30, 0.02);
        Press("Collect");
        var (popUp, view) = (Manager.Take<ClanWarClaimRewardPopUp>(), Manager.Take<ChestOpeningView>());
        Assert.Equal(silver, Profile.SoftCurrency);
        Press("Open");
        Assert.Equal((silver + 50, true), (Profile.SoftCurrency, Manager.IsOnTop(view)));
        LookAt(view);
        Assert.True(Manager.IsOnTop(popUp));

        // Closing the window instead of opening the crate loses nothing.
        Manager.Escape();
        Frames(30, 0.02);
        Assert.Equal((silver + 120, true), (Profile.SoftCurrency, Manager.IsOnTop(view)));
        LookAt(view);
        Assert.Equal(1, Manager.Count);
    }

    /// <summary>The daily crate was bought in a battle's results and waits at home. Its silver is already credited, but the purse shows it
    /// only when the crate opens.</summary>
    [Fact]
    public void ThePurseKnowsOfACrateWhenItIsOpened()
    {
        var (crate, purse, silver) = (Crate(0, 50), Purse.Silver, Profile.SoftCurrency);
        Host.Scenes.Current.Add(new Canvas { Children = [purse] });
        Profile.Reward(crate, isDoubleChestReward: false);
        (Profile.DailyChestRewardsData, Profile.DailyChestData) = (crate, Data.Chests[0]);
        Frames(2);
        Assert.Equal(silver, purse.GetBelow<Amount>()!.Value);
        Profile.ShowOrderChestReward(Manager.Take<ClanWarClaimRewardPopUp>());
        Frames(30, 0.02);
        Assert.Equal(silver, purse.GetBelow<Amount>()!.Value);
        Press("Open");
        Assert.Equal(silver + 50, purse.GetBelow<Amount>()!.Value);
    }

    [Fact]
    public void ACratesSilverIsNotSeenAtItsPlaceBeforeItComesOutOfTheCrate()
    {
        ChestOpeningView.Open([Crate(0, 50)]);
        Widget? sum = null;
        for (var left = 300; sum == null && left > 0; left--)
        {
            Frames(1, 0.02);
            sum = Manager.Take<ChestOpeningView>().GetAllBelow<Counter>().FirstOrDefault(static counter => counter.ActiveInScene);
        }
        Assert.InRange(sum!.Object.Parent!.Placement!.Alpha, 0, 0.1f);
    }

    /// <summary>However the windows are closed, both bundles and the crates are granted once.</summary>
    [Fact]
    public void TwoBundlesComeOneAfterTheOther()
    {
        var (silver, gold) = (Profile.SoftCurrency, Profile.HardCurrency);
        var (window, view) = (Manager.Take<RewardsWindow>(), Manager.Take<ChestOpeningView>());
        window.ShowTwice(
            new() { softCurrency = 100 },
            new() { hardCurrency = 5 },
            new() { rewards = [Crate(0, 50)] },
            isWithDescription: false);
        window.Append();
        Frames(30, 0.02);
        for (var tries = 0; tries < 10 && Manager.Count > 1; tries++)
        {
            if (Manager.IsOnTop(view))
                LookAt(view);
            else
                Manager.Escape();
            Frames(30, 0.02);
        }
        Assert.Equal((1, silver + 150, gold + 5), (Manager.Count, Profile.SoftCurrency, Profile.HardCurrency));
    }

    [Fact]
    public void WhatHeHasIsTrueAlsoAfterTheCrates()
    {
        var (silver, view) = (Profile.SoftCurrency, Manager.Take<ChestOpeningView>());
        var window = Manager.Take<RewardsWindow>();
        window.ShowTwice(
            new() { hardCurrency = 5 }, new() { softCurrency = 28 }, new() { rewards = [Crate(0, 50)] }, isWithDescription: false);
        window.Append();
        Frames(30, 0.02);
        Press("Collect");
        Press("Open");
        LookAt(view);
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(window));
        Assert.Contains($"You have {silver + 50:N0}", window.GetAllBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>A reward in a crate that exceeds the player's limit is marked as full.</summary>
    [Theory]
    [InlineData(9, ": full")]
    [InlineData(10, "")]
    public void ACrateTellsWhatHeHasNoRoomFor(int room, string told)
    {
        var shells = Profile.Data.Ammo.First(static ammo => ammo.Limit > 0);
        Profile.Inventory.Set(shells.CreateItem(), shells.Limit - room);
        var crate = Crate(0, 50);
        crate.specialPrizes = new() { ammo = [new() { id = shells.UniqueId, amount = 10 }] };
        Profile.Reward(crate, isDoubleChestReward: false);
        ChestOpeningView.Open([crate]);
        Frames(400, 0.02);
        Assert.Contains(
            shells.Title + told,
            Manager.Take<ChestOpeningView>().GetAllBelow<SpecialCardItem>().SelectMany(static card => card.GetAllBelow<Label>())
                .Select(static label => label.Text));
    }

    /// <summary>The view can't be closed before all cards are shown. After that, a click leads to the next crate, and from the last one
    /// back.</summary>
    [Fact]
    public void SeveralCratesFallOneAfterTheOther()
    {
        ChestOpeningView.Open([Crate(0, 50, 30), Crate(1, 70)]);
        var view = Manager.Take<ChestOpeningView>();
        Frames(60, 0.02);
        Manager.Escape();
        view.GetAllBelow<Button>().ForEach(button => button.Click());
        Assert.True(Manager.IsOnTop(view));
        Frames(250, 0.02);
        Assert.Equal(Math.Min(30, Data.Cards.Count), view.GetAllBelow<PowerUpCardRewardItem>().Count);
        LookAt(view);
        Assert.True(Manager.IsOnTop(view));
        Frames(150, 0.02);
        Assert.Empty(view.GetAllBelow<PowerUpCardRewardItem>());
        Press(Key.Escape);
        Frames(30, 0.02);
        Assert.False(view.ActiveInScene);
    }

    private ChestRewards Crate(int kind, int silver, int cards = 0) => new()
    {
        chestId = Data.Chests[kind].UniqueId, softCurrency = silver,
        cards = Data.Cards.Take(cards).ToDictionary(card => card.UniqueId, _ => new Duskroll.Players.Records.CardAmount { amount = 1 }),
    };

    /// <summary>Waits until everything in the crate is shown, and continues.</summary>
    private void LookAt(ChestOpeningView view)
    {
        var goOn = view.GetAllBelow<Button>(inactive: true).First(button => button.TakesEnter);
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
    }
}
