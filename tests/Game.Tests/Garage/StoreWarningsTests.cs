/*
 * Records the events of StoreWarningsController as short texts and checks which of them follow
 * from changes to money, VIP status and orders. The constructor initialises the store with the
 * profile of a signed-in player and then subscribes, so each handler adds a line to one shared
 * list in the order of the events. Tests clear that list after their set-up or filter it by text,
 * because one change can raise several kinds of events.
 */
using Duskroll.Data;
using Duskroll.Engine.Objects;
using Duskroll.Garage;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Garage;

/// <summary>Events for the badges on the garage's buttons.</summary>
public sealed class StoreWarningsTests : IDisposable
{
    private readonly SignedIn _run = new();
    /// <summary>
    /// Starts empty for each case, since xUnit creates the class anew. The tests match these texts
    /// literally, so the handlers' wording must stay in step with them.
    /// </summary>
    private readonly List<string> _told = [];

    public StoreWarningsTests()
    {
        Store.Initialize(_run.Profile, [], null);
        var warnings = StoreWarningsController.Current;
        warnings.UpgradeDelivered += part => _told.Add($"delivered {part}");
        warnings.UpgradeClaimed += part => _told.Add($"claimed {part}");
        warnings.CanBuyUpgrade += part => _told.Add($"buy {part}");
        warnings.CantBuyAnyUpgrade += () => _told.Add("buy no part");
        warnings.CanBuyTank += () => _told.Add("buy tank");
        warnings.CantBuyTank += () => _told.Add("buy no tank");
        warnings.UpgradesArrived += count => _told.Add($"{count} parts");
        warnings.DurozArrived += count => _told.Add($"{count} tanks");
        warnings.CustomsArrived += count => _told.Add($"{count} customs");
    }

    private static Store Store => App.Store;

    public void Dispose() => _run.Dispose();

    /// <summary>Affordable items are announced when the player's money changes, but not to beginners.</summary>
    [Theory]
    [InlineData(0, 2, "buy no part", "buy no tank")]
    [InlineData(10_000_000, 2, "buy Turret", "buy tank")]
    [InlineData(10_000_000, 1)]
    public void WhatCanBePaidIsToldWhenTheMoneyChanges(int silver, int battles, params string[] told)
    {
        // Without gold, silver alone decides what can be paid.
        _run.Profile.HardCurrency = 0;
        _run.Profile.Stats = _run.Profile.Stats with { Battles = battles };
        // Cleared after the set-up, so that what is compared comes from the change of silver
        // below.
        _told.Clear();
        _run.Profile.SoftCurrency = silver;
        // With one battle no texts are given, so the expected list is empty despite 10,000,000
        // silver; two battles are enough. The order counts too: the part is told before the tank.
        Assert.Equal(told, _told.Where(static told => told is "buy no part" or "buy Turret" or "buy tank" or "buy no tank"));
    }

    /// <summary>A tank that only VIPs can buy isn't announced to others, however much gold they have.</summary>
    [Fact]
    public void ATankForVipsIsToldToVips()
    {
        var tank = GameData.Current.Tanks.First(tank => tank.RequiresPremium && !_run.Profile.HasTank(tank));
        // Battles and score meet the other conditions, which leaves VIP status as the difference
        // between the two checks.
        _run.Profile.Stats = _run.Profile.Stats with { Battles = 2, Score = tank.UnlockedRank!.ScoreNeeded };
        (_run.Profile.SoftCurrency, _run.Profile.VipEndingDate) = (0, default);
        _run.Profile.HardCurrency = tank.BaseStoreInfo.HardCurrency.Value;
        Assert.Equal("buy no tank", LastOfTanks());
        _run.Profile.VipEndingDate = _run.Now.AddDays(1);
        // No money changes after the VIP date is set, so showing the screen is what makes the
        // controller look again.
        StoreWarningsController.Current.OnScreenShown();
        Assert.Equal("buy tank", LastOfTanks());

        string? LastOfTanks() => _told.FindLast(static told => told is "buy tank" or "buy no tank");
    }

    /// <summary>Only parts for the tank in use are announced: once when they are ready, and once when they are collected.</summary>
    [Fact]
    public void WhatArrivedWaitsToBeTaken()
    {
        var own = _run.Profile.EquippedTank!;
        var other = _run.Profile.Inventory.OfType<TankData.Item>().First(tank => tank != own);
        var (turret, engine) =
            (Order(own.GetBuyablePartUpgrade(TankData.PartName.Turret, 0)), Order(
                other.GetBuyablePartUpgrade(TankData.PartName.Engine, 0)));
        // The engine belongs to the tank that isn't in use, so its delivery isn't named and the
        // number of parts stays 0.
        engine.Deliver();
        Assert.Equal(["0 parts", "0 tanks", "0 customs"], Arrivals());
        turret.Deliver();
        Assert.Equal(["delivered Turret", "1 parts", "0 tanks", "0 customs"], Arrivals());
        Store.ClaimOrder(turret);
        Assert.Contains("claimed Turret", _told);
        // The last count is taken, as earlier ones may be in the list. "buy no part" doesn't end
        // with "parts" and so isn't matched.
        Assert.Equal("0 parts", _told.FindLast(static told => told.EndsWith("parts", StringComparison.Ordinal)));

        // Adds an order whose times are all the present moment. The test itself calls Deliver and
        // so chooses when it arrives.
        Store.Order Order(Store.IBuyable buyable)
        {
            var order = new Store.Order(buyable, _run.Now, _run.Now, _run.Now, null);
            _run.Profile.Orders.Add(order);
            return order;
        }

        // Returns what was told since the last call, without the news about affordable items, and
        // empties the list for the next step.
        List<string> Arrivals()
        {
            var told = _told.Where(static told => !told.StartsWith("buy", StringComparison.Ordinal)).ToList();
            _told.Clear();
            return told;
        }
    }
}
