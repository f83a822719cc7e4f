namespace Duskroll.Engine.Navigation;

/// <summary>The result of <see cref="NavigationMap.FindPath"/>; reusable.</summary>
public sealed class NavigationPath
{
    internal List<Vector3> Points { get; } = [];

    /// <summary>Points from start to goal, both included; the straight line between consecutive points is free.</summary>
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
