using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// Every tank that designers described, side by side.
internal sealed class TanksPage : GalleryPage
{
    public override string Name => "models/tanks";

    public override void Make(Scene scene)
    {
        scene.Add(new Light { Object = { Rotation = Maths.Euler(24, 130, 0) } });
        scene.Add(new Sky());
        var camera = scene.Add(new Camera { FieldOfView = 35, Object = { Tag = Camera.MainTag, Position = new(2, 5, 22) } });
        camera.Object.LookAt(new Vector3(0, 1.2f, 0));
        scene.Add(new MeshRenderer(new MeshBuilder { Bevel = 0 }.Box(600, 1, 600).ToMesh("Ground"), new Material(Shader.Solid) { Color = new(0x6A6A45) }) { Object = { Position = new(0, -0.5f, 0) } });
        var x = -6.5f;
        foreach (var design in Designs.All(scene.Host))
        {
            var tank = scene.Host.Get<ModelKit>().MakeTank(design);
            scene.Add(tank);
            tank.Object.SetPose(new(x, 0, 0), Maths.Euler(0, -35, 0));
            x += 6.5f;
        }
    }
}
