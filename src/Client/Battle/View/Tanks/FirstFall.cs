using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Warms up the physics engine while a battle loads, with a falling object out of sight: the first one takes time, and would cause
/// a hitch at the first explosion.</summary>
public sealed class FirstFall
{
    private const float Depth = -300;

    public FirstFall(Host host)
    {
        // Kinematic, since a collider without a body would count as a part of the map.
        Add("Ground below", 0, isFalling: false);
        Add("Crumb", 0.98f, isFalling: true);

        void Add(string name, float height, bool isFalling)
        {
            var item = new SceneObject(name) { Position = new Vector3(0, Depth + height, 0) };
            item.Add(new BoxCollider());
            item.Add(new RigidBody { Kinematic = !isFalling });
            host.Scenes.Current.Add(item);
            item.Destroy(0.3f);
        }
    }
}
