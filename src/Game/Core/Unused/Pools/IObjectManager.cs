namespace Duskroll.Core.Unused.Pools;

/// <summary>Makes and destroys scene objects for spawners and effects: at once, or out of a pool.</summary>
public interface IObjectManager
{
    SceneObject Instantiate(Template original);

    SceneObject Instantiate(Template original, Vector3 position, Quaternion rotation);

    /// <summary>After some seconds of game time; 0 for the end of the frame.</summary>
    void Destroy(SceneObject? obj, float t = 0);

    void DestroyImmediate(SceneObject? obj);
}
