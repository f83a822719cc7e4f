using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Builds a piggy bank, 1.9 m long, which faces along z. Helmet and coin are separate meshes.</summary>
internal static class PigKit
{
    private const float BodyHeight = 1.02f;

    private static readonly Color _skin = new(0xF2908E);
    private static readonly Color _hoof = new(0xD4686A);
    private static readonly Color _dark = new(0x3A1E1E);
    private static readonly Vector3 _upright = new(-90, 0, 0);

    /// <summary>Centre of the head, where the helmet sits.</summary>
    public static Vector3 Head => new(0, 1.2f, 0.86f);

    /// <summary>Position of the coin's slot.</summary>
    public static Vector3 Slot => new(0, 1.66f, -0.12f);

    public static MeshBuilder MakeBody(bool coarse)
    {
        var mesh = new MeshBuilder
        {
            Coarse = coarse, Bevel = 0.02f,
            Shade = static (place, normal) => Maths.Lerp(0.72f, 1.05f, place.Y / 1.4f) * (normal.Y < -0.5f ? 0.85f : 1),
        };
        mesh.At(0, BodyHeight, -0.12f).Paint(_skin).Lathe(Round(0.68f, 0.86f), 32);
        mesh.At(Head.X, Head.Y, Head.Z).Lathe(Round(0.46f, 0.44f), 28);
        // The snout with its nostrils.
        mesh.At(0, 1.12f, 1.32f).Paint(new(0xF6A9A4)).Lathe(
            [new(0, -0.2f), new(0.2f, -0.2f), new(0.215f, 0.05f), new(0.19f, 0.1f), new(0, 0.1f)], 20);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.At(side * 0.075f, 1.13f, 1.42f).Paint(_dark).Lathe(Round(0.035f, 0.02f), 10);
            mesh.At(side * 0.24f, 1.32f, 1.2f).Lathe(Round(0.05f, 0.05f), 12);
            mesh.At(side * 0.235f, 1.345f, 1.24f).Paint(Color.White).Lathe(Round(0.016f, 0.016f), 8);
            mesh.At(new(side * 0.34f, 1.52f, 0.86f), new(-12, side * 14, side * -32)).Paint(_skin)
                .Add(Solid.Loft(Solid.Rectangle(0.26f, 0.07f), 0, Solid.Rectangle(0.05f, 0.04f), 0.3f), 0.02f);
            foreach (var z in (ReadOnlySpan<float>)[-0.54f, 0.24f])
            {
                mesh.At(new(side * 0.3f, 0.36f, z), _upright).Paint(_skin).Lathe(
                    [new(0, -0.3f), new(0.17f, -0.3f), new(0.18f, 0.4f), new(0, 0.4f)], 18);
                mesh.At(new(side * 0.3f, 0.07f, z), _upright).Paint(_hoof).Lathe(
                    [new(0, -0.07f), new(0.18f, -0.07f), new(0.19f, 0.05f), new(0, 0.05f)], 18);
            }
        }
        // A curled tail.
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.9f);
            mesh.At(0.07f * cos, 1.2f + (0.07f * sin), -0.98f - (i * 0.014f)).Paint(_skin).Lathe(Round(0.032f, 0.032f), 8);
        }
        return mesh.At(Slot.X, Slot.Y + 0.03f, Slot.Z).Paint(_dark).Box(0.1f, 0.05f, 0.56f, 0.01f);
    }

    /// <summary>A steel helmet with its brim around the origin.</summary>
    public static MeshBuilder MakeHelmet(bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse };
        return mesh.At(default, _upright).Paint(new(0x7A7B3C)).Lathe(
            [
                new(0.4f, -0.02f), new(0.53f, -0.05f), new(0.54f, -0.02f), new(0.475f, 0.04f), new(0.465f, 0.14f), new(0.41f, 0.27f),
                new(0.29f, 0.38f), new(0.14f, 0.43f), new(0, 0.44f),
            ], 28);
    }

    /// <summary>A coin that stands on edge.</summary>
    public static MeshBuilder MakeCoin(bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse };
        return mesh.At(default, new(0, 90, 0)).Paint(new(0xF2B431)).Lathe(
            [
                new(0, -0.02f), new(0.19f, -0.02f), new(0.2f, -0.035f), new(0.25f, -0.035f), new(0.25f, 0.035f), new(0.2f, 0.035f),
                new(0.19f, 0.02f), new(0, 0.02f),
            ], 28);
    }

    /// <summary>Lathe profile of an ellipsoid.</summary>
    private static Vector2[] Round(float radius, float length)
    {
        const int steps = 14;
        var outline = new Vector2[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(((float)i / steps * MathF.PI) - (MathF.PI / 2));
            outline[i] = new(MathF.Max(0, cos) * radius, sin * length);
        }
        return outline;
    }
}
