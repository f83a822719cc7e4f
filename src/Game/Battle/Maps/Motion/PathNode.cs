namespace Duskroll.Battle.Maps.Motion;

/// <summary>A node of a <see cref="FlyPath"/> with its orientation.</summary>
public sealed class PathNode : Component
{
    public float SpeedMultiplier { get; set; } = 1;

    /// <summary>Seconds to pause here.</summary>
    public float WaitTime { get; set; }

    public FlyPath? PathManager { get; set; }

    public event Action? EventOnArrive;

    public void Arrive() => EventOnArrive?.Invoke();
}
