namespace Duskroll.Core.Unused.Pools;

/// <summary>A component that resets itself when its object returns to the pool.</summary>
public interface IPoolable
{
    /// <summary>Set once, by the pool that created the object.</summary>
    ObjectPool Pool { set; }

    /// <summary>Called when the object returns to the pool, with an unchanged instance of its template.</summary>
    void PoolReset(SceneObject original);
}
