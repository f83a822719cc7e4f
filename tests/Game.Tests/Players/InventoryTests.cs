/*
 * Checks what an inventory accepts, gives back and reports, and how equipment, rental times and
 * server requests follow from it. Each test signs in a player of its own, subscribes to the events
 * it cares about and compares them with the state left behind. The order matters: a handler added
 * after the preparation doesn't count it. Tests that need a known amount of something start with
 * filled: false, and those about equipment use the filled profile.
 */
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Players;

public class InventoryTests
{
    /// <summary>
    /// Add succeeds if at least part of the amount fits: 8 + 5 is cut to 10 and still counts as
    /// taken. Only a stack that is already full refuses, and then no event is raised. One call
    /// raises one event, whatever the amount.
    /// </summary>
    [Theory]
    [InlineData(8, 5, true, 10)]
    [InlineData(10, 1, false, 10)]
    [InlineData(9, 5, true, 10)]
    [InlineData(0, 3, true, 3)]
    public void HoldsUpToTheLimit(int held, int added, bool taken, int total)
    {
        using var run = new SignedIn(filled: false);
        var fire = run.Data.Ammo.First(ammo => ammo.Name == "Fire");
        fire.Limit = 10;
        var events = 0;
        run.Profile.Inventory.Set(fire.CreateItem(), held);
        run.Profile.Inventory.Added += _ => events++;

        Assert.Equal(
            (taken, total),
            (run.Profile.Inventory.Add(fire.CreateItem(), added, false), run.Profile.Inventory.GetAmount(fire.CreateItem())));
        Assert.Equal(taken ? 1 : 0, events);
    }

    [Fact]
    public void GivesOnlyWhatItHolds()
    {
        using var run = new SignedIn(filled: false);
        var inventory = run.Profile.Inventory;
        var (fire, smoke) =
            (run.Data.Ammo.First(ammo => ammo.Name == "Fire").CreateItem(), run.Data.Ammo.First(ammo => ammo.Name == "Smoke").CreateItem());
        inventory.Add(fire, 3, true);
        inventory.Add(smoke, 1, true);
        var removed = 0;
        inventory.Removed += _ => removed++;

        // A removal is all or nothing: asking for 4 of 3 takes none. A null item is refused with
        // false, while an amount of zero throws.
        Assert.False(inventory.Remove(fire, 4) || inventory.TryRemove(null, 1));
        Assert.Equal(
            "Amount must be greater than zero", Assert.Throws<ArgumentOutOfRangeException>(() => inventory.Remove(fire, 0)).Message);
        // RemoveWhere takes one piece of each matching entry and returns the number of entries:
        // fire goes from 3 to 2, smoke from 1 to none. Clear then reports the remaining fire once,
        // whatever its amount, which makes three events in all.
        Assert.Equal((2, 2, false), (inventory.RemoveWhere(_ => true), inventory.GetAmount(fire), inventory.Contains(smoke)));
        inventory.Clear();
        Assert.Equal((0, 3), (inventory.Count, removed));
    }

    [Fact]
    public void ANewTankIsEquippedBareAndARemovedOneTakenOff()
    {
        using var run = new SignedIn();
        var player = run.Profile;
        var former = player.EquippedTank!;
        var events = new List<string>();
        player.DecalChanged += () => events.Add("decal");
        player.PatternChanged += () => events.Add("pattern");
        player.EquippedTankChangedLog += (old, now) => events.Add($"{old?.Name}>{now?.Name}");
        // The tank must not be owned yet, since it is the arrival of a new one that equips it.
        var tank = run.Data.Duroz.First(t => t.Tier == 2 && !player.HasTank(t)).CreateItem();

        player.Inventory.Add(tank, false);
        Assert.Equal((null, null, null), (former.EquippedDecal, former.EquippedPattern, tank.EquippedDecal));
        player.EquippedDecal = player.Inventory.OfType<TankDecalData.Item>().First();
        // Removing the former tank raises nothing, as it is no longer equipped. Removing the
        // equipped one clears its decal first and then reports the change to no tank, so the
        // expected list ends with a decal and a tank entry.
        player.Inventory.RemoveAll(former);
        player.Inventory.RemoveAll(tank);
        Assert.Equal((null, null, UniqueId.Empty), (player.EquippedTank, player.EquippedDecal, player.EquippedTankId));
        Assert.Equal(["decal", "pattern", $"Hawthorn>{tank.Name}", "decal", "decal", $"{tank.Name}>"], events);

        // With no tank equipped, a new decal has nothing to go on and stays in the inventory.
        var decal = run.Data.TankDecals[3].CreateItem();
        player.Inventory.Add(decal, false);
        Assert.Null(player.EquippedDecal);
        player.EquippedTank = player.Inventory.OfType<TankData.Item>().First();
        player.EquippedDecal = (TankDecalData.Item)decal;
        // Equipping a tank by hand carries the decal over, unlike a newly added tank, which comes
        // bare.
        player.EquippedTank = player.Inventory.OfType<TankData.Item>().Last();
        Assert.Equal(decal, player.EquippedDecal);
    }

    [Fact]
    public void RentedThingsGoWhenTheirTimeIsOver()
    {
        using var run = new SignedIn();
        var player = run.Profile;
        // The bonus multiplies the rental time of 10 days by 1.5, which gives 15 with VIP and 10
        // without.
        player.VipLevel.CustomBonusTime = 1.5f;
        player.VipEndingDate = run.Now.AddDays(1);
        var decal = run.Data.TankDecals[3];
        decal.Duration = TimeSpan.FromDays(10);
        player.Inventory.Add(decal.CreateItem(), false);
        // The added decal is put on the equipped tank by itself, so its times can be read from
        // there.
        var item = player.EquippedDecal!;
        Assert.Equal((run.Now.AddDays(15), run.Now.AddDays(10), run.Now), (item.ExpireTime, item.ExpireTimeNoVip, item.BoughtTime));

        // Another decal of the same kind restarts the time of both.
        run.Pass(TimeSpan.FromDays(8));
        player.Inventory.Add(decal.CreateItem(), false);
        var expired = new List<object>();
        player.ItemExpired += gone => expired.Add(gone);
        // VIP ended after the first day, so the second decal, added on day 8, sets the end to day
        // 18 for both. This is exactly that moment, and the decals are still held; one second more
        // removes them.
        run.Pass(TimeSpan.FromDays(10));
        player.Update();
        Assert.Equal((0, 2), (expired.Count, player.Inventory.GetAmount(decal.CreateItem())));
        run.Pass(TimeSpan.FromSeconds(1));
        player.Update();
        player.Update();
        // Both pieces go with a single event, and the repeated update adds no other.
        Assert.Equal((1, null, false), (expired.Count, player.EquippedDecal, player.Inventory.Contains(decal.CreateItem())));
    }

    [Fact]
    public void FollowsEveryOwnedTank()
    {
        using var run = new SignedIn();
        var (equipped, other) = (run.Profile.EquippedTank!, run.Profile.Inventory.OfType<TankData.Item>().Last());
        var events = new List<string>();
        run.Profile.TankTechPointsChanged += tank => events.Add(tank.Name);
        run.Profile.TechPointsChanged += () => events.Add("points");
        run.Profile.EquippedTechNodeChanged += () => events.Add("node");
        // Even with this explicit call, a change to the other tank is told once and not twice.
        run.Profile.MonitorTankChanges(other);

        other.TechPoints += 5;
        equipped.TechPoints += 5;
        equipped.EquippedTechNode = null;
        run.Profile.Inventory.RemoveAll(other);
        other.TechPoints += 5;
        // TechPointsChanged is raised for the equipped tank only, so the other one leaves just its
        // name. Once removed from the inventory, a tank is no longer followed.
        Assert.Equal([other.Name, "Hawthorn", "points", "node"], events);
    }

    [Fact]
    public void TellsTheServerWhatTheAmmoSlotsHold()
    {
        using var run = new SignedIn();
        var smoke = run.Data.Ammo.First(ammo => ammo.Name == "Smoke");
        // The whole row is sent in one request, with an empty id for each empty slot, so that the
        // positions are kept.
        run.Profile.SetAmmoDataSlot([null, smoke, null]);
        Assert.Equal($"ammo {UniqueId.Empty},{smoke.UniqueId},{UniqueId.Empty}", Assert.Single(run.Requests));

        var slots = 0;
        run.Profile.EquippedPowerUpSlotChanged += () => slots++;
        run.Profile.BattleDeck = [.. run.Profile.BattleDeck!];
        run.Profile.SetPowerUpCardSlot(null, 1, false);
        run.Profile.BattleDeck = [.. run.Profile.BattleDeck!, null];
        // The three changes to the deck raise one event between them. An added null still takes up
        // a place, which makes four, and the deck continues to count as present.
        Assert.Equal((1, 4, true), (slots, run.Profile.BattleDeck!.Count, run.Profile.HasBattleDeck));
    }

    [Fact]
    public void ConsumablesAreListedByKindAndOnlyWhileTheyLast()
    {
        using var run = new SignedIn(filled: false);
        var consumables = run.Profile.ConsumableInventory;
        Assert.False(consumables.Enabled);
        UserProfile.InventoryItem Entry(UniqueId definition, int hours) => new()
        {
            type = UserProfile.InventoryItem.ConsumableType.Decal,
            id = UniqueId.Generate(),
            itemId = definition,
            expiresAt = run.Now.AddHours(hours),
        };
        var (hour, week) = (App.UnlimitedEnergyPacks[0], App.UnlimitedEnergyPacks[2]);
        var pattern = run.Data.TankPatterns[0];
        var changes = 0;
        consumables.InventoryChanged += () => changes++;

        // The listing leaves out the entry that expires right now and the one with an unknown
        // definition, though Count still includes both. As the entries share one type, the order
        // of energy packs before the pattern can't come from that field. The shorter pack precedes
        // the longer, and the whole bulk raises one event.
        consumables.AddBulk(
            [
                Entry(pattern.UniqueId, 1), Entry(week.UniqueId, 5), Entry(hour.UniqueId, 1), Entry(hour.UniqueId, 0),
                Entry(UniqueId.Generate(), 1),
            ]);
        Assert.Equal([hour.UniqueId, week.UniqueId, pattern.UniqueId], consumables.Select(item => item.itemId));
        Assert.Equal((5, 1, true, false), (consumables.Count, changes, consumables.Enabled, consumables.IsAnyTypeCountNull));
        // Two hours later only the pack with five hours is left. Count() goes through the listing
        // and so gives 1, unlike the Count property above.
        run.Pass(TimeSpan.FromHours(2));
        Assert.Equal((1, true), (consumables.Count(), consumables.IsAnyTypeCountNull));
    }
}
