namespace Duskroll.Battle.Sim.Staging;

/// <summary>A point on a scripted path.</summary>
public sealed class Waypoint
{
    public Vector3 Point { get; set; }

    /// <summary>Factor of the mover's speed from here on.</summary>
    public float SpeedMultiplier { get; set; } = 1;

    /// <summary>Seconds to wait here.</summary>
    public float WaitTime { get; set; }

    public Action? OnArrive { get; set; }
}
