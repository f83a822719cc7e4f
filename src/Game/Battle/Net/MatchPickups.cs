using Duskroll.Battle.Sim.Pickups;

namespace Duskroll.Battle.Net;

/// <summary>What lies about in a match to be collected.</summary>
internal sealed class MatchPickups
{
    private readonly List<Item> _all = [];
    private ItemsSpawner? _drops;
    private LootSpawner? _loot;

    public void Begin()
    {
        (_drops, _loot) = (Utils.FindTypeTag<ItemsSpawner>(), Utils.FindTypeTag<LootSpawner>());
        _drops?.Enabled = true;
        _loot?.Enabled = true;
    }

    public void End()
    {
        if (_drops.Exists())
        {
            _drops.ClearAll();
            _drops.Enabled = false;
        }
        if (_loot.Exists())
        {
            _loot.ClearAll();
            _loot.Enabled = false;
        }
    }

    /// <summary>First what parachutes bring.</summary>
    public IReadOnlyList<Item> List()
    {
        _all.Clear();
        if (_drops.Exists() && _loot.Exists())
        {
            _drops.AddSpawned(_all);
            _loot.AddSpawned(_all);
        }
        return _all;
    }

    /// <summary>A tank leaves something behind, on the side of who destroyed it.</summary>
    public void SpawnLoot(Vector3 place, Vector3 way)
    {
        if (_loot.Exists())
            _loot.SpawnLoot(place, way);
    }
}
