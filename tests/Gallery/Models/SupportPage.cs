/*
 * Lines up the support units in one picture, the smaller ones in a front row at z = 12 and the
 * aircraft behind. Make sets up the surroundings first, and its local function Put then creates,
 * turns and scales each unit.
 */
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>All support units.</summary>
internal sealed class SupportPage : GalleryPage
{
    public override string Name => "models/support";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 7, 24), new(0, 2.5f, 0), 42);
        var kit = scene.Host.Get<ModelKit>();
        Put(Support.Drone, new(-5, 2, 12), 210, 1.4f);
        Put(Support.Turret, new(-1.5f, 0, 12), 215, 1.4f);
        Put(Support.Seeker, new(1.8f, 0, 12), 215, 1.4f);
        Put(Support.Missile, new(5, 1.6f, 12), 130, 1.2f);
        Put(Support.Helicopter, new(-6, 4.5f, 0), 220);
        Put(Support.Bomber, new(7, 7, -8), 215);

        // The turn is a yaw in degrees, and the size scales all axes equally. Units in the air get
        // their height from the place.
        void Put(Support kind, Vector3 place, float turn, float size = 1)
        {
            var made = kit.MakeSupport(kind);
            made.SetPose(place, Maths.Euler(0, turn, 0));
            made.LocalScale = new(size);
            scene.Add(made);
        }
    }
}
