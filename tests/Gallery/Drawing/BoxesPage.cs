/*
 * Builds a scene from code alone, without loading models: light, sky, main camera, ground and nine
 * boxes. All geometry comes from MakeBox, and the nine boxes share one mesh and one material,
 * differing only in their objects' poses.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Gallery.Drawing;

/// <summary>Boxes in the evening sun: a minimal scene with light, shadow, haze and sky.</summary>
internal sealed class BoxesPage : GalleryPage
{
    public override string Name => "drawing/boxes";

    public override void Make(Scene scene)
    {
        scene.Add(new Light { Object = { Rotation = Maths.Euler(18, -125, 0) } });
        scene.Add(new Sky());
        var camera = scene.Add(new Camera { Object = { Tag = Camera.MainTag, Position = new(0, 4, -12) } });
        camera.Object.LookAt(new Vector3(0, 1, 0));
        var ground = new Material(Shader.Solid) { Color = new(0x6A6A45) };
        // The box is 1 high and its centre lies at -0.5, so the ground's surface is at height 0.
        scene.Add(new MeshRenderer(MakeBox(new(600, 1, 600)), ground) { Object = { Position = new(0, -0.5f, 0) } });
        var material = new Material(Shader.Solid) { Color = new(0x6F8347) };
        var box = MakeBox(Vector3.One);
        for (var i = 0; i < 9; i++)
        {
            // Three columns at x -4, 0 and 4, and three rows at z 0, 8 and 16: box 5 stands at x
            // 4, z 8, turned by 100 degrees. The height of 0.75 is half the scaled size, which
            // puts the boxes on the ground.
            scene.Add(new MeshRenderer(box, material)
            {
                Object =
                {
                    Position = new((i % 3 * 4) - 4, 0.75f, i / 3 * 8), Rotation = Maths.Euler(0, i * 20, 0), LocalScale = new(1.5f),
                },
            });
        }
    }

    private static Mesh MakeBox(Vector3 size)
    {
        var (vertices, normals, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<int>());
        foreach (var normal in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ })
        {
            // Must not be parallel to the normal, or the cross product below would be zero; hence
            // Z for the top and the bottom.
            var up = normal.Y == 0 ? Vector3.UnitY : Vector3.UnitZ;
            var right = Vector3.Cross(up, -normal);
            var first = vertices.Count;
            foreach (var (x, y) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
            {
                // The sum is 1 or -1 on each axis, and half the size makes it a corner: (1, -1, 1)
                // becomes (300, -0.5, 300) for the ground. Faces share no corners, since each
                // needs its own normal, so a box has 24 vertices.
                vertices.Add((normal + (right * x) + (up * y)) * size / 2);
                normals.Add(normal);
            }
            // Two triangles along one diagonal. The corners run in the same direction on all six
            // faces, so the winding agrees.
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return new Mesh("Box") { Vertices = [.. vertices], Normals = [.. normals], Triangles = [.. triangles] };
    }
}
