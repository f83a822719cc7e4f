using Duskroll.Battle.Sim.Pickups;

namespace Duskroll.Battle.Net;

/// <summary>Collectable items of a match: parachute drops and loot.</summary>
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

    /// <summary>Parachute drops come first.</summary>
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

    /// <summary>Drops loot where a tank was destroyed, on the attacker's side.</summary>
    public void SpawnLoot(Vector3 place, Vector3 way)
    {
        if (_loot.Exists())
            _loot.SpawnLoot(place, way);
    }
}
