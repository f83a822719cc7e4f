using Duskroll.Battle.Maps;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Gallery.Maps;

/// A battlefield as it is built from its file, from a camera that flies around it.
internal abstract class MapPage(string map) : GalleryPage
{
    public override string Name => $"maps/{map}";

    public override void Make(Scene scene)
    {
        var assets = scene.Host.Get<AssetStore>();
        assets.Register(MapDesign.Kind);
        scene.Add(new BattleMap(assets.Load<MapDesign>(map)));
        scene.Add(new Flight());
    }

    public sealed class HarvestRidge() : MapPage("harvest-ridge");

    public sealed class OldHarbour() : MapPage("old-harbour");

    public sealed class QuarryNine() : MapPage("quarry-nine");

    public sealed class SaltmarshCrossing() : MapPage("saltmarsh-crossing");

    public sealed class StationTwelve() : MapPage("station-twelve");

    private sealed class Flight : Component
    {
        private readonly Camera _camera = new() { FieldOfView = 55, Object = { Tag = Camera.MainTag } };

        protected override void Build() => Children = [_camera];

        protected override void OnFrame()
        {
            var turn = 200 + ((float)Clock.Time * 6);
            _camera.Object.Position = Maths.Euler(0, turn, 0).Rotate(new Vector3(0, 30, 62));
            _camera.Object.LookAt(new Vector3(0, 0, 0));
        }
    }
}
