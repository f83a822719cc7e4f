/*
 * Checks the rules by which the local profile accepts purchases and books what they bring. Each
 * test signs in to a run of its own, builds packs, orders or coupons from data records, and then
 * either asks for the reason of a refusal through RefusalOf or claims the item and reads the
 * inventory, tanks, orders and events. Time moves only where a test passes it, which makes the
 * expiry times of coupons exact.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Shop;

public class BuyingTests
{
    [Fact]
    public void RefusesWhatTheInventoryCannotTake()
    {
        using var run = new SignedIn();
        var ammo = run.Data.Ammo.First(a => a.Name == "Fire");
        // The limit leaves room for eight more, so the plain pack of five still fits.
        ammo.Limit = run.Profile.Inventory.GetAmount(ammo.CreateItem()) + 8;
        var money = new CurrencyFactoryData();
        var pack = SignedIn.Pack("""{ "_category": "Ammo" }""", money, new AmmoFactoryData { Ammo = ammo, Amount = 5 }).CreatePackItem();
        Assert.Null(RefusalOf(run, pack));

        // The activity doubles the amount to ten, and only eight fit.
        run.Profile.ActivityLogs = new ActivityLogs { activityLogs = [] };
        App.ActivityData.doubleActivity = new() { ammo = true, ammoStartDate = "2026-01-01", ammoEndDate = "2026-01-02" };
        // Store is static, so the purchase is set just for this check and cleared right after it.
        Store.CurrentBuyable = pack;
        Assert.Equal(LocalProfile.CantBuyReason.AlreadyOnInventory, RefusalOf(run, pack));
        Store.CurrentBuyable = null;

        Assert.Equal(LocalProfile.CantBuyReason.AlreadyOnInventory, RefusalOf(run, run.Profile.EquippedTank!));
        // An unowned tank of tier 2 can be bought, while one of tier 9 is still locked by rank.
        Assert.Null(RefusalOf(run, run.Data.Duroz.First(tank => tank.Tier == 2 && !run.Profile.HasTank(tank)).CreateItem()));
        Assert.Equal(
            LocalProfile.CantBuyReason.BuyableRankLocked, RefusalOf(run, run.Data.Duroz.First(tank => tank.Tier == 9).CreateItem()));
    }

    [Fact]
    public void UpgradesOnePartOfATankAtATime()
    {
        using var run = new SignedIn();
        var tank = run.Profile.EquippedTank!;
        var turret = tank.GetBuyablePartUpgrade(TankData.PartName.Turret, 0);
        var order = new Store.Order(tank.GetBuyablePartUpgrade(TankData.PartName.Engine, 0), Store.Currency.Soft, null, false);
        run.Profile.Orders.Add(order);

        // The open engine order blocks another part of the same tank. It doesn't block the same
        // engine upgrade, the tech tree or a part of another tank, as the next checks show.
        Assert.Equal(LocalProfile.CantBuyReason.TankBusy, RefusalOf(run, turret));
        Assert.Null(RefusalOf(run, tank.GetBuyablePartUpgrade(TankData.PartName.Engine, 0)));
        Assert.Null(RefusalOf(run, tank.GetBuyableTechTreeUpgrade(tank.UpgradableTechTreeNodes.First())));
        Assert.Null(RefusalOf(
            run, run.Profile.Inventory.OfType<TankData.Item>().First(t => t != tank).GetBuyablePartUpgrade(TankData.PartName.Turret, 0)));
        // From here on the order no longer occupies the tank, though it is still in the profile's
        // list.
        order.WillClaim(run.Now);
        Assert.Null(RefusalOf(run, turret));
    }

    [Fact]
    public void ATankPackRaisesWhatItNamesAndClosesOvertakenOrders()
    {
        using var run = new SignedIn();
        var tank = run.Profile.EquippedTank!;
        var levels = tank.PartsUpgrades;
        // Builds the upgrade directly, so that a test can order levels that aren't next in turn.
        Store.Order Order(TankData.PartName part, int level)
        {
            var order = new Store.Order(new TankData.Item.BuyablePartUpgrade(tank, part, level), Store.Currency.Soft, null, false);
            run.Profile.Orders.Add(order);
            return order;
        }
        var (three, five, engine) =
            (Order(TankData.PartName.Turret, 3), Order(TankData.PartName.Turret, 5), Order(TankData.PartName.Engine, 3));
        // The levels stand in the order muzzle, turret, chassis, track, engine. A level counts
        // only where it is above the tank's own: the turret rises to 4, the engine stays at 2
        // although the pack names 1, and zeros change nothing.
        var pack = SignedIn.Pack("{}", new TankUpgradeFactoryData { Info = new(tank.Data, new(0, 4, 0, 0, 1), null, null) })
            .CreatePackItem();

        Assert.Null(RefusalOf(run, pack));
        run.Profile.Claim(pack);
        Assert.Equal((2, 4, 2, 1, 2), (levels.Muzzle, levels.Turret, levels.Chassis, levels.Track, levels.Engine));
        // Turret level 3 is overtaken by the new level 4, so its order is closed. Turret level 5
        // and engine level 3 are still ahead, so their orders stay open.
        Assert.Equal(
            [Store.OrderState.Claimed, Store.OrderState.RequestAck, Store.OrderState.RequestAck],
            new[] { three, five, engine }.Select(o => o.State));
        // A second pack would raise nothing, which is refused as OutOfLevel; without the tank, the
        // reason is DontHaveTank instead.
        Assert.Equal(LocalProfile.CantBuyReason.OutOfLevel, RefusalOf(run, pack));
        run.Profile.Inventory.RemoveAll(tank);
        Assert.Equal(LocalProfile.CantBuyReason.DontHaveTank, RefusalOf(run, pack));
    }

    [Fact]
    public void APackBringsATankAtOnceAndCustomsByTheServer()
    {
        using var run = new SignedIn();
        var tank = run.Data.Duroz.First(t => t.Tier == 1 && !run.Profile.HasTank(t));
        var decal = run.Data.TankDecals.First(d => d.UniqueId != run.Profile.EquippedDecal!.UniqueId);
        var events = new List<string>();
        run.Profile.TankPurchased += () => events.Add("purchased");
        run.Profile.TankPurchasedWithItem += item => events.Add(item.Name);
        run.Profile.EquippedTankChangedLog += (old, now) => events.Add($"{old?.Name}>{now?.Name}");

        // The decal is in the pack twice, before and after the tank, yet a single inventory
        // request must result.
        run.Profile.Claim(SignedIn.Pack(
            "{}", new TankCustomsFactoryData { TankCustomsData = decal }, new TankFactoryData { Info = new(tank, default, null, null) },
            new TankCustomsFactoryData { TankCustomsData = decal }).CreatePackItem());
        // The order matters: the new tank is equipped before the two purchase events are raised.
        Assert.Equal([$"Hawthorn>{tank.Name}", "purchased", tank.Name], events);
        Assert.Equal((false, "inventory"), (run.Profile.Inventory.Contains(decal.CreateItem()), Assert.Single(run.Requests)));

        // Claimed by itself and not in a pack, the decal is equipped at once and needs no request,
        // so the count stays at 1.
        run.Profile.Claim(decal.CreateItem());
        Assert.Equal((decal, 1), (run.Profile.EquippedDecal!.Data, run.Requests.Count));
    }

    [Fact]
    public void AnAmmoActivityDoublesPacksButNotCards()
    {
        using var run = new SignedIn();
        run.Profile.ActivityLogs = new ActivityLogs { activityLogs = [] };
        App.ActivityData.doubleActivity = new() { ammo = true, ammoStartDate = "2026-01-01", ammoEndDate = "2026-01-02" };
        var (fire, drone) = (run.Data.Ammo.First(a => a.Name == "Fire"), run.Data.PowerUpCards.First(c => c.Name == "Drone"));
        var pack = SignedIn.Pack(
            """{ "_category": "Ammo" }""",
            new AmmoFactoryData { Ammo = fire, Amount = 5 }, new PowerUpCardFactoryData { PowerUpCardData = drone, Amount = 3 });

        // Five rounds become ten, while the three cards stay three. With the 10 rounds and 6 cards
        // held at the start, that makes 20 and 9.
        run.ClaimByStore(pack.CreatePackItem());
        Assert.Equal((20, 9), (run.Profile.Inventory.GetAmount(fire.CreateItem()), run.Profile.Inventory.GetAmount(drone.CreateItem())));
    }

    [Fact]
    public void ATechNodeIsEquippedWhereNoneIs()
    {
        using var run = new SignedIn();
        var tank = run.Data.Duroz.First(t => t.Tier == 3 && !run.Profile.HasTank(t)).CreateItem();
        run.Profile.Inventory.Add(tank, false);
        // Claims run from the root outwards. OrderBy is stable, so the check below sees nodes of
        // equal depth in the same order.
        foreach (var node in tank.TechTreeInfo.AllNodes.OrderBy(node => node.Depth))
            run.Profile.Claim(tank.GetBuyableTechTreeUpgrade(node));

        // The first node with a skill fills the empty place, and later ones don't push it out.
        Assert.Equal(tank.TechTreeInfo.AllNodes.OrderBy(node => node.Depth).First(node => node.Skill != null), tank.EquippedTechNode);
    }

    [Fact]
    public void CouponsTakeTheirTurns()
    {
        using var run = new SignedIn();
        PackCouponData Coupon() => SignedIn.Record<PackCouponData>("""{ "_expirationHours": 24 }""");
        var (first, second, third) = (Coupon().CreateItem(), Coupon().CreateItem(), Coupon().CreateItem());
        foreach (var coupon in new[] { first, second, third })
            run.Profile.Claim(
                SignedIn.Pack("{}", new PackCouponFactoryData { PackCouponData = (PackCouponData)coupon.Data }).CreatePackItem());
        // The first coupon becomes active and the other two wait.
        var active = run.Profile.DiscountCoupon!;
        Assert.Equal((first.Data, run.Now.AddHours(24), 2), (active.Data, active.ExpireTime, run.Profile.PendingDiscountCoupons.Count));

        // Waiting coupons run one after another: the first until hour 24, the second until 48, the
        // third until 72. At hour 54 the second is skipped as expired, and the third has 18 hours
        // left. The queue is empty after that.
        run.Pass(TimeSpan.FromHours(54));
        var next = run.Profile.PendingDiscountCoupons.DequeNextValid(run.Now, run.Profile.DiscountCoupon);
        Assert.Equal(run.Now.AddHours(18), next!.ExpireTime);
        Assert.Null(run.Profile.PendingDiscountCoupons.DequeNextValid(run.Now, null));
    }

    [Fact]
    public void ARewardCouponGivesWayWhenItsTimeIsOver()
    {
        using var run = new SignedIn();
        var data = SignedIn.Record<HcRewardCouponData>("""{ "_expirationHours": 2, "_hcReward": 30 }""");
        var factory = new HcRewardCouponFactoryData { HcRewardCouponData = data };
        // Both coupons come from one pack and last two hours each, the second from hour 2 to hour
        // 4.
        run.Profile.Claim(SignedIn.Pack("{}", factory, factory).CreatePackItem());
        var first = run.Profile.HcRewardCoupon;
        run.Pass(TimeSpan.FromHours(3));
        // Update makes the change: at hour 3 the second coupon takes over with one hour left, and
        // at hour 6 none remains.
        run.Profile.Update();
        Assert.True(run.Profile.HcRewardCoupon is { Reward.HardCurrency: 30 } second && second != first);
        Assert.Equal(run.Now.AddHours(1), run.Profile.HcRewardCoupon.ExpireTime);
        run.Pass(TimeSpan.FromHours(3));
        run.Profile.Update();
        Assert.Null(run.Profile.HcRewardCoupon);
    }

    [Fact]
    public void TokensAreAddedAndSpent()
    {
        using var run = new SignedIn();
        var blueprint = run.Data.TankTokenDatas.First(token => token.Name == "Blueprint").UniqueId;
        // The amount given is a change, not a new total: the two tokens held at the start become 5
        // and then 1.
        Assert.True(run.Profile.SetTokenDataAmount(blueprint, 3) && run.Profile.SetTokenDataAmount(blueprint, -4));
        // Taking two from the one that is left would go below zero, and the other id belongs to no
        // known token. Both are refused and change nothing.
        Assert.False(run.Profile.SetTokenDataAmount(blueprint, -2) || run.Profile.SetTokenDataAmount(UniqueId.Generate(), 1));
        Assert.Equal(1, run.Profile.GetTokenDataAmount(blueprint));
    }

    /// <summary>
    /// Null means that the purchase is allowed. Each call also checks that the returned flag and
    /// the reason agree.
    /// </summary>
    private static LocalProfile.CantBuyReason? RefusalOf(SignedIn run, Store.IBuyable buyable)
    {
        var can = run.Profile.CanBuy(buyable, out var reason);
        Assert.Equal(can, reason == null);
        return (LocalProfile.CantBuyReason?)reason;
    }
}
