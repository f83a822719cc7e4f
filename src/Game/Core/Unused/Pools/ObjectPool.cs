using Duskroll.Engine.Physics;

namespace Duskroll.Core.Unused.Pools;

/// <summary>Keeps the objects that are given back, switched off, and hands them out again. Its owner calls <see cref="Process"/>
/// once a frame. Where physics must not notice a large object at once, its colliders are switched a few at a time.</summary>
public sealed partial class ObjectPool(SceneObject? defaultParent = null, bool useCollidersQueues = false) : IObjectManager, IDisposable
{
    private readonly Dictionary<Template, Shelf> _pool = [];

    /// <summary>The copies that are out.</summary>
    private readonly HashSet<SceneObject> _instances = [];

    /// <summary>Copies that have never been given back: their start step is still to come.</summary>
    private readonly HashSet<SceneObject> _newObjects = [];

    /// <summary>The copies that are to come back, and when.</summary>
    private readonly Dictionary<SceneObject, double> _objectsToDestroy = [];
    private readonly List<SceneObject> _due = [];
    private readonly Queue<SceneObject> _objectsToRestart = [];
    private double _time;
    private bool _isDisposed;

    public void PreparePool(IEnumerable<PoolPrepareEntry> entries)
    {
        foreach (var entry in entries)
            PreparePool(entry.Template, entry.Count);
    }

    public void PreparePool(Template original, int amount)
    {
        RefuseDisposed();
        for (; amount > 0; amount--)
        {
            var copy = Create(original, null);
            if (useCollidersQueues)
                copy.GetAllBelow<Collider>(inactive: true).ForEach(c => c.Enabled = false);
            PutAway(copy);
        }
    }

    /// <summary>Whether a copy of the template lies ready.</summary>
    public bool Contains(Template original) => _pool.TryGetValue(original, out var shelf) && shelf.Copies.Count > 0;

    public SceneObject Instantiate(Template original) => Instantiate(original, null);

    public SceneObject Instantiate(Template original, Vector3 position, Quaternion rotation) =>
        Instantiate(original, new Pose(position, rotation));

    /// <summary>The object comes back when its time has run out, at the earliest in the next <see cref="Process"/>.</summary>
    public void Destroy(SceneObject? obj, float t = 0)
    {
        if (!obj.Exists())
            return;
        if (_isDisposed)
            obj.Destroy(t);
        else
            _objectsToDestroy[obj] = _time + t;
    }

    /// <summary>Takes an object back now.</summary>
    public void DestroyImmediate(SceneObject? obj)
    {
        if (obj == null)
            return;
        var wasOut = _instances.Remove(obj);
        _newObjects.Remove(obj);
        // What was still to happen to it must not happen to its next holder.
        _objectsToDestroy.Remove(obj);
        Forget(_deactivationQueue, obj);
        Forget(_activationQueue, obj);
        if (obj.Destroyed)
            return;
        if (_isDisposed)
            obj.DestroyNow();
        else if (wasOut)
            PutAway(obj);
        else
            throw new InvalidOperationException($"{obj} wasn't created with the pool");
    }

    public void Process()
    {
        RefuseDisposed();
        RunDelays(Host.Current.Clock.Delta);
        RunRestarts();
        StepColliders(_deactivationQueue, on: false);
        StepColliders(_activationQueue, on: true);
    }

    /// <summary>Destroys the copies that lie in the pool.</summary>
    public void Clear()
    {
        RefuseDisposed();
        foreach (var shelf in _pool.Values)
        {
            foreach (var copy in shelf.Copies)
                copy.DestroyNow();
        }
        _pool.Clear();
    }

    /// <summary>Destroys what lies in the pool or is on its way there; what is out stays.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        RunRestarts();
        Clear();
        foreach (var entry in _deactivationQueue)
            entry.Go.DestroyNow();
        // What one of them held may be given back meanwhile.
        while (_objectsToDestroy.Keys.FirstOrDefault() is { } copy)
        {
            _objectsToDestroy.Remove(copy);
            copy.DestroyNow();
        }
        foreach (var collider in _activationQueue.SelectMany(e => e.Colliders))
            collider.Enabled = true;
        _deactivationQueue.Clear();
        _activationQueue.Clear();
        _instances.Clear();
        _newObjects.Clear();
        _isDisposed = true;
    }

    public void DebugDumpLog()
    {
        foreach (var (template, shelf) in _pool)
            Log.Info($"{template.Name}: {string.Join(", ", shelf.Copies)} ({shelf.Copies.Count})");
        Log.Info($"{_pool.Values.Sum(s => s.Copies.Count)} in the pool");
        Log.Info($"Out: {string.Join(", ", _instances)} ({_instances.Count})");
    }

    /// <summary>Calls an action for each object of a copy that has poolable components, with its match in the original.</summary>
    private static void Walk(SceneObject item, SceneObject original, Action<SceneObject, SceneObject> action)
    {
        if (item.Get<IPoolable>() != null)
            action(item, original);
        for (var i = 0; i < Math.Min(item.Children.Count, original.Children.Count); i++)
            Walk(item.Children[i], original.Children[i], action);
    }

    private SceneObject Instantiate(Template original, Pose? pose)
    {
        RefuseDisposed();
        var shelf = ShelfOf(original);
        SceneObject? copy = null;
        while (!copy.Exists() && shelf.Copies.TryPop(out copy))
        {
        }
        if (copy.Exists())
            TakeOut(copy, shelf, pose);
        else
            copy = Create(original, pose);
        _instances.Add(copy);
        return copy;
    }

    private SceneObject Create(Template template, Pose? pose)
    {
        var copy = ObjectManager.Make(template, pose, defaultParent);
        _newObjects.Add(copy);
        foreach (var poolable in copy.GetAllBelow<IPoolable>(inactive: true))
            poolable.Pool = this;
        return copy;
    }

    private void TakeOut(SceneObject copy, Shelf shelf, Pose? pose)
    {
        (copy.Position, copy.Rotation) = pose ?? new Pose(shelf.Original.Position, shelf.Original.Rotation);
        copy.Active = true;
        if (shelf.HasPoolables && !_newObjects.Contains(copy))
            Walk(copy, shelf.Original, (item, _) => _objectsToRestart.Enqueue(item));
        if (useCollidersQueues)
            _activationQueue.Enqueue(new(copy));
    }

    private void PutAway(SceneObject copy)
    {
        var shelf = ShelfOf(copy.Template!);
        copy.Active = false;
        if (shelf.HasPoolables)
            Walk(copy, shelf.Original, Reset);
        copy.SetParent(defaultParent);
        shelf.Copies.Push(copy);
    }

    private void Reset(SceneObject item, SceneObject original)
    {
        foreach (var poolable in item.Components.OfType<IPoolable>().ToArray())
            poolable.PoolReset(original);
        if (useCollidersQueues && item.Get<Collider>() is { } collider)
            collider.Enabled = false;
    }

    private void RunDelays(float passed)
    {
        _time += passed;
        foreach (var (copy, due) in _objectsToDestroy)
        {
            if (due <= _time || !copy.Exists())
                _due.Add(copy);
        }
        foreach (var copy in _due)
        {
            _objectsToDestroy.Remove(copy);
            if (!_instances.Contains(copy))
                copy.Destroy();
            else if (useCollidersQueues && copy.Exists())
                _deactivationQueue.Enqueue(new(copy));
            else
                DestroyImmediate(copy);
        }
        _due.Clear();
    }

    private void RunRestarts()
    {
        while (_objectsToRestart.TryDequeue(out var item))
        {
            foreach (var component in item.Components.ToArray())
                component.StartAgain();
        }
    }

    private Shelf ShelfOf(Template template)
    {
        if (!_pool.TryGetValue(template, out var shelf))
            _pool[template] = shelf = new(template.Make());
        return shelf;
    }

    private void RefuseDisposed() => ObjectDisposedException.ThrowIf(_isDisposed, this);

    /// <summary>The copies of one template that lie ready, and an object as the template makes it, which is never shown.</summary>
    private sealed record Shelf(SceneObject Original)
    {
        public Stack<SceneObject> Copies { get; } = [];

        public bool HasPoolables { get; } = Original.GetBelow<IPoolable>(inactive: true) != null;
    }
}
