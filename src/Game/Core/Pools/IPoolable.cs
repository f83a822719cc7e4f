namespace Duskroll.Core.Pools;

/// A component that minds being used again.
public interface IPoolable
{
    /// Set once, by the pool that made the object.
    ObjectPool Pool { set; }

    /// The object goes back to the pool. The original is as the object was when it was made.
    void PoolReset(SceneObject original);
}
