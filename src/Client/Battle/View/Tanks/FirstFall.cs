using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

/// <summary>The first part that falls to the ground costs the time to get ready for it. So one falls out of sight while a battle
/// loads, and no explosion holds up the game later.</summary>
public sealed class FirstFall
{
    private const float Depth = -300;

    public FirstFall(Host host)
    {
        // A solid without a body would count as a part of the map.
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
