namespace Duskroll.Engine.Objects;

/// <summary>Objects that come and go together.</summary>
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

    /// <summary>False while the scene is being made: its objects' steps begin once all of them are there.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>The game time since the scene was opened, in seconds.</summary>
    [Unused]
    public double Time => Host.Clock.Time - _opened;

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>Puts the object and all below it into this scene, as a root.</summary>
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

    /// <summary>What came last goes first: it may need what was there before it.</summary>
    internal void Close()
    {
        foreach (var root in RootList.AsEnumerable().Reverse().ToArray())
            root.DestroyNow();
        IsOpen = false;
        // What the last steps of the others made, or moved here.
        while (RootList.Count > 0)
            RootList[^1].DestroyNow();
    }
}
