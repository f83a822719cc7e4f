namespace Duskroll.Data;

/// <summary>What comes onto the battlefields to be collected, and how often: by parachute, and out of destroyed tanks.</summary>
[RecordFolder("pickups")]
public sealed class PickupData : DataRecord
{
    private ItemType _itemType = ItemType.None;
    private float _startSpawningDelay;
    private float _spawnSeconds;
    private int _maxActiveSimultaneous = 1;
    private int _spawnPercentage;
    private float _lootChance;

    /// <summary>None stands for a tank that leaves nothing.</summary>
    public ItemType ItemType => _itemType;

    /// <summary>Seconds from the beginning of a match to the first parachute.</summary>
    public float StartSpawningDelay => _startSpawningDelay;

    /// <summary>Seconds from one parachute to the next; 0 for what never comes by one.</summary>
    public float SpawnSeconds => _spawnSeconds;

    /// <summary>So many lie on a map at once.</summary>
    public int MaxActiveSimultaneous => _maxActiveSimultaneous;

    /// <summary>How often in a hundred times the parachute really comes.</summary>
    public int SpawnPercentage => _spawnPercentage;

    /// <summary>How often a destroyed tank leaves it, measured against the others.</summary>
    public float LootChance => _lootChance;
}
