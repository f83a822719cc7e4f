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

/// <summary>What was won is shown, and is the player's once, however he closes the windows.</summary>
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

    /// <summary>What can tell more of itself does so at a press; the others stay to be seen.</summary>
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

    /// <summary>The profile that was fetched while the window stood there knows of it.</summary>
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

    /// <summary>With the gift the tank was full, and nothing came by itself any more.</summary>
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

    /// <summary>The score of a letter may lead over several ranks, each with its gifts and its medal.</summary>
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

    /// <summary>Whoever hands the crate out.</summary>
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

    /// <summary>Taking them, or closing the window, gives them once.</summary>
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

    /// <summary>Whatever the week gives, a bundle or a kind of pay once more, the server gives the same as the window shows, once. It is
    /// the battle's week that counts, when the next one has begun before he is home.</summary>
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
        // He has closed the game over his results, and begins anew.
        Profile.CopyPendingNotices(null);
        var (before, window) = (Worth(Kept()), Manager.Take<RewardsWindow>());

        // Another reward is on top of it.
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

        static (int, int, int, int, int) Worth(UserProfile user) =>
            (user.softCurrency, user.luckyTicket, user.techTreePoints, user.energy, user.duroz!.Sum(tank => tank.techTreePoints));
    }

    /// <summary>The banner calls those whom the server pays.</summary>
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

        // Closing it instead loses nothing.
        Manager.Escape();
        Frames(30, 0.02);
        Assert.Equal((silver + 120, true), (Profile.SoftCurrency, Manager.IsOnTop(view)));
        LookAt(view);
        Assert.Equal(1, Manager.Count);
    }

    /// <summary>He has bought it with a battle's results. It waits for him at home, and its silver is his already.</summary>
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

    /// <summary>However he closes them: each bundle is given once, and the crates come once.</summary>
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

    /// <summary>What he can't keep is told, as elsewhere.</summary>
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

    /// <summary>Nobody leaves before he has seen everything; then a touch leads to the next crate, and from the last one back.</summary>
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

    /// <summary>Waits until all of it is there, and goes on.</summary>
    private void LookAt(ChestOpeningView view)
    {
        var goOn = view.GetAllBelow<Button>(inactive: true).First(button => button.TakesEnter);
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
    }
}
