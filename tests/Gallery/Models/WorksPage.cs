/*
 * Builds an outdoor scene from a table of kinds, positions and turns: each row becomes one model
 * of the host's ModelKit, posed at height 0.
 */
using Duskroll.Engine.Models;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Gallery.Models;

/// <summary>Objects of quarries, harbours and stations.</summary>
internal sealed class WorksPage : GalleryPage
{
    public override string Name => "models/works";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(4, 12, 40), new(0, 2, 0), 46);
        (Kind Type, float X, float Z, float Turn)[] things =
        [
            (Kind.Cliff, -24, -12, 70), (Kind.Cliff, -17, -15, 80), (Kind.Crane, 4, -12, 30), (Kind.WaterTower, 18, -8, 0),
            (Kind.Wagon, -4, 2, 70), (Kind.Gravel, -18, 2, 0),
            (Kind.Container, 12, 3, 60), (Kind.Truck, 2, 10, 50), (Kind.Pipes, 21, 8, 40), (Kind.Boat, -8, 12, 60),
            (Kind.DeadTree, -15, 13, 0), (Kind.Platform, 12, 17, 80),
        ];
        for (var i = 0; i < things.Length; i++)
        {
            // Seeds follow the order of the table: the two cliffs get 0 and 1, the platform at the
            // end 11. Moving a row therefore gives other seeds to the rows it passes.
            var thing = scene.Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = things[i].Type, Seed = i });
            thing.SetPose(new(things[i].X, 0, things[i].Z), Maths.Euler(0, things[i].Turn, 0));
            scene.Add(thing);
        }
    }
}
