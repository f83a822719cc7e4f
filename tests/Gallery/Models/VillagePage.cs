/*
 * Builds an outdoor scene from a table of kinds, positions and turns. The loop makes one model for
 * each row with the host's ModelKit, poses it at height 0 and adds it to the scene, so a further
 * object needs only a further row.
 */
using Duskroll.Engine.Models;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Gallery.Models;

/// <summary>One of each object that maps can contain.</summary>
internal sealed class VillagePage : GalleryPage
{
    public override string Name => "models/village";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(4, 13, 44), new(0, 1, 0), 46);
        (Kind Type, float X, float Z, float Turn)[] things =
        [
            (Kind.House, -20, 2, -30), (Kind.Barn, -4, -14, -64), (Kind.Church, 13, -8, -28), (Kind.Ruin, 27, 3, 20),
            (Kind.House, -33, -12, 24),
            (Kind.Tree, -12, -3, 0), (Kind.Tree, 24, -14, 40), (Kind.Pine, -27, -22, 0), (Kind.Pine, -23, -25, 0),
            (Kind.Pine, 33, -20, 0), (Kind.Bush, -11, 8, 0), (Kind.Bush, 18, 8, 0),
            (Kind.Rock, 20, 14, 0), (Kind.Well, 0, 4, 0), (Kind.LampPost, 4, 9, 180), (Kind.Haystack, -7, 3, 0),
            (Kind.Wall, -14, 12, 80), (Kind.LowWall, 11, 14, 84),
            (Kind.Fence, 3, 17, 90), (Kind.Fence, -3, 17, 90), (Kind.Sandbags, -9, 18, 76), (Kind.Barrier, 8, 21, 10),
            (Kind.Crate, -2, 22, 20), (Kind.Crates, 15, 20, 0), (Kind.Barrel, 0.5f, 22.5f, 0), (Kind.Barrel, 1.6f, 22.1f, 0),
            (Kind.Windmill, -2, -38, -20), (Kind.Cart, 9, 6, 40), (Kind.Hedge, 21, 19, 76), (Kind.HayBale, -3, 8, 30),
            (Kind.Woodpile, -16, 18, 70), (Kind.Stall, 6, 3, 10),
            (Kind.Signpost, -5, 12, 0), (Kind.Reeds, -7, 23, 0),
        ];
        for (var i = 0; i < things.Length; i++)
        {
            // The seed is the row's index, so a row gets the same seed on each run, while rows of
            // one kind get different ones: the three pines have 7, 8 and 9. A row inserted in the
            // middle shifts the seeds of those after it; one at the end doesn't.
            var thing = scene.Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = things[i].Type, Seed = i });
            thing.SetPose(new(things[i].X, 0, things[i].Z), Maths.Euler(0, things[i].Turn, 0));
            scene.Add(thing);
        }
    }
}
