namespace Duskroll.Battle.Sim.Staging;

/// <summary>A place on a scripted way.</summary>
public sealed class Waypoint
{
    public Vector3 Point { get; set; }

    /// <summary>Of the mover's own speed, from here on.</summary>
    public float SpeedMultiplier { get; set; } = 1;

    /// <summary>Seconds that are waited.</summary>
    public float WaitTime { get; set; }

    public Action? OnArrive { get; set; }
}
