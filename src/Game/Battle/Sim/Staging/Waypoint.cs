namespace Duskroll.Battle.Sim.Staging;

/// A place on a scripted way.
public sealed class Waypoint
{
    public Vector3 Point { get; set; }

    /// Of the mover's own speed, from here on.
    public float SpeedMultiplier { get; set; } = 1;

    /// Seconds that are waited.
    public float WaitTime { get; set; }

    public Action? OnArrive { get; set; }
}
