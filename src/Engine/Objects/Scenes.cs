namespace Duskroll.Engine.Objects;

/// <summary>A host's open scenes, and the scenes that can be loaded by name.</summary>
public sealed class Scenes
{
    private readonly Host _host;
    private readonly Dictionary<string, Action<Scene>> _factories = [];
    private readonly List<Scene> _open = [];
    private readonly List<SceneLoad> _loads = [];
    private readonly List<(SceneObject Item, double Due)> _delayedDestructions = [];

    internal Scenes(Host host)
    {
        _host = host;
        Lasting = new Scene(host, "Lasting");
        Lasting.Open();
        Current = new Scene(host, "Start");
        Current.Open();
        _open.AddRange([Lasting, Current]);
    }

    /// <summary>A scene that is never unloaded by loading another.</summary>
    public Scene Lasting { get; }

    /// <summary>The scene that was last loaded non-additively; new objects are added to it.</summary>
    public Scene Current { get; private set; }

    [ForTests]
    public IReadOnlyList<Scene> Open => _open;

    /// <summary>Raised when all objects of a scene exist, before they start.</summary>
    public event Action<Scene>? Loaded;

    public event Action<Scene>? Unloaded;

    public void Register(string name, Action<Scene> make) => _factories[name] = make;

    /// <summary>Name of a registered scene by its index, in the order of registration.</summary>
    [Unused]
    public string NameAt(int index) => _factories.Keys.ElementAt(index);

    public bool Knows(string name) => FindFactory(name) != null;

    /// <summary>Loads a scene at the start of the next frame, instead of the open ones or in addition to them. A scene registered under a
    /// path can be loaded by the path's last part.</summary>
    public SceneLoad Load(string name, bool additive = false)
    {
        var load = new SceneLoad(name, additive);
        _loads.Add(load);
        return load;
    }

    public void Unload(Scene scene)
    {
        if (scene == Lasting || !_open.Remove(scene))
            return;
        scene.Close();
        if (scene == Current)
            Current = _open[^1];
        Unloaded.Raise(scene);
    }

    /// <summary>Moves an object to <see cref="Lasting"/>, so that it survives scene loads.</summary>
    public void Keep(SceneObject item) => Lasting.Add(item);

    /// <summary>Finds the first active component in the open scenes.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var scene in _open)
        {
            foreach (var root in scene.RootList)
            {
                if (root.ActiveInScene && root.GetBelow<T>() is { } found)
                    return found;
            }
        }
        return null;
    }

    public List<T> FindAll<T>(bool inactive = false) where T : class =>
        [.. _open.SelectMany(s => s.RootList).SelectMany(r => r.GetAllBelow<T>(inactive))];

    public SceneObject? FindTag(string tag) =>
        _open.SelectMany(s => s.RootList).Select(r => FindTag(r, tag)).FirstOrDefault(found => found != null);

    internal void DestroyLater(SceneObject item, float delay) => _delayedDestructions.Add((item, _host.Clock.Time + delay));

    /// <summary>Creates the scenes whose activation is allowed; others stay pending without blocking them.</summary>
    internal void Advance()
    {
        for (var i = 0; i < _loads.Count; i++)
        {
            var load = _loads[i];
            if (!load.AllowActivation)
                continue;
            _loads.RemoveAt(i--);
            load.Finish(Make(load));
        }
    }

    internal void DestroyDue()
    {
        for (var i = 0; i < _delayedDestructions.Count; i++)
        {
            if (_delayedDestructions[i].Due > _host.Clock.Time + 1e-6)
                continue;
            _delayedDestructions[i].Item.Destroy();
            _delayedDestructions.RemoveAt(i--);
        }
    }

    internal void Broadcast(ComponentStep step)
    {
        foreach (var scene in _open.ToArray())
        {
            foreach (var root in scene.RootList.ToArray())
                root.Broadcast(step);
        }
    }

    internal void Dispose()
    {
        foreach (var scene in _open.AsEnumerable().Reverse().ToArray())
            scene.Close();
        _open.Clear();
    }

    private Scene? Make(SceneLoad load)
    {
        if (FindFactory(load.Name) is not { } make)
        {
            Log.Error($"There is no scene '{load.Name}'");
            return null;
        }
        if (!load.Additive)
        {
            foreach (var old in _open.Where(s => s != Lasting).ToArray())
                Unload(old);
        }
        var scene = new Scene(_host, load.Name);
        _open.Add(scene);
        if (!load.Additive)
            Current = scene;
        try
        {
            make(scene);
        }
        catch (Exception e)
        {
            Log.Error($"Error while making the scene '{load.Name}'", e);
        }
        scene.Open();
        Loaded.Raise(scene);
        return scene;
    }

    private Action<Scene>? FindFactory(string name)
    {
        if (_factories.TryGetValue(name, out var exact))
            return exact;
        foreach (var (path, make) in _factories)
        {
            if (path.EndsWith(name, StringComparison.Ordinal) && path[^(name.Length + 1)] == '/')
                return make;
        }
        return null;
    }

    private static SceneObject? FindTag(SceneObject item, string tag)
    {
        if (!item.ActiveInScene)
            return null;
        if (item.Tag == tag)
            return item;
        foreach (var child in item.Children)
        {
            if (FindTag(child, tag) is { } found)
                return found;
        }
        return null;
    }
}
