using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>Throws something out of destroyed tanks, on the side that decides a match. It is switched on while one runs.</summary>
public sealed class LootSpawner : Component
{
    private const float Distance = 7;

    /// <summary>The way must be free a little further than the loot flies.</summary>
    private const float FreeWay = 10;

    /// <summary>What loot doesn't fly through.</summary>
    public static readonly int CollidingMask = Layers.Mask(Layers.Default, Layers.ShortWall, Layers.Wall);

    private readonly List<Loot> _loots = [];
    private readonly List<Item> _spawned = [];
    private float _maxChance;

    /// <summary>From where a tank was destroyed towards who did it.</summary>
    public void SpawnLoot(Vector3 spawnPos, Vector3 spawnDir)
    {
        if (_loots.Count == 0 || ChooseLoot() is not { Type: not ItemType.None } loot
            || !FindSafeDirection(spawnPos, spawnDir, out var way))
            return;
        Keep(ItemTemplates.Spawn(loot.Type, Item.SpawnType.TankDestructionDrop, spawnPos + (Distance * way), Quaternion.Identity));
    }

    /// <summary>Lets bots find an item, and takes it away with the others when the match is over.</summary>
    public void Keep(Item item)
    {
        _spawned.RemoveAll(static old => !old.Exists());
        _spawned.Add(item);
    }

    /// <summary>Draws one by its chance.</summary>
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

    /// <summary>The direction itself, or the first free one of those at right angles to it.</summary>
    public bool FindSafeDirection(Vector3 spawnPos, Vector3 spawnDir, out Vector3 safeDirection)
    {
        // Somebody may have destroyed himself.
        safeDirection = spawnDir.LengthSquared() > 0.01f ? Vector3.Normalize(spawnDir) : Vector3.UnitZ;
        for (var turn = 0; turn < 4; turn++)
        {
            if (!Host.Get<PhysicsWorld>().RayCast(spawnPos + Vector3.UnitY, safeDirection, out _, FreeWay, CollidingMask))
                return true;
            safeDirection = Maths.Euler(0, 90, 0).Rotate(safeDirection);
        }
        return false;
    }

    /// <summary>Adds what still lies about.</summary>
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

    /// <summary>The chance is the sum of all up to this one.</summary>
    public readonly record struct Loot(ItemType Type, float Chance);
}
