namespace Duskroll.Engine.Objects;

/// <summary>A set of objects that are loaded and unloaded together.</summary>
public sealed class Scene
{
    private double _opened;

    internal Scene(Host host, string name)
    {
        Host = host;
        Name = name;
    }

    public Host Host { get; }

    public string Name { get; }

    [ForTests]
    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>False while the scene is being created. Its objects' steps run once all of them exist.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Game time since the scene was opened, in seconds.</summary>
    [Unused]
    public double Time => Host.Clock.Time - _opened;

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>Adds the object and everything below it to this scene, as a root.</summary>
    public SceneObject Add(SceneObject item)
    {
        item.Enter(this);
        return item;
    }

    public T Add<T>(T component) where T : Component
    {
        Add(component.Object);
        return component;
    }

    internal void Open()
    {
        IsOpen = true;
        _opened = Host.Clock.Time;
        SceneObject.Wake([.. RootList]);
    }

    /// <summary>Destroys the objects in reverse order, since later ones may depend on earlier ones.</summary>
    internal void Close()
    {
        foreach (var root in RootList.AsEnumerable().Reverse().ToArray())
            root.DestroyNow();
        IsOpen = false;
        // Last steps may have added objects.
        while (RootList.Count > 0)
            RootList[^1].DestroyNow();
    }
}
