namespace Duskroll.Battle.Maps.Motion;

/// <summary>A place on a <see cref="FlyPath"/>, and which way is ahead and up there.</summary>
public sealed class PathNode : Component
{
    public float SpeedMultiplier { get; set; } = 1;

    /// <summary>Seconds that the traveller rests here.</summary>
    public float WaitTime { get; set; }

    public FlyPath? PathManager { get; set; }

    public event Action? EventOnArrive;

    public void Arrive() => EventOnArrive?.Invoke();
}
