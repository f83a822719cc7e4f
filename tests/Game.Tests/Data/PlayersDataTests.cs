using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Data;

/// <summary>Records whose values depend on the player's profile.</summary>
public sealed class PlayersDataTests : IDisposable
{
    private readonly SignedIn _run = new(filled: false);

    public void Dispose() => _run.Dispose();

    [Fact]
    public void VipBattlesCostLessButNeverLessThanNothing()
    {
        var mode = GameData.Current.Modes[0];
        mode.EnergyCost = 5;
        _run.Profile.VipEndingDate = _run.Now.AddDays(-1);
        Assert.Equal(5, mode.EnergyCost);
        _run.Profile.VipEndingDate = _run.Now.AddDays(1);
        _run.Profile.VipLevel!.EnergyDiscountPerBattle = 2;
        Assert.Equal(3, mode.EnergyCost);
        _run.Profile.VipLevel.EnergyDiscountPerBattle = 8;
        Assert.Equal(0, mode.EnergyCost);
    }

    [Fact]
    public void ARunningSaleLowersTheTokensOfATank()
    {
        var tank = GameData.Current.Tanks.First(t => t.RequiresMilitaryToken);
        tank.RequireMilitaryNumber = 99;
        Assert.Equal(99, tank.RequireMilitaryNumber);
        _run.Profile.ActivityLogs = new ActivityLogs { activityLogs = [] };
        App.ActivityData.tankDiscountActivity = new Metagame.ItemDiscountActivity
        {
            discount = 0.5f,
            startDate = _run.Now.AddDays(-1).ToString("O"),
            endDate = _run.Now.AddDays(1).ToString("O"),
            payerType = "all",
        };
        Assert.Equal((50, 99), (tank.RequireMilitaryNumber, tank.OriginalRequireMilitaryNumber));
    }

    [Fact]
    public void WhatTheServerWritesOverARecordMayNameOthers()
    {
        var (ammo, skill) = (GameData.Current.Ammo.First(a => a.AmmoSkill == null), GameData.Current.Skills[0]);
        ammo.Overwrite(new SimpleJsonOverride($$"""{ "_skillData": "{{skill.UniqueId}}" }"""));
        Assert.Same(skill, ammo.AmmoSkill);
    }

    [Fact]
    public void TokensAreAddedToThoseThatThePlayerHolds()
    {
        var token = GameData.Current.Tokens[0];
        Assert.NotSame(token.GetItem(), token.GetItem());
        var held = token.CreateItem();
        _run.Profile.Inventory.Add(held, init: true);
        Assert.Same(held, new TokenFactoryData { TokenData = token, Amount = 3 }.GetClaimables().Cast<Inventory.IItemPack>().Single().Item);
    }

    [Fact]
    public void WhatIsRentedStaysValidAfterItsSale()
    {
        var pattern = GameData.Current.Patterns[0];
        Assert.True(pattern.IsValid);
        (pattern.StartDateStr, pattern.EndDateStr) = ("2019-01-01 00:00:00", "2019-02-01 00:00:00");
        Assert.Equal((true, false), (pattern.IsLimitedTimeOffer, pattern.IsValid));
        var item = pattern.CreatePatternItem();
        _run.Profile.Inventory.Add(item, init: true);
        Assert.Equal((true, 2), (pattern.IsValid, item.Limit));
        Assert.Equal([item], item.Claimables);
    }
}
