/*
 * Makes objects below one fixed parent through ObjectManager.Make, and passes destruction on to
 * ObjectManager.Default, whatever parent the object has. Without a given pose, the made object
 * keeps its own.
 */
namespace Duskroll.Core.Unused.Pools;

/// <summary>Creates objects as children of a parent.</summary>
public readonly struct AutoParentObjectManager(SceneObject parent) : IObjectManager
{
    public SceneObject Instantiate(Template original) => ObjectManager.Make(original, null, parent);

    public SceneObject Instantiate(Template original, Vector3 position, Quaternion rotation) =>
        ObjectManager.Make(original, new(position, rotation), parent);

    public void Destroy(SceneObject? obj, float t) => ObjectManager.Default.Destroy(obj, t);

    public void DestroyImmediate(SceneObject? obj) => ObjectManager.Default.DestroyImmediate(obj);
}
