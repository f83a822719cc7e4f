/*
 * Checks how items are spawned, fall, get collected and are sought by bots. Most tests use an
 * OfflineMatch with its bots stopped, so that nothing but the test moves tanks; one uses a real
 * room with two clients. Items come either from ItemTemplates.Spawn, which places a chosen type,
 * or from the map's LootSpawner, which draws one at random, so tests of loot repeat until a
 * fitting item appears. The spawn method tells parachute drops from the loot of destroyed tanks.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.View.Pickups;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Tests.Rooms;
using static Duskroll.Battle.Sim.Pickups.Item;

namespace Duskroll.Tests.Battle;

public sealed class PickupTests
{
    [Fact]
    public void WhatATankDrivesIntoIsItsOwn()
    {
        using var match = new OfflineMatch();
        match.StopBots();
        var (player, stats) = (match.Player, match.Player.UserProfile!.Stats);
        // Damaged first, so that the repair by the collected items can be seen.
        player.InflictDamage(300, match.Bots.First(), null);
        Assert.True(player.EnergyRatio < 1);
        var damage = player.CurrentAttributes.BaseDamage;
        var (score, teamScore) = (stats.Score, match.Manager.TeamScores[GameTeam.A]);
        // Each type is dropped right onto the player, who must have collected it within three
        // steps.
        foreach (var type in Enum.GetValues<ItemType>().Where(type => type != ItemType.None))
        {
            var item = ItemTemplates.Spawn(type, SpawnType.ParachuteDrop, player.Object.Position, Quaternion.Identity);
            match.Step(3);
            Assert.False(item.Exists());
            Assert.Equal(1, stats.GetCollected(type));
        }
        // Though every type was collected, the score rises by just one drop reward, for the player
        // and the team alike.
        var worth = player.UserProfile!.Profile.League.RewardDropScore;
        Assert.Equal((1, score + worth, teamScore + worth), (player.EnergyRatio, stats.Score, match.Manager.TeamScores[GameTeam.A]));
        var boost = match.Manager.PowerUps.First(data => data.ItemType == ItemType.DamagePowerUpItem);
        // The boosted damage is cut to a whole number, as the attribute is one.
        Assert.Equal((int)(damage * boost.AttributesChange.BaseDamage.Scale), player.CurrentAttributes.BaseDamage);
        // Runs 30 steps a second for one second longer than the boost lasts: 10 seconds of boost
        // would take 330 steps. The damage must then be back at its old value.
        match.Step((int)(30 * (boost.ActiveTime + 1)));
        Assert.Equal(damage, player.CurrentAttributes.BaseDamage);
    }

    /// <summary>After a month, the run's time as a float only changes four times a second.</summary>
    [Fact]
    public void ItemsTurnSmoothlyInARunOfAMonth()
    {
        var time = new ManualTime();
        using var host = new Host(time);
        // Puts the clock at 2,592,000 seconds by reflection, instead of running that long.
        typeof(Clock).GetProperty(nameof(Clock.Time))!.SetValue(host.Clock, TimeSpan.FromDays(30).TotalSeconds);
        var item = host.Scenes.Current.Add(new PickupLook
        {
            Model = new("Model"), HighlightEffect = new("Highlight"), SpawnerObject = new("Parachute"),
            PickedUpFeedback = new("Taken", static () => new SceneObject()),
        });
        var angles = new List<float>();
        for (var frame = 0; frame < 30; frame++)
        {
            time.Advance(1 / 60.0);
            host.Step();
            angles.Add(item.Model.LocalAngles.Y);
        }
        // 75 degrees a second make 1.25 degrees per frame at 60 frames a second. DeltaAngle keeps
        // the comparison right when the angle wraps around at 360.
        Assert.All(angles.Zip(angles.Skip(1)), static pair => Assert.Equal(75 / 60f, Maths.DeltaAngle(pair.First, pair.Second), 0.01f));
    }

    [Fact]
    public void ParachutesBringItemsToFreePlaces()
    {
        using var match = new OfflineMatch(play: "Team Battle at Old Harbour", isPlain: false);
        match.StopBots();
        var points = match.Host.Scenes.FindAll<ItemSpawnPoint>();
        // The map limits how many items may lie about at once; each type has a limit of its own
        // besides.
        var most = Utils.FindTypeTag<MapInfo>()!.MaxItems;
        // At the start the boosts lie there, and no bot collects them.
        Assert.Equal(
            [ItemType.DamagePowerUpItem, ItemType.FireRatePowerUpItem],
            match.Manager.GetAllSpawnedItems().Select(item => item.Type).Order());
        // An item at an offline point must have landed, and one at another point must not have. A
        // point without an item passes, as the fallback compares IsOffline with itself.
        Assert.All(points, point => Assert.Equal(point.IsOffline, point.Item?.HasLanded ?? point.IsOffline));
        var seen = new HashSet<Item>();
        // Looks at the items every ten steps until the battle ends and gathers all that were ever
        // seen, since many are gone by then.
        while (!match.Battle.IsOver)
        {
            match.Step(10);
            var items = match.Manager.GetAllSpawnedItems();
            seen.UnionWith(items);
            Assert.True(items.Count <= most, $"{items.Count} items lie about");
            Assert.All(
                items.GroupBy(item => item.Type),
                kind =>
                    Assert.True(kind.Count() <= GameData.Current.Pickups.Find(data => data.ItemType == kind.Key)!.MaxActiveSimultaneous));
        }
        Assert.True(seen.Count > 3, $"only {seen.Count} items came");
        // At least one item must have started high in the air and reached the ground, so
        // parachutes really brought some.
        Assert.Contains(seen, item => item.SpawnPosition.Y > 90 && item.HasLanded);
        // The end of the battle removes all items, including those still lying about.
        Assert.Empty(match.Manager.GetAllSpawnedItems());
        Assert.All(seen, item => Assert.False(item.Exists()));
    }

    // Loot flies towards the tank's destroyer, or to another side when a wall is in the way.
    [Theory]
    [InlineData(0, 0, 7)]
    [InlineData(1, 7, 0)]
    [InlineData(3, -7, 0)]
    [InlineData(4, float.NaN, 0)]
    public void LootFliesWhereItCanBeFetched(int walls, float x, float z)
    {
        using var match = new OfflineMatch();
        match.StopBots();
        var spawner = Utils.FindTypeTag<LootSpawner>()!;
        var place = new Vector3(40, 0, 25);
        // Walls are added 8 away from the place, turned by 90 degrees each: first at +Z, then +X,
        // -Z and -X. One wall therefore sends the loot to +X, three leave only -X, and four leave
        // no way at all.
        for (var i = 0; i < walls; i++)
        {
            var wall = new SceneObject("Wall")
            {
                Layer = Layers.Wall, Position = place + Maths.Euler(0, 90 * i, 0).Rotate(new Vector3(0, 1, 8)),
            };
            wall.Add(new BoxCollider { Size = new(2) });
            match.Host.Scenes.Current.Add(wall);
        }
        // One step brings the new walls into the physics before the spawner looks for a free way.
        match.Step();
        // A draw may leave no loot, so it is repeated until some appears, at most 40 times. A zero
        // direction, used without walls, counts as +Z.
        for (var tries = 0; tries < 40 && match.Manager.GetAllSpawnedItems()
            .All(item => item.SpawnMethod == SpawnType.ParachuteDrop); tries++)
            spawner.SpawnLoot(place, new Vector3(0, 0, walls == 0 ? 0 : 12));
        var loot = match.Manager.GetAllSpawnedItems().Where(item => item.SpawnMethod == SpawnType.TankDestructionDrop).ToList();
        // NaN marks the case in which no loot may appear.
        if (float.IsNaN(x))
            Assert.Empty(loot);
        else
            Assert.True(Vector3.Distance(Assert.Single(loot).Object.Position, place + new Vector3(x, 0, z)) < 0.01f);
    }

    [Fact]
    public void DestroyedTanksLeaveLootInItsProportions()
    {
        using var match = new OfflineMatch();
        var spawner = Utils.FindTypeTag<LootSpawner>()!;
        // The lookup below fails if a type was never drawn in 4000 tries.
        var drawn = Enumerable.Range(0, 4000).Select(_ => spawner.ChooseLoot().Type).CountBy(type => type).ToDictionary();
        var all = GameData.Current.Pickups.Sum(data => data.LootChance);
        // Chances are divided by their sum, so they needn't add up to 1. A share of 0.25 may come
        // out between 0.22 and 0.28, that is 880 to 1120 draws.
        Assert.All(GameData.Current.Pickups, data => Assert.Equal(data.LootChance / all, drawn[data.ItemType] / 4000f, 0.03f));
        match.StopBots();
        var killer = match.Player;
        // Not every destroyed tank leaves loot, so enemies are destroyed until one does. Making
        // each victim respawn at once keeps living enemies available.
        while (match.Manager.GetAllSpawnedItems().All(item => item.SpawnMethod == SpawnType.ParachuteDrop))
        {
            var victim = match.Bots.First(bot => bot.Team != killer.Team && bot.IsAlive);
            match.Kill(killer, victim);
            match.Step(2);
            victim.InstantRespawnTime();
            match.Step(2);
        }
    }

    [Fact]
    public void TanksAreDestroyedAlsoWhereThereIsNoLoot()
    {
        using var match = new OfflineMatch();
        match.StopBots();
        var spawner = Utils.FindTypeTag<LootSpawner>()!;
        // The spawner is off while the list is emptied and then comes back to a list without any
        // pickups.
        spawner.Enabled = false;
        GameData.Current.Pickups.Clear();
        spawner.Enabled = true;
        match.Step();
        var victim = match.Bots.First(bot => bot.Team != match.Player.Team);
        match.Kill(match.Player, victim);
        match.Step(2);
        // The kill and the death must be counted even though no loot could be chosen.
        Assert.Equal((1, 1), (match.Player.UserProfile!.Stats.Kills, victim.UserProfile!.Stats.Deaths));
        Assert.DoesNotContain(match.Manager.GetAllSpawnedItems(), item => item.SpawnMethod == SpawnType.TankDestructionDrop);
        victim.InstantRespawnTime();
        match.Step(2);
        Assert.True(victim.IsAlive);
    }

    // All clients see the same items, also those that join later. Only the player who collects one learns what it was.
    [Fact]
    public void ARoomsPlayersSeeWhatLiesThere()
    {
        using var match = new RoomMatch();
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        // The bots may have destroyed the tank before they were stopped.
        match.StepUntil(() => ada.TrueTank!.IsAlive);
        // Bots are moved 200 away, so that none of them stands near the items and collects them.
        foreach (var client in match.Match.SpawnedOnServer.Values.Where(client => client.IsBot))
            client.TankController!.Object.Position += new Vector3(0, 0, 200);
        Item item;
        // Items belong to the room, so they are spawned with its host entered and reach the
        // clients over the network.
        using (match.Room.Host.Enter())
        {
            ItemTemplates.Spawn(ItemType.HardCurrencyItem, SpawnType.TankDestructionDrop, new(50, 0, 50), Quaternion.Identity);
            item = ItemTemplates.Spawn(ItemType.FixPackItem, SpawnType.ParachuteDrop, new Vector3(30, 0, 50) + Offset, Quaternion.Identity);
        }
        // Bob joins while the parachute is still falling, so he has to receive an item that was
        // spawned before he came.
        match.Step(90);
        var bob = match.Join(1);
        match.StepUntil(() => bob.TrueTank != null);
        match.Step(10);
        Assert.False(item.HasLanded);
        foreach (var player in new[] { ada, bob })
        {
            var seen = ItemsOf(player).Single(other => other.Type == ItemType.FixPackItem);
            // Clients may show the falling item a little behind the room, hence the tolerance of
            // 6.
            Assert.True(Vector3.Distance(seen.Object.Position, item.Object.Position) < 6, $"{seen.Object.Position} {item.Object.Position}");
        }
        match.StepUntil(() => item.HasLanded);
        // Moves the room's own tank onto the item, as the room decides who collects it.
        ada.TrueTank!.Object.Position = item.Object.Position;
        match.Step(12);
        Assert.Equal((1, 0), (CollectedBy(ada), CollectedBy(bob)));
        // The collected kit has vanished for both players, while the currency that nobody touched
        // remains.
        Assert.All(match.Players, player => Assert.Equal([ItemType.HardCurrencyItem], ItemsOf(player).Select(left => left.Type)));

        // Leaves out the loot that bots dropped elsewhere.
        static IEnumerable<Item> ItemsOf(RoomPlayer player) =>
            player.Host.Scenes.FindAll<Item>().Where(item => item.Object.Position.Z == 50);

        static int CollectedBy(RoomPlayer player) => player.Manager.LocalController!.UserProfile!.Stats.GetCollected(ItemType.FixPackItem);
    }

    [Fact]
    public void BotsFetchWhatHelpsThem()
    {
        using var match = new OfflineMatch();
        match.StopBots();
        var bot = match.Bots.First();
        var driver = bot.Get<AIController>()!;
        bot.Object.Position = new Vector3(40, 0, 20);
        // The currency lies 8 away and the repair kit 18. With full energy the bot wants neither;
        // at half energy it chooses the kit although the currency is nearer.
        Put(ItemType.SoftCurrencyItem, new Vector3(48, 0, 20));
        var kit = Put(ItemType.FixPackItem, new Vector3(40, 0, 38));
        match.Step(20);
        Assert.Null(driver.FindNearLoot());
        bot.InflictDamage(bot.Energy / 2, match.Player, null);
        Assert.Equal(kit, driver.FindNearLoot());

        // Spawns an item as a destroyed tank does.
        Item Put(ItemType type, Vector3 place)
        {
            // The spawner draws the type and may leave nothing, so this repeats until the wanted
            // type lies at the place and destroys the others.
            while (true)
            {
                // Loot lands 7 away in the given direction, so the start is moved back by 7: for
                // an item at x = 48 it is 41.
                Utils.FindTypeTag<LootSpawner>()!.SpawnLoot(place - new Vector3(7, 0, 0), Vector3.UnitX);
                if (match.Manager.GetAllSpawnedItems().LastOrDefault(item => item.Object.Position == place) is not { } item)
                    continue;
                if (item.Type == type)
                    return item;
                item.Object.Destroy();
            }
        }
    }
}
