using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// What is bought and equipped, from the game's question to what the account holds afterwards.
public sealed class BuyingTests : AccountServerTest
{
    private static TankData Thistle => Named(Data.Tanks, "Thistle");

    [Fact]
    public void ATankIsBoughtOnceAndDrivenAtOnce()
    {
        SignIn();
        var (gnat, nettle) = (Named(Data.Tanks, "Gnat"), Named(Data.Tanks, "Nettle"));
        Change(player => player.User.softCurrency = 300);
        Assert.NotNull(Result(Client.BuyTank(gnat.UniqueId, Store.Currency.Soft)));
        Assert.Null(Result(Client.BuyTank(gnat.UniqueId, Store.Currency.Soft)));
        // Neither his rank nor his money are enough for this one, and what is sold for silver isn't sold for gold.
        Assert.Null(Result(Client.BuyTank(nettle.UniqueId, Store.Currency.Soft)));
        Assert.Null(Result(Client.BuyTank(Named(Data.Tanks, "Boulder").UniqueId, Store.Currency.FreeIap)));
        Fetch();
        Assert.Equal((300 - 240, "Gnat", 2), (Profile.SoftCurrency, Profile.EquippedTank!.Name, Profile.Inventory.OfType<TankData.Item>().Count()));
        Client.EquipTank(Thistle.UniqueId);
        Client.EquipTank(nettle.UniqueId);
        Settle();
        Assert.Equal((Thistle.UniqueId, 4), (Kept().activeTankId, Resyncs));
    }

    /// An upgrade that takes its time is claimed when it is ready, or earlier for gold; a claim whose answer got lost may come
    /// again.
    [Fact]
    public void AnUpgradeIsBuiltAndClaimedOnce()
    {
        SignIn();
        var rampart = Named(Data.Tanks, "Rampart");
        var last = rampart.Parts.Muzzle[rampart.Parts.Muzzle.Count];
        Change(player =>
        {
            player.AddTank(rampart.UniqueId, new() { muzzle = rampart.Parts.Muzzle.Count - 1 });
            (player.User.softCurrency, player.User.hardCurrency) = (last.BaseStoreInfo.SoftCurrency.Value, 10);
        });
        Assert.Null(Result(Client.BuyTankUpgrade(rampart.Parts.Turret[2].UniqueId, Store.Currency.Soft)));
        var order = Result(Client.BuyTankUpgrade(last.UniqueId, Store.Currency.Soft))!;
        Assert.Equal(0, Kept().softCurrency);
        Fetch();
        var pending = Assert.Single(Profile.Orders);
        Assert.Equal((order.orderId, last.BaseStoreInfo.DeliveryTime), (pending.UniqueId, pending.DeliverTime - pending.BoughtTime));

        Time.Offset += TimeSpan.FromSeconds(60);
        for (var i = 0; i < 2; i++)
            Client.ClaimOrder(pending, App.ServerTime);
        Settle();
        var kept = Kept();
        // A minute of waiting was left: 0.005 gold a second.
        Assert.Equal((10 - 1, 0, 1), (kept.hardCurrency, kept.pendingOrders!.Count, Resyncs));
        Assert.Equal(rampart.Parts.Muzzle.Count, kept.duroz!.Find(tank => tank.tankId == rampart.UniqueId)!.partsLevels!.muzzle);
    }

    [Fact]
    public void TheTankLearnsFromItsOwnPointsFirst()
    {
        SignIn();
        var nodes = Thistle.TechTreeInfo.AllNodes;
        var (root, step, skill) = (nodes[0], nodes[1], nodes.First(node => node.Skill != null));
        var price = new[] { root, step, skill }.Sum(node => node.BaseStoreInfo.TechPoints.Value);
        Change(player => (player.Tanks[0].techTreePoints, player.User.techTreePoints) = (price - 5, 10));
        Assert.Null(Result(Client.BuyTechUpgrade(step.UniqueId, Store.Currency.TechPoints)));
        foreach (var node in new[] { root, step, skill })
            Assert.NotNull(Result(Client.BuyTechUpgrade(node.UniqueId, Store.Currency.TechPoints)));
        var kept = Kept();
        Assert.Equal((0, 5, (UniqueId?)skill.UniqueId), (kept.duroz![0].techTreePoints, kept.techTreePoints, kept.duroz[0].techSkill));
        Client.DeselectTechUpgrade(Thistle.UniqueId);
        Client.SelectTechUpgrade(step.UniqueId);
        Settle();
        Assert.Equal((null, 2), (Kept().duroz![0].techSkill, Resyncs));
    }

    [Fact]
    public void PacksGrantWhatTheyHoldAsOftenAsTheyAreSold()
    {
        SignIn();
        var (silver, shells, vip) = (Named(Data.Packs, "Silver 1"), Named(Data.Packs, "Fire Shells"), Named(Data.Packs, "7 Days of VIP"));
        Change(player => (player.User.hardCurrency, player.User.softCurrency) = (500, 4));
        Assert.NotNull(Result(Client.BuyPack(silver.UniqueId, Store.Currency.Hard)));
        Assert.Null(Result(Client.BuyPack(silver.UniqueId, Store.Currency.Hard)));
        Assert.Null(Result(Client.BuyPack(shells.UniqueId, Store.Currency.Soft, count: -1)));
        Assert.NotNull(Result(Client.BuyPack(shells.UniqueId, Store.Currency.Soft)));
        Assert.NotNull(Result(Client.BuyPack(vip.UniqueId, Store.Currency.Hard)));
        Fetch();
        // The shells cost 4 silver to somebody whose best tank is of tier 1.
        Assert.Equal((1000, 500 - 40 - 250, true, 70), (Profile.SoftCurrency, Profile.HardCurrency, Profile.HasVip, Profile.VipPoints));
        Assert.Equal(10, Kept().ammoCollection![Named(Data.Ammo, "Fire").UniqueId]);
    }

    /// The VIP levels that his points pass bring crates, which are opened for him.
    [Fact]
    public void EachVipLevelBringsItsPackOnce()
    {
        SignIn();
        Change(player => player.AddVipPoints(Data.VipLevels[2].VipPointsNeeded));
        var kept = Change(player => player.AddVipPoints(1));
        Assert.True(kept.hardCurrency >= 20 + 30);
        Assert.Equal(Data.Chests.Where(c => c.Name is "Silver Crate" or "Gold Crate").Sum(c => c.NCards), kept.cardCollection!.Values.Sum());
        Assert.NotEqual(default, kept.activeCouponId);
    }

    [Fact]
    public void WhatIsKeptInTheInventoryIsUsedUp()
    {
        SignIn();
        var (decal, fuel) = (Data.Decals[1], Data.UnlimitedEnergyPacks[0]);
        Change(player => player.Grant(new Email.Annex { decals = [decal.UniqueId], unlimitedEnergies = [fuel.UniqueId, fuel.UniqueId] }));
        Assert.True(Result(Client.GetInventory()));
        foreach (var item in Profile.ConsumableInventory.ToList())
        {
            Assert.True(Result(Client.ConsumeInventoryItem(item.id)));
            Assert.False(Result(Client.ConsumeInventoryItem(item.id)));
        }
        Assert.Equal(decal.UniqueId, Profile.EquippedDecal!.UniqueId);
        Assert.Equal(App.ServerTime + (2 * fuel.Duration), Profile.FreeEnergyEndingDate, TimeSpan.FromSeconds(10));
        Assert.Equal((Profile.FreeEnergyEndingDate, 0), (Kept().freeEnergyEndingDate, Kept().inventoryItems!.Count));
    }

    [Fact]
    public void NobodyPlaysACardMoreOftenThanHeHasIt()
    {
        SignIn();
        var (drone, shield) = (Named(Data.Cards, "Drone"), Named(Data.Cards, "Shield"));
        Change(player =>
        {
            player.AddCards(drone.UniqueId, 1);
            player.AddCards(shield.UniqueId, 2);
        });
        Assert.True(Result(Client.BuildDeck([shield, null, shield])));
        Assert.False(Result(Client.BuildDeck([drone, null, drone])));
        Assert.False(Result(Client.BuildDeck([drone, null])));
        Assert.Equal([shield.UniqueId, null, shield.UniqueId], Kept().battleDeck!);
    }

    private static T Named<T>(IEnumerable<T> records, string name)
        where T : INamed =>
        records.First(record => record.Name == name);
}
