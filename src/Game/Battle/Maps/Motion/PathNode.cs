namespace Duskroll.Battle.Maps.Motion;

/// A place on a <see cref="FlyPath"/>, and which way is ahead and up there.
public sealed class PathNode : Component
{
    public float SpeedMultiplier { get; set; } = 1;

    /// Seconds that the traveller rests here.
    public float WaitTime { get; set; }

    public FlyPath? PathManager { get; set; }

    public event Action? EventOnArrive;

    public void Arrive() => EventOnArrive?.Invoke();
}
