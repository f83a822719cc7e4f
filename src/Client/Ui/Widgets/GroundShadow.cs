/*
 * Flattens a model's triangles onto the ground and turns them into a soft, dark picture on a
 * rectangle there. Make works out the rectangle that holds the model's footprint and its shadow,
 * and from it the pixels per metre. Paint, which the texture gets as a callback, moves the points
 * into the picture with Cast, marks the triangles with Fill, softens them with Blur and stores the
 * result as alpha.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Widgets;

/// <summary>The soft shadow that a model casts on the ground below it. The renderer draws none for models between widgets.</summary>
internal static class GroundShadow
{
    /// <summary>Length of the shadow per metre of the model's height.</summary>
    private const float Reach = 1.1f;

    /// <summary>Pixels of the picture's longer side, and how far its edge is blurred.</summary>
    private const int Pixels = 160;
    private const int Softness = 4;
    private const float Strength = 0.85f;

    private static readonly Color _shade = new(0x0C0A0E);

    /// <summary>Creates the shadow of meshes with their places, for light that falls along <paramref name="way"/> on the ground.
    /// <paramref name="box"/> is their bounding box.</summary>
    public static MeshRenderer Make(List<(Mesh Mesh, Matrix4x4 Place)> parts, Bounds box, Vector2 way)
    {
        // For a box 4 wide, 2 high and 6 deep with way (1, 0), fall is 2.2 along X and edge 0.48.
        // The rectangle then measures 7.16 by 6.96 and the picture 160 by 156 pixels, where edge
        // covers over 10 pixels, enough for the 8 that two blurs spread.
        var (fall, edge) = (way * (Reach * box.Size.Y), MathF.Max(box.Size.X, box.Size.Z) * 0.08f);
        // Only a negative fall moves the corner, while the size grows by its length either way.
        var from = new Vector2(box.Min.X + MathF.Min(0, fall.X) - edge, box.Min.Z + MathF.Min(0, fall.Y) - edge);
        var size = new Vector2(box.Size.X + MathF.Abs(fall.X) + (2 * edge), box.Size.Z + MathF.Abs(fall.Y) + (2 * edge));
        var grain = Pixels / MathF.Max(size.X, size.Y);
        var (width, height) = ((int)MathF.Ceiling(size.X * grain), (int)MathF.Ceiling(size.Y * grain));
        var material = new Material(Shader.Clear, "Shadow");
        material.SetTexture("_MainTex", new Texture(width, height, Paint, "Shadow") { Repeats = false });
        return new(MakeGround(from, size, box.Min.Y + 0.01f), material) { CastsShadow = false };

        byte[] Paint()
        {
            var dark = new float[width * height];
            foreach (var (mesh, place) in parts)
            {
                var points = Array.ConvertAll(mesh.Vertices, point => Cast(Vector3.Transform(point, place)));
                for (var i = 0; i + 2 < mesh.Triangles.Length; i += 3)
                    Fill(dark, width, points[mesh.Triangles[i]], points[mesh.Triangles[i + 1]], points[mesh.Triangles[i + 2]]);
            }
            // Two passes in each direction look round.
            for (var pass = 0; pass < 2; pass++)
            {
                dark = Blur(dark, width, height, 1, 0);
                dark = Blur(dark, width, height, 0, 1);
            }
            // Transparent pixels get the shade too, so that filtering at the rim mixes in no other
            // colour.
            var pixels = new byte[width * height * 4];
            for (var i = 0; i < dark.Length; i++)
            {
                (pixels[i * 4], pixels[(i * 4) + 1], pixels[(i * 4) + 2], pixels[(i * 4) + 3]) = (
                    (byte)(_shade.R * 255), (byte)(_shade.G * 255), (byte)(_shade.B * 255), (byte)(dark[i] * Strength * 255));
            }
            return pixels;
        }

        // Shifts a point along way in proportion to its height above the box's bottom, so the
        // shadow starts where the model stands. Row 0 gets the lowest Z, which the Uvs in
        // MakeGround rely on.
        Vector2 Cast(Vector3 point) =>
            (new Vector2(point.X, point.Z) + (way * (Reach * (point.Y - box.Min.Y))) - from) * grain;
    }

    /// <summary>A rectangle that is seen from above. The picture's first row is at its far edge.</summary>
    private static Mesh MakeGround(Vector2 from, Vector2 size, float height)
    {
        var to = from + size;
        return new("Shadow")
        {
            Vertices = [new(from.X, height, from.Y), new(from.X, height, to.Y), new(to.X, height, to.Y), new(to.X, height, from.Y)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Uvs = [new(0, 1), new(0, 0), new(1, 0), new(1, 1)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
    }

    /// <summary>
    /// Sets pixels whose centre is inside to 1 instead of adding to them, so overlapping triangles
    /// don't darken each other.
    /// </summary>
    private static void Fill(float[] dark, int width, Vector2 a, Vector2 b, Vector2 c)
    {
        var area = Cross(b - a, c - a);
        // Without area, each product below would be 0 and the whole bounding box would be filled.
        if (area == 0)
            return;
        var (low, high) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        var height = dark.Length / width;
        for (var y = Math.Max(0, (int)low.Y); y <= Math.Min(height - 1, (int)high.Y); y++)
        {
            for (var x = Math.Max(0, (int)low.X); x <= Math.Min(width - 1, (int)high.X); x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                // The factor area makes the test work for both winding directions.
                if (Cross(b - a, point - a) * area >= 0 && Cross(c - b, point - b) * area >= 0 && Cross(a - c, point - c) * area >= 0)
                    dark[(y * width) + x] = 1;
            }
        }
    }

    private static float Cross(Vector2 one, Vector2 other) => (one.X * other.Y) - (one.Y * other.X);

    /// <summary>
    /// Averages 9 pixels along one direction into a new array, since writing in place would feed
    /// softened values into the next pixels. Places outside the picture count as 0, so the shadow
    /// fades towards the border.
    /// </summary>
    private static float[] Blur(float[] dark, int width, int height, int stepX, int stepY)
    {
        var soft = new float[dark.Length];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var sum = 0f;
                for (var i = -Softness; i <= Softness; i++)
                {
                    var (column, row) = (x + (i * stepX), y + (i * stepY));
                    if (column >= 0 && column < width && row >= 0 && row < height)
                        sum += dark[(row * width) + column];
                }
                soft[(y * width) + x] = sum / ((2 * Softness) + 1);
            }
        }
        return soft;
    }
}
