/*
 * Builds the common outdoor setting, with the main camera at the eye and turned to the target, and
 * returns that camera so that a page can schedule its steps on it.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Models;

/// <summary>Ground, sky and a low sun for pages with models.</summary>
internal static class Outdoors
{
    public static Camera Make(Scene scene, Vector3 eye, Vector3 target, float fieldOfView)
    {
        scene.Add(new Light { Object = { Rotation = Maths.Euler(26, 130, 0) } });
        scene.Add(new Sky());
        var camera = scene.Add(new Camera { FieldOfView = fieldOfView, Object = { Tag = Camera.MainTag, Position = eye } });
        camera.Object.LookAt(target);
        var ground = scene.Add(new MeshRenderer(
            new MeshBuilder { Bevel = 0 }.Box(600, 1, 600).ToMesh("Ground"),
            new Material(Shader.Solid) { Color = new(0x6A6A45) }));
        // The box is 1 thick, so its top lies at height 0, where pages place their models.
        ground.Object.Position = new(0, -0.5f, 0);
        ground.Object.Add(new BoxCollider { Size = new(600, 1, 600) });
        return camera;
    }
}
