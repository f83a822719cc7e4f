namespace Duskroll.Core.Unused.Pools;

/// <summary>A component that minds being used again.</summary>
public interface IPoolable
{
    /// <summary>Set once, by the pool that made the object.</summary>
    ObjectPool Pool { set; }

    /// <summary>The object goes back to the pool. The original is as the object was when it was made.</summary>
    void PoolReset(SceneObject original);
}
