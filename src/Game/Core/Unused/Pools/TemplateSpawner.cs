/*
 * Creates the template's instance on start, unless SpawnInstance has already done so, and destroys
 * it when this component is destroyed or reset by a pool. Instances come from the pool when one is
 * set, otherwise from the default object manager.
 */
namespace Duskroll.Core.Unused.Pools;

/// <summary>Spawns one instance of a template as its child.</summary>
public sealed class TemplateSpawner : Component, IPoolable
{
    private SceneObject? _instance;
    private ObjectPool? _pool;

    public Template? Template { get; init; }

    public ObjectPool Pool
    {
        set
        {
            _pool = value;
            if (Template != null)
                _pool.PreparePool(Template, 1);
        }
    }

    private IObjectManager Manager => _pool ?? ObjectManager.Default;

    public void SpawnInstance()
    {
        if (Template == null)
            return;
        _instance = Manager.Instantiate(Template, Object.Position, Object.Rotation);
        _instance.Name = Template.Name;
        // Put back after SetParent, so that the instance ends with the local scale it had before,
        // whatever parenting does to it.
        var scale = _instance.LocalScale;
        _instance.SetParent(Object);
        _instance.LocalScale = scale;
    }

    public void DestroyInstance()
    {
        if (_instance.Exists())
            Manager.Destroy(_instance);
        _instance = null;
    }

    public void PoolReset(SceneObject original) => DestroyInstance();

    protected override void OnStart()
    {
        if (!_instance.Exists())
            SpawnInstance();
    }

    protected override void OnDestroyed() => DestroyInstance();
}
