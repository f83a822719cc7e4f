/*
 * Sets up the outdoor scene, then takes each model from the host's ModelKit and hands it to the
 * local Put, which poses it, adds it to the scene and returns it for further changes.
 */
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>Crates, coins and fuel cans.</summary>
internal sealed class TreasuresPage : GalleryPage
{
    public override string Name => "models/treasures";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(1, 2.6f, 6.6f), new(0, 0.4f, 0), 42);
        var kit = scene.Host.Get<ModelKit>();
        Put(kit.MakeCrate(new(new(0x2B5F96), new(0xA9D6FF))), new(-2, 0, 0), 20);
        var open = Put(kit.MakeCrate(new(new(0x9A6A1C), new(0xE8B52E))), new(0.2f, 0, -0.6f), -10);
        // The lid is found by name in the crate that Put returned, and tilted back. The coins of
        // the next line share this crate's X, Z and turn, 0.6 higher, so they move only if both
        // lines change.
        open.Find("Lid")!.LocalRotation = Maths.Euler(-100, 0, 0);
        Put(kit.MakeCoins(new(0xF2B92E), new(0.7f, 0.44f), 0.3f), new(0.2f, 0.6f, -0.6f), -10);
        Put(kit.MakeCoins(new(0xF2B92E), new(1, 1), 0.6f), new(2.4f, 0, 0), 0);
        Put(kit.MakeCoins(new(0xC9CED2), new(0.6f, 0.6f), 0.2f), new(0.6f, 0, 1.4f), 0);
        Put(kit.MakeCan(new(0x7FA83A)), new(-1.1f, 0, 1.6f), 15);
        Put(kit.MakeCan(new(0xF2B431)), new(-0.2f, 0, 1.9f), -10);

        Put(kit.MakePig(), new(2.6f, 0, 2), 40);

        SceneObject Put(SceneObject thing, Vector3 place, float turn)
        {
            thing.SetPose(place, Maths.Euler(0, turn, 0));
            scene.Add(thing);
            return thing;
        }
    }
}
