namespace Duskroll.Battle.Sim.Pickups;

/// A place on a map where items come down, one at a time.
public sealed class ItemSpawnPoint(bool isOffline) : Component
{
    /// Boosts lie here from the beginning when a match runs inside the application; no parachute comes.
    public bool IsOffline { get; } = isOffline;

    /// What lies here, or is on its way.
    public Item? Item { get => field.Exists() ? field : null; set; }
}
