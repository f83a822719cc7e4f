using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Models;

namespace Duskroll.Gallery.Drawing;

/// <summary>Three cameras: the left and the right half of the screen with different fields of view, and a small picture above both that
/// only shows the tank. With radial blur.</summary>
internal sealed class CamerasPage : GalleryPage
{
    public override string Name => "drawing/cameras";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 4, -12), new(0, 1, 0), 50);
        var main = scene.Roots.Select(root => root.Get<Camera>()).First(camera => camera != null)!;
        main.Viewport = new Rect(0, 0, 0.6f, 1);
        main.Object.Add(new RadialBlur { Strength = 0.6f });
        AddCamera(scene, new Rect(0.6f, 0, 0.4f, 1), new(9, 2, 6), 25, 1);
        var small = AddCamera(scene, new Rect(0.42f, 0.68f, 0.36f, 0.3f), new(0, 12, -0.1f), 40, 2);
        (small.Ground, small.BackgroundColor, small.Layers) = (Camera.Background.Color, new(0x1C242B), 1 << Engine.Physics.Layers.Tank);

        var tank = scene.Add(scene.Host.Get<ModelKit>().MakeTank(scene.Host.Get<AssetStore>().Load<TankDesign>("gnat")));
        foreach (var renderer in tank.Renderers)
            renderer.Object.Layer = Engine.Physics.Layers.Tank;
    }

    private static Camera AddCamera(Scene scene, Rect part, Vector3 place, float fieldOfView, int order)
    {
        var camera = scene.Add(new Camera { Viewport = part, FieldOfView = fieldOfView, Order = order, Object = { Position = place } });
        camera.Object.LookAt(new Vector3(0, 1, 0));
        return camera;
    }
}
