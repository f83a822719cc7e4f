/*
 * Builds a battlefield and splits the picture into four quarters, each with its own camera. Flight
 * moves the main camera around the map, while the other three are placed once: one above the
 * centre, one at the first spawn and one at a fixed place. The nested classes only supply the name
 * of the map, which serves both as the page's name and as the asset to load.
 */
using Duskroll.Battle.Maps;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Gallery.Battle;

namespace Duskroll.Gallery.Maps;

/// <summary>A battlefield built from its map file: seen by a camera that circles it, from above, and from a player's position with tanks at
/// 25 and 50 m.</summary>
internal abstract class MapPage(string map) : GalleryPage
{
    public override string Name => $"maps/{map}";

    public override void Make(Scene scene)
    {
        var assets = scene.Host.Get<AssetStore>();
        assets.Register(MapDesign.Kind);
        var design = assets.Load<MapDesign>(map);
        scene.Add(new BattleMap(design));
        scene.Add(new Flight());
        // The eye is 1 m off the centre, since a view straight down would leave the camera's
        // upward direction undefined.
        Look(scene, new Vector3(0, 118, -1), Vector3.Zero, new Rect(0.5f, 0.5f, 0.5f, 0.5f));
        LookFrom(scene, design.Spawns[0], new Rect(0, 0, 0.5f, 0.5f));
        LookFrom(scene, new MapSpawn { At = new(-26, -30), Turn = 45 }, new Rect(0.5f, 0, 0.5f, 0.5f));
    }

    /// <summary>
    /// Offsets are turned with the place. At the origin with turn 0, the camera is at (0, 5, -9)
    /// and looks at (0, 1, 14); the tanks at 25 and 50 m are measured from the place, so they are
    /// 34 and 59 m ahead of the camera.
    /// </summary>
    private static void LookFrom(Scene scene, MapSpawn place, Rect part)
    {
        var ahead = Maths.Euler(0, place.Turn, 0);
        var eye = new Vector3(place.At.X, 0, place.At.Y);
        Look(scene, eye + ahead.Rotate(new Vector3(0, 5, -9)), eye + ahead.Rotate(new Vector3(0, 1, 14)), part);
        foreach (var (tank, at) in new[] { ("thistle", new Vector3(-4, 0, 25)), ("boulder", new Vector3(4, 0, 50)) })
            TankDummy.Place(scene, tank, eye + ahead.Rotate(at), place.Turn + 120);
    }

    private static void Look(Scene scene, Vector3 from, Vector3 to, Rect part)
    {
        var camera = scene.Add(new Camera { FieldOfView = 55, Viewport = part, Order = 1 });
        camera.Object.Position = from;
        camera.Object.LookAt(to);
    }

    public sealed class FarmRoad() : MapPage("farm-road");

    public sealed class HarvestRidge() : MapPage("harvest-ridge");

    public sealed class OldHarbour() : MapPage("old-harbour");

    public sealed class QuarryNine() : MapPage("quarry-nine");

    public sealed class SaltmarshCrossing() : MapPage("saltmarsh-crossing");

    public sealed class StationTwelve() : MapPage("station-twelve");

    private sealed class Flight : Component
    {
        private readonly Camera _camera = new()
        {
            FieldOfView = 55, Viewport = new(0, 0.5f, 0.5f, 0.5f), Object = { Tag = Camera.MainTag },
        };

        protected override void Build() => Children = [_camera];

        protected override void OnFrame()
        {
            // Starts at 200 degrees and gains 6 per second, so a full circle takes 60 s. Turning
            // the offset about the vertical axis keeps the height at 30 and the distance from the
            // axis at 62.
            var turn = 200 + ((float)Clock.Time * 6);
            _camera.Object.Position = Maths.Euler(0, turn, 0).Rotate(new Vector3(0, 30, 62));
            _camera.Object.LookAt(new Vector3(0, 0, 0));
        }
    }
}
