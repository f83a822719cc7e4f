namespace Duskroll.Data;

/// <summary>An item that appears in battles: dropped by parachute, or left by destroyed tanks.</summary>
[RecordFolder("pickups")]
public sealed class PickupData : DataRecord
{
    private ItemType _itemType = ItemType.None;
    private float _startSpawningDelay;
    private float _spawnSeconds;
    private int _maxActiveSimultaneous = 1;
    private int _spawnPercentage;
    private float _lootChance;

    /// <summary><see cref="ItemType.None"/> is the weight of tanks that leave nothing.</summary>
    public ItemType ItemType => _itemType;

    /// <summary>Time from the start of a match to the first drop, in seconds.</summary>
    public float StartSpawningDelay => _startSpawningDelay;

    /// <summary>Time between two drops, in seconds; 0 when there are none.</summary>
    public float SpawnSeconds => _spawnSeconds;

    /// <summary>Maximum number on the map at the same time.</summary>
    public int MaxActiveSimultaneous => _maxActiveSimultaneous;

    /// <summary>Probability of each drop, in percent.</summary>
    public int SpawnPercentage => _spawnPercentage;

    /// <summary>Weight in the loot table of destroyed tanks.</summary>
    public float LootChance => _lootChance;
}
