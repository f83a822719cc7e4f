namespace Duskroll.Battle.Sim.Pickups;

/// <summary>A position where items land, one at a time.</summary>
public sealed class ItemSpawnPoint(bool isOffline) : Component
{
    /// <summary>True for offline matches, where boosts lie here from the start instead of being dropped by parachute.</summary>
    public bool IsOffline { get; } = isOffline;

    /// <summary>The item at this point, landed or falling, or null.</summary>
    public Item? Item { get => field.Exists() ? field : null; set; }
}
