namespace Duskroll.Core.Unused.Pools;

public static class ObjectManager
{
    /// <summary>Creates and destroys objects without a pool, in the current scene.</summary>
    public static readonly IObjectManager Default = new DefaultObjectManager();

    /// <summary>Creates an object and returns its component of a type.</summary>
    public static T? Instantiate<T>(this IObjectManager manager, Template original)
        where T : class => manager.Instantiate(original).Get<T>();

    public static T? Instantiate<T>(this IObjectManager manager, Template original, Vector3 position, Quaternion rotation)
        where T : class =>
        manager.Instantiate(original, position, rotation).Get<T>();

    /// <summary>Creates an object with an optional pose, below a parent or in the current scene.</summary>
    internal static SceneObject Make(Template original, Pose? pose, SceneObject? parent)
    {
        var made = original.Make();
        if (pose is { } place)
            (made.Position, made.Rotation) = place;
        if (parent == null)
            Host.Current.Scenes.Current.Add(made);
        else
            made.SetParent(parent);
        return made;
    }

    private sealed class DefaultObjectManager : IObjectManager
    {
        public SceneObject Instantiate(Template original) => Make(original, null, null);

        public SceneObject Instantiate(Template original, Vector3 position, Quaternion rotation) =>
            Make(original, new(position, rotation), null);

        public void Destroy(SceneObject? obj, float t) => obj?.Destroy(t);

        public void DestroyImmediate(SceneObject? obj) => obj?.DestroyNow();
    }
}
