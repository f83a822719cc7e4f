using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Garage;

public sealed class NextTankTests : WindowTest
{
    /// <summary>The next goal is a tank of the next tier with a similar style of fighting. Owners of the last tier get the best tank that
    /// they lack.</summary>
    [Theory]
    [InlineData("Squall", "Zephyr")]
    [InlineData("Boulder", "Anvil")]
    [InlineData("Vesper", null)]
    public void AboveHisBestTankLiesTheNext(string own, string? expected)
    {
        Own(tank => tank.Name == own);
        Change(player => player.User.softCurrency = 100);
        Fetch();
        var next = NextTank.Of(Profile)!;
        if (expected != null)
            Assert.Equal(
                (expected, null, 100, next.Tank.BaseStoreInfo.SoftCurrency.Value),
                (next.Tank.Name, next.Rank?.Name, next.Has, next.Needs));
        else
            Assert.Equal(GameData.Current.Tanks.Max(static tank => tank.Tier), next.Tank.Tier);
    }

    /// <summary>Only the part of the gain that was needed for the price is highlighted.</summary>
    [Theory]
    [InlineData(2146, 0, 0)]
    [InlineData(2146, 120, 0)]
    [InlineData(1750, 120, 0.04f)]
    [InlineData(850, 170, 0.1f)]
    public void WhatWasGainedIsSeenUpToThePrice(int silver, int gain, float seen)
    {
        var line = new NextTankLine();
        line.Show(new(GameData.Current.Tanks[0], null, silver, 1700), gain);
        Assert.Equal(seen, line.GetBelow<Meter>()!.Gain, 0.005f);
    }

    /// <summary>Equipping another tank, as some missions require, doesn't change the goal.</summary>
    [Fact]
    public void AnotherTankForOneBattleChangesNoPlans()
    {
        Own(static tank => tank.Name is "Squall" or "Briar");
        Change(static player => player.User.activeTankId = player.Data.Tanks.First(static tank => tank.Name == "Briar").UniqueId);
        Fetch();
        Assert.Equal(("Briar", "Zephyr"), (Profile.EquippedTank!.Data.Name, NextTank.Of(Profile)!.Tank.Name));
    }

    /// <summary>While the rank is too low, the goal shows the missing score instead of silver.</summary>
    [Fact]
    public void ARankThatIsMissingComesBeforeSilver()
    {
        Own(static tank => tank.Name == "Squall");
        var rank = GameData.Current.Tanks.First(static tank => tank.Name == "Zephyr").UnlockedRank!;
        var (former, score) = (GameData.Current.Ranks.GetPrev(rank)!.UniqueId, rank.ScoreNeeded - 1);
        Change(player => (player.User.rankId, player.User.totalScore) = (former, score));
        Fetch();
        var next = NextTank.Of(Profile)!;
        Assert.Equal((rank, score, rank.ScoreNeeded), (next.Rank, next.Has, next.Needs));
        Own(static tank => true);
        Assert.Null(NextTank.Of(Profile));
    }

    /// <summary>No silver buys a tank whose medal is missing.</summary>
    [Fact]
    public void ATankThatNeedsAMedalIsTheGoalOfItsHolders()
    {
        Own(static tank => tank.Name == "Dustdevil");
        Change(static player => player.User.medals = []);
        Fetch();
        Assert.Equal("Sunder", NextTank.Of(Profile)!.Tank.Name);
        Profile.AddMedal(App.Medals.First(static medal => medal.Name == "Night Watch").UniqueId);
        Assert.Equal("Nightfall", NextTank.Of(Profile)!.Tank.Name);
    }

    private void Own(Predicate<TankData> isOwned)
    {
        Change(player =>
        {
            player.Orders.Clear();
            player.User.duroz!.Clear();
            player.Grant(
                new Email.Annex { duroz = [.. player.Data.Tanks.Where(tank => isOwned(tank)).Select(static tank => tank.UniqueId)] });
            player.User.activeTankId = player.User.duroz[0].tankId;
        });
        Fetch();
    }
}
