namespace Duskroll.Engine.Navigation;

/// <summary>A way over the ground. It stays as it is until another one is found.</summary>
public sealed class NavigationPath
{
    internal List<Vector3> Points { get; } = [];

    /// <summary>From the start to the goal, both included; between two of them the way is straight and free.</summary>
    public IReadOnlyList<Vector3> Corners => Points;

    [ForTests]
    public float Length
    {
        get
        {
            var length = 0f;
            for (var i = 1; i < Points.Count; i++)
                length += Vector3.Distance(Points[i - 1], Points[i]);
            return length;
        }
    }
}
