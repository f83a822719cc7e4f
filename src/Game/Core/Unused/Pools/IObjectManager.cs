namespace Duskroll.Core.Unused.Pools;

/// <summary>Creates and destroys scene objects, either directly or with a pool.</summary>
public interface IObjectManager
{
    SceneObject Instantiate(Template original);

    SceneObject Instantiate(Template original, Vector3 position, Quaternion rotation);

    /// <summary>Destroys the object after a delay in seconds of game time; 0 means at the end of the frame.</summary>
    void Destroy(SceneObject? obj, float t = 0);

    void DestroyImmediate(SceneObject? obj);
}
