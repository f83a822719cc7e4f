namespace Duskroll.Battle.Sim.Pickups;

/// <summary>A place on a map where items come down, one at a time.</summary>
public sealed class ItemSpawnPoint(bool isOffline) : Component
{
    /// <summary>Boosts lie here from the beginning when a match runs inside the application; no parachute comes.</summary>
    public bool IsOffline { get; } = isOffline;

    /// <summary>What lies here, or is on its way.</summary>
    public Item? Item { get => field.Exists() ? field : null; set; }
}
