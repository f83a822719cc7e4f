/*
 * Shows the movement on a map by flying the main camera past it while a plane is in the sky. Make
 * loads the map, hands the plane to ScenarioPlanes, and builds a FlyPath that carries the camera
 * and takes its nodes from _stops. When the path ends, its event starts it again.
 */
using Duskroll.Battle.Maps;
using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Maps;

/// <summary>A flight along a stream and below a windmill, with a plane in the sky: a map's automatic animations.</summary>
internal sealed class MotionPage : GalleryPage
{
    /// <summary>
    /// In the order of the flight. Place and Look must differ, since their difference gives the
    /// direction of view.
    /// </summary>
    private static readonly (Vector3 Place, Vector3 Look)[] _stops =
    [
        (new(-6, 3, -44), new(4, 0, -20)), (new(-2, 2.4f, -22), new(3, 0, 2)), (new(-12, 5, 4), new(-20, 8, 17)),
        (new(-36, 11, 2), new(-22, 9, 17)),
    ];

    public override string Name => "maps/motion";

    public override float ShotAfter => 6;

    public override void Make(Scene scene)
    {
        var assets = scene.Host.Get<AssetStore>();
        assets.Register(MapDesign.Kind);
        scene.Add(new BattleMap(assets.Load<MapDesign>("saltmarsh-crossing")));
        var plane = new Duskroll.Battle.Maps.Motion.Plane(scene.Host.Get<ModelKit>().MakePlane(new(0x6E7A70)), 4) { XOffset = 20 };
        scene.Add(new ScenarioPlanes(plane) { TimeRange = new(0.5f, 1) });
        var flight = new FlyPath { Components = { new Camera { FieldOfView = 55 } }, Object = { Tag = Camera.MainTag } };
        flight.SetSpeed(9);
        foreach (var (place, look) in _stops)
        {
            var node = flight.CreateNode();
            node.Object.SetPose(place, Maths.LookRotation(look - place));
            flight.AddNodeLast(node);
        }
        // Restarts the path at its end, so the flight goes on however long the page is open.
        flight.EventFinishedPath += () => flight.PlayForward(true);
        scene.Add(flight);
    }
}
