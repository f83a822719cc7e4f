/*
 * Drops pickups on the map's spawn points from timers. Enabling reads the item limit, creates a
 * timer for each pickup with a positive SpawnSeconds and collects the scene's points; each physics
 * step then advances the timers, and an expired one rolls its chance and calls SpawnItem. Whether
 * a point is taken is read from its Item alone, which the limits, NextPoint, AddSpawned and
 * ClearAll share.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>Drops items by parachute while enabled. Only on the authority.</summary>
public sealed class ItemsSpawner : Component
{
    private readonly List<SpecificSpawner> _spawners = [];
    private readonly List<ItemSpawnPoint> _spawnPoints = [];
    private readonly List<ItemSpawnPoint> _free = [];
    private int _maxSpawned;

    /// <summary>Drops an item, unless its limit is reached or no point is free.</summary>
    public void SpawnItem(SpecificSpawner spawner, bool useOfflinePoints)
    {
        var (all, same, places) = (0, 0, 0);
        foreach (var each in _spawnPoints)
        {
            places += each.IsOffline ? 0 : 1;
            all += each.Item == null ? 0 : 1;
            same += each.Item?.Type == spawner.Data.ItemType ? 1 : 0;
        }
        // The total is capped by the map's limit and by the number of points that aren't offline
        // ones: a limit of 8 with 5 such points allows 5 items. Without a MapInfo the limit is 0
        // and nothing drops.
        if (all >= Math.Min(_maxSpawned, places) || same >= spawner.Data.MaxActiveSimultaneous
            || NextPoint(useOfflinePoints) is not { } point)
            return;
        var position = point.Object.Position + (useOfflinePoints ? Vector3.Zero : Item.Offset);
        point.Item = ItemTemplates.Spawn(spawner.Data.ItemType, Item.SpawnType.ParachuteDrop, position, point.Object.Rotation);
    }

    /// <summary>A random free spawn point, or null.</summary>
    public ItemSpawnPoint? NextPoint(bool useOfflinePoints)
    {
        // Maps without offline points use the others.
        useOfflinePoints &= _spawnPoints.Exists(static point => point.IsOffline);
        _free.Clear();
        foreach (var point in _spawnPoints)
        {
            // The flags must be equal, so timed drops never land on offline points.
            if (point.IsOffline == useOfflinePoints && point.Item == null)
                _free.Add(point);
        }
        return _free.Count > 0 ? _free[Host.Random.Range(0, _free.Count)] : null;
    }

    /// <summary>Adds all items on the map, landed or falling.</summary>
    public void AddSpawned(List<Item> items)
    {
        foreach (var point in _spawnPoints)
        {
            if (point.Item is { } item)
                items.Add(item);
        }
    }

    public void ClearAll()
    {
        foreach (var point in _spawnPoints)
        {
            // The point is emptied with its item, since a point whose Item isn't null counts as
            // taken.
            point.Item?.Object.Destroy();
            point.Item = null;
        }
    }

    protected override void OnEnabled()
    {
        _maxSpawned = Utils.FindTypeTag<MapInfo>()?.MaxItems ?? 0;
        // Both lists are rebuilt, or enabling again would double the timers and points.
        _spawners.Clear();
        foreach (var data in Host.Get<GameData>().Pickups)
        {
            // The head start makes the first roll come after StartSpawningDelay: with 30 seconds
            // and a delay of 5, the timer starts at 25 and passes 30 after 5 more.
            if (data.SpawnSeconds > 0)
                _spawners.Add(new SpecificSpawner(data) { CurrentTime = data.SpawnSeconds - data.StartSpawningDelay });
        }
        _spawnPoints.Clear();
        _spawnPoints.AddRange(Host.Scenes.FindAll<ItemSpawnPoint>());
        if (!App.NetworkManager.OfflineMode)
            return;
        foreach (var spawner in _spawners)
        {
            if (spawner.Data.ItemType is not (ItemType.DamagePowerUpItem or ItemType.FireRatePowerUpItem))
                continue;
            // Needs the points collected above. The timer then restarts at 0, so the next roll
            // waits the full SpawnSeconds.
            SpawnItem(spawner, useOfflinePoints: true);
            spawner.CurrentTime = 0;
        }
    }

    protected override void OnPhysicsStep()
    {
        foreach (var spawner in _spawners)
        {
            spawner.CurrentTime += Clock.PhysicsDelta;
            if (spawner.CurrentTime <= spawner.Data.SpawnSeconds)
                continue;
            if (Host.Random.Range(0, 100) < spawner.Data.SpawnPercentage)
                SpawnItem(spawner, useOfflinePoints: false);
            // Restarts even if the roll failed or no point was free, so missed drops don't pile
            // up.
            spawner.CurrentTime = 0;
        }
    }

    /// <summary>Timer for one kind of item.</summary>
    public sealed class SpecificSpawner(PickupData data)
    {
        public PickupData Data { get; } = data;

        public float CurrentTime { get; set; }
    }
}
