/*
 * Ties one ObjectPool to the life of a scene object: OnCreated creates and prefills it,
 * OnAfterFrame lets it process, and OnDestroyed disposes it.
 */
namespace Duskroll.Core.Unused.Pools;

/// <summary>The object pool of a scene, disposed with it.</summary>
public sealed class SceneObjectPool : Singleton<SceneObjectPool>
{
    private ObjectPool? _pool;

    public List<PoolPrepareEntry> InitialPool { get; init; } = [];

    /// <summary>
    /// Null while there is no instance or its OnCreated hasn't run yet.
    /// </summary>
    public static ObjectPool? Pool => Instance?._pool;

    public ObjectPool? GetPool() => _pool;

    public void DebugDumpLog() => _pool?.DebugDumpLog();

    protected override void OnCreated()
    {
        _pool = new ObjectPool(Object);
        _pool.PreparePool(InitialPool);
    }

    protected override void OnAfterFrame() => _pool?.Process();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _pool?.Dispose();
    }
}
