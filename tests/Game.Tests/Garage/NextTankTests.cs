using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Garage;

public sealed class NextTankTests : WindowTest
{
    /// <summary>Of the next tier the one that fights like his own; with one of the last tier, the best that he lacks.</summary>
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

    /// <summary>The bar is full for who has more than enough, and nothing of it is lost.</summary>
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

    /// <summary>Missions send him into battle in other tanks, too.</summary>
    [Fact]
    public void AnotherTankForOneBattleChangesNoPlans()
    {
        Own(static tank => tank.Name is "Squall" or "Briar");
        Change(static player => player.User.activeTankId = player.Data.Tanks.First(static tank => tank.Name == "Briar").UniqueId);
        Fetch();
        Assert.Equal(("Briar", "Zephyr"), (Profile.EquippedTank!.Data.Name, NextTank.Of(Profile)!.Tank.Name));
    }

    /// <summary>Silver for what his rank doesn't open yet is no news to him: first it takes score.</summary>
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
