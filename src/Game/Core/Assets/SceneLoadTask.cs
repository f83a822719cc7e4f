/*
 * Wraps a scene load as a task, which the base class finishes once the operation is done. A scene
 * or build index is first turned into a name, so those constructors share the one that requests
 * the load.
 */
namespace Duskroll.Core.Assets;

/// <summary>Loads a scene. By default it replaces all open scenes.</summary>
public class SceneLoadTask : AsyncOperationTask<SceneLoad>
{
    public SceneLoadTask(SceneLoad operation) : base(operation)
    {
    }

    public string Name => Operation.Name;

    public SceneLoadTask(Scene scene, SceneMode mode = SceneMode.Single) : this(scene.Name, mode)
    {
    }

    [Unused]
    public SceneLoadTask(int buildIndex, SceneMode mode = SceneMode.Single) : this(Host.Current.Scenes.NameAt(buildIndex), mode)
    {
    }

    public SceneLoadTask(string name, SceneMode mode = SceneMode.Single)
        : base(Host.Current.Scenes.Load(name, mode == SceneMode.Additive))
    {
    }
}
