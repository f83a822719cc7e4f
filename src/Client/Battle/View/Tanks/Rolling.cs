namespace Duskroll.Battle.View.Tanks;

internal static class Rolling
{
    /// <summary>Distance that a node has moved over the ground along its forward direction; negative when backwards.</summary>
    public static float Distance(Vector3 from, Vector3 to, SceneObject along) =>
        Vector3.Dot((to - from) with { Y = 0 }, along.Forward);
}
