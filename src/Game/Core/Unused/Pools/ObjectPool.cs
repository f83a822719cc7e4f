using Duskroll.Engine.Physics;

namespace Duskroll.Core.Unused.Pools;

/// <summary>An object pool. Its owner calls <see cref="Process"/> each frame. With <paramref name="useCollidersQueues"/> only a few
/// colliders are switched per frame, to spread the cost for physics.</summary>
public sealed partial class ObjectPool(SceneObject? defaultParent = null, bool useCollidersQueues = false) : IObjectManager, IDisposable
{
    private readonly Dictionary<Template, Shelf> _pool = [];

    /// <summary>Objects in use.</summary>
    private readonly HashSet<SceneObject> _instances = [];

    /// <summary>Objects that have never been in the pool, and whose components still get their regular start.</summary>
    private readonly HashSet<SceneObject> _newObjects = [];

    /// <summary>Objects that will return to the pool, with the time when.</summary>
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

    /// <summary>True when the pool has an object of the template.</summary>
    public bool Contains(Template original) => _pool.TryGetValue(original, out var shelf) && shelf.Copies.Count > 0;

    public SceneObject Instantiate(Template original) => Instantiate(original, null);

    public SceneObject Instantiate(Template original, Vector3 position, Quaternion rotation) =>
        Instantiate(original, new Pose(position, rotation));

    /// <summary>Returns the object to the pool after a delay, in the next <see cref="Process"/> at the earliest.</summary>
    public void Destroy(SceneObject? obj, float t = 0)
    {
        if (!obj.Exists())
            return;
        if (_isDisposed)
            obj.Destroy(t);
        else
            _objectsToDestroy[obj] = _time + t;
    }

    /// <summary>Returns the object to the pool immediately.</summary>
    public void DestroyImmediate(SceneObject? obj)
    {
        if (obj == null)
            return;
        var wasOut = _instances.Remove(obj);
        _newObjects.Remove(obj);
        // Cancel everything that is scheduled for the object, before it is used again.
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

    /// <summary>Destroys the objects in the pool.</summary>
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

    /// <summary>Destroys the objects in the pool and those about to return. Objects in use stay.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        RunRestarts();
        Clear();
        foreach (var entry in _deactivationQueue)
            entry.Go.DestroyNow();
        // Destroying an object may return others to the pool.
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

    /// <summary>Calls an action for each object in a hierarchy that has poolable components, with its counterpart in the
    /// original.</summary>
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

    /// <summary>The pooled objects of a template, and an unchanged instance of it for resets.</summary>
    private sealed record Shelf(SceneObject Original)
    {
        public Stack<SceneObject> Copies { get; } = [];

        public bool HasPoolables { get; } = Original.GetBelow<IPoolable>(inactive: true) != null;
    }
}
