namespace Duskroll.Data;

/// What comes onto the battlefields to be collected, and how often: by parachute, and out of destroyed tanks.
[RecordFolder("pickups")]
public sealed class PickupData : DataRecord
{
    private ItemType _itemType = ItemType.None;
    private float _startSpawningDelay;
    private float _spawnSeconds;
    private int _maxActiveSimultaneous = 1;
    private int _spawnPercentage;
    private float _lootChance;

    /// None stands for a tank that leaves nothing.
    public ItemType ItemType => _itemType;

    /// Seconds from the beginning of a match to the first parachute.
    public float StartSpawningDelay => _startSpawningDelay;

    /// Seconds from one parachute to the next; 0 for what never comes by one.
    public float SpawnSeconds => _spawnSeconds;

    /// So many lie on a map at once.
    public int MaxActiveSimultaneous => _maxActiveSimultaneous;

    /// How often in a hundred times the parachute really comes.
    public int SpawnPercentage => _spawnPercentage;

    /// How often a destroyed tank leaves it, measured against the others.
    public float LootChance => _lootChance;
}
