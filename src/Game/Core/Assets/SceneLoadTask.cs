namespace Duskroll.Core.Assets;

/// <summary>The loading of a scene, begun at once. Without a mode it replaces all that are open.</summary>
public class SceneLoadTask : AsyncOperationTask<SceneLoad>
{
    public SceneLoadTask(SceneLoad operation) : base(operation)
    {
    }

    /// <summary>What the engine knows the scene by.</summary>
    public string Name => Operation.Name;

    public SceneLoadTask(Scene scene, SceneMode mode = SceneMode.Single) : this(scene.Name, mode)
    {
    }

    public SceneLoadTask(string name, SceneMode mode = SceneMode.Single)
        : base(Host.Current.Scenes.Load(name, mode == SceneMode.Additive))
    {
    }
}
