namespace Duskroll.Battle.View.Tanks;

internal static class Rolling
{
    /// <summary>How far something was moved over the ground along the forward direction of a node; negative for backwards.</summary>
    public static float Distance(Vector3 from, Vector3 to, SceneObject along) =>
        Vector3.Dot((to - from) with { Y = 0 }, along.Forward);
}
