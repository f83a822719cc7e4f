using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>Spawns loot from destroyed tanks while enabled. Only on the authority.</summary>
public sealed class LootSpawner : Component
{
    private const float Distance = 7;

    /// <summary>Length of the free path that loot needs, in metres; slightly more than its flight.</summary>
    private const float FreeWay = 10;

    /// <summary>Layers that block loot.</summary>
    public static readonly int CollidingMask = Layers.Mask(Layers.Default, Layers.ShortWall, Layers.Wall);

    private readonly List<Loot> _loots = [];
    private readonly List<Item> _spawned = [];
    private float _maxChance;

    /// <summary>Drops random loot from a destroyed tank towards its killer.</summary>
    public void SpawnLoot(Vector3 spawnPos, Vector3 spawnDir)
    {
        if (_loots.Count == 0 || ChooseLoot() is not { Type: not ItemType.None } loot
            || !FindSafeDirection(spawnPos, spawnDir, out var way))
            return;
        Register(ItemTemplates.Spawn(loot.Type, Item.SpawnType.TankDestructionDrop, spawnPos + (Distance * way), Quaternion.Identity));
    }

    /// <summary>Registers an item, so that bots find it and it is removed at the match's end.</summary>
    public void Register(Item item)
    {
        _spawned.RemoveAll(static old => !old.Exists());
        _spawned.Add(item);
    }

    /// <summary>Draws a random kind of loot, weighted by chance.</summary>
    public Loot ChooseLoot()
    {
        var drawn = Host.Random.Range(0, _maxChance);
        foreach (var loot in _loots)
        {
            if (drawn - loot.Chance <= 0)
                return loot;
        }
        return _loots[0];
    }

    /// <summary>Finds a free direction: the given one, or the first of its right angles.</summary>
    public bool FindSafeDirection(Vector3 spawnPos, Vector3 spawnDir, out Vector3 safeDirection)
    {
        // Zero length when a tank destroyed itself.
        safeDirection = spawnDir.LengthSquared() > 0.01f ? Vector3.Normalize(spawnDir) : Vector3.UnitZ;
        for (var turn = 0; turn < 4; turn++)
        {
            if (!Host.Get<PhysicsWorld>().RayCast(spawnPos + Vector3.UnitY, safeDirection, out _, FreeWay, CollidingMask))
                return true;
            safeDirection = Maths.Euler(0, 90, 0).Rotate(safeDirection);
        }
        return false;
    }

    /// <summary>Adds all loot that hasn't been collected.</summary>
    public void AddSpawned(List<Item> items)
    {
        foreach (var item in _spawned)
        {
            if (item.Exists())
                items.Add(item);
        }
    }

    public void ClearAll()
    {
        foreach (var item in _spawned)
        {
            if (item.Exists())
                item.Object.Destroy();
        }
        _spawned.Clear();
    }

    protected override void OnEnabled()
    {
        _loots.Clear();
        _maxChance = 0;
        foreach (var data in Host.Get<GameData>().Pickups)
        {
            if (data.LootChance > 0)
                _loots.Add(new Loot(data.ItemType, _maxChance += data.LootChance));
        }
    }

    /// <summary>Chance is cumulative: the sum up to this entry.</summary>
    public readonly record struct Loot(ItemType Type, float Chance);
}
