namespace Duskroll.Engine.Objects;

/// <summary>A node of the scene graph, with a transform, components and children.</summary>
public sealed partial class SceneObject(string name)
{
    private readonly List<SceneObject> _children = [];
    private readonly List<Component> _components = [];
    private bool _active = true;

    public SceneObject() : this("Object")
    {
    }

    public string Name { get; set; } = name;

    public string Tag { get; set; } = "";

    public int Layer { get; set; }

    public SceneObject? Parent { get; private set; }

    public Scene? Scene { get; private set; }

    public IReadOnlyList<SceneObject> Children => _children;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>The same lists without the interface, whose enumerators would allocate every frame.</summary>
    internal List<SceneObject> ChildList => _children;

    internal List<Component> ComponentList => _components;

    /// <summary>The template that the object was created from, if any.</summary>
    public Template? Template { get; internal set; }

    public bool Destroyed { get; private set; }

    /// <summary>The object's own active flag, regardless of its parents.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value)
                return;
            _active = value;
            OrderChanged();
            Refresh();
        }
    }

    /// <summary>True when the object and all its parents are active and in an open scene.</summary>
    public bool ActiveInScene { get; private set; }

    /// <summary>Names from the root to this object, separated by slashes.</summary>
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Index among the parent's children or the scene's roots.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            OrderChanged();
            Refresh(moved: true);
        }
    }

    private List<SceneObject>? Siblings => Destroyed ? null : Parent?._children ?? Scene?.RootList;

    public T Add<T>(T component) where T : Component
    {
        component.Attach(this);
        component.Destroyed |= Destroyed;
        _components.Add(component);
        Repaint();
        component.Sync();
        return component;
    }

    public void AddChild(SceneObject child) => child.SetParent(this, keepPlace: false);

    /// <summary>Moves the object below another, or to the roots of its scene. <paramref name="keepPlace"/> keeps its world position and
    /// rotation; otherwise the local ones stay.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        for (var above = parent; above != null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} can't be put below itself");
        }
        Move(parent, parent == null ? Scene : parent.Scene, keepPlace);
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found)
                return found;
        }
        return null;
    }

    /// <summary>Finds the first component on this object or below it, depth first.</summary>
    public T? GetBelow<T>(bool inactive = false) where T : class
    {
        if (!inactive && !_active)
            return null;
        if (Get<T>() is { } here)
            return here;
        foreach (var child in _children)
        {
            if (child.GetBelow<T>(inactive) is { } found)
                return found;
        }
        return null;
    }

    public List<T> GetAllBelow<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        CollectBelow(found, inactive);
        return found;
    }

    /// <summary>Finds the nearest component on this object or its parents.</summary>
    public T? GetAbove<T>(bool inactive = false) where T : class
    {
        for (var item = this; item != null; item = item.Parent)
        {
            if ((inactive || item._active) && item.Get<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Whether this is the other object or one of its descendants.</summary>
    public bool IsWithin(SceneObject other)
    {
        var item = this;
        while (item != null && item != other)
            item = item.Parent;
        return item != null;
    }

    /// <summary>Finds a descendant by name; direct children come first. A path of names separated by slashes is followed step by
    /// step.</summary>
    public SceneObject? Find(string name)
    {
        var slash = name.IndexOf('/');
        if (slash >= 0)
            return Find(name[..slash])?.Find(name[(slash + 1)..]);
        foreach (var child in _children)
        {
            if (child.Name == name)
                return child;
        }
        foreach (var child in _children)
        {
            if (child.Find(name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Creates another object from the same template; later changes to this one aren't copied.</summary>
    [ForTests]
    public SceneObject Copy() =>
        Template?.Make() ?? throw new InvalidOperationException($"{Path} was not made from a template");

    /// <summary>Removes the object and everything below it from the game. The disabled and destroyed steps run at the end of the
    /// frame.</summary>
    public void Destroy()
    {
        if (Detach() is { } host)
            host.Steps.DestroyLater(this);
    }

    public void Destroy(float delay)
    {
        if (delay <= 0)
            Destroy();
        else
            (Scene?.Host ?? Host.Current).Scenes.DestroyLater(this, delay);
    }

    /// <summary>Destroys the object and runs the disabled and destroyed steps within this call.</summary>
    public void DestroyNow()
    {
        if (Detach() != null)
            End();
    }

    public override string ToString() => Path;

    internal void Remove(Component component)
    {
        _components.Remove(component);
        Repaint();
    }

    internal void Enter(Scene scene) => Move(null, scene, keepPlace: Parent != null);

    /// <summary>Updates <see cref="ActiveInScene"/> and runs the resulting steps. <paramref name="moved"/>: run them even if the flag is
    /// unchanged, because the object may have been moved out of an update in progress.</summary>
    internal void Refresh(bool moved = false)
    {
        var active = _active && !Destroyed && (Parent?.ActiveInScene ?? Scene is { IsOpen: true });
        if (active != ActiveInScene)
            Mark(active);
        else if (!moved)
            return;
        SyncBelow();
    }

    /// <summary>Activates all roots of a scene that opens. All are marked before any step runs, so that the first can find the
    /// others.</summary>
    internal static void Wake(SceneObject[] roots)
    {
        foreach (var root in roots)
            root.Mark(root._active && !root.Destroyed);
        foreach (var root in roots)
            root.SyncBelow();
    }

    internal void End()
    {
        for (var i = 0; i < _components.Count; i++)
        {
            var component = _components[i];
            component.End();
            i = PlaceOf(component, _components, i);
        }
        for (var i = 0; i < _children.Count; i++)
        {
            var child = _children[i];
            // A last step added this child after its parent was destroyed.
            if (!child.Destroyed)
            {
                child.MarkDestroyed();
                child.StopRoutines();
            }
            child.End();
            i = PlaceOf(child, _children, i);
        }
    }

    internal void Broadcast(ComponentStep step)
    {
        if (!ActiveInScene)
            return;
        for (var i = 0; i < _components.Count; i++)
        {
            var component = _components[i];
            if (component.Running)
                component.Run(step);
            i = PlaceOf(component, _components, i);
        }
        for (var i = 0; i < _children.Count; i++)
        {
            var child = _children[i];
            child.Broadcast(step);
            i = PlaceOf(child, _children, i);
        }
    }

    private void Move(SceneObject? parent, Scene? scene, bool keepPlace)
    {
        var former = Scene;
        if (Destroyed || (parent == Parent && scene == former && (parent != null || scene != null)))
            return;
        var (position, rotation) = keepPlace ? (Position, Rotation) : default;
        Siblings?.Remove(this);
        Parent?.OrderChanged();
        Parent = parent;
        if (parent != null)
            parent._children.Add(this);
        else
            scene?.RootList.Add(this);
        SetScene(scene);
        Placement?.Invalidate();
        PoseChanged();
        if (keepPlace)
            (Position, Rotation) = (position, rotation);
        OrderChanged();
        Refresh(moved: former != null);
    }

    private Host? Detach()
    {
        if (Destroyed)
            return null;
        var host = Scene?.Host ?? (Host.IsAnyCurrent ? Host.Current : null);
        Siblings?.Remove(this);
        MarkDestroyed();
        Parent?.OrderChanged();
        Parent = null;
        StopRoutines();
        return host;
    }

    private void MarkDestroyed()
    {
        Destroyed = true;
        ActiveInScene = false;
        foreach (var component in _components)
            component.Destroyed = true;
        foreach (var child in _children)
            child.MarkDestroyed();
    }

    /// <summary>Stops coroutines and delayed calls here and below. Their finally blocks may change the tree.</summary>
    private void StopRoutines()
    {
        for (var i = 0; i < _components.Count; i++)
        {
            var component = _components[i];
            RoutineRunner.StopAll(component);
            RoutineRunner.CancelAll(component);
            i = PlaceOf(component, _components, i);
        }
        for (var i = 0; i < _children.Count; i++)
        {
            var child = _children[i];
            child.StopRoutines();
            i = PlaceOf(child, _children, i);
        }
    }

    private void SetScene(Scene? scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        foreach (var child in _children)
            child.SetScene(scene);
    }

    private void Mark(bool active)
    {
        ActiveInScene = active;
        foreach (var child in _children)
        {
            var childActive = active && child._active;
            if (childActive != child.ActiveInScene)
                child.Mark(childActive);
        }
    }

    private void SyncBelow()
    {
        for (var i = 0; i < _components.Count; i++)
        {
            var component = _components[i];
            if (!ActiveInScene)
                RoutineRunner.StopAll(component);
            component.Sync();
            i = PlaceOf(component, _components, i);
        }
        for (var i = 0; i < _children.Count; i++)
        {
            var child = _children[i];
            child.SyncBelow();
            i = PlaceOf(child, _children, i);
        }
    }

    /// <summary>Index from which a loop continues after a step of <paramref name="item"/> that may have changed the list, so that no later
    /// item is skipped.</summary>
    private static int PlaceOf<T>(T item, List<T> list, int place) where T : class
    {
        if (place < list.Count && list[place] == item)
            return place;
        var found = list.IndexOf(item);
        return found >= 0 && found < place ? found : place - 1;
    }

    private void CollectBelow<T>(List<T> found, bool inactive) where T : class
    {
        if (!inactive && !_active)
            return;
        foreach (var component in _components)
        {
            if (component is T match)
                found.Add(match);
        }
        foreach (var child in _children)
            child.CollectBelow(found, inactive);
    }
}
