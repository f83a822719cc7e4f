/*
 * Generates a ring of ice shards fitted to a hull's width and length, and a small plane with a
 * separate propeller.
 */
namespace Duskroll.Engine.Models;

/// Builds what the cards of a battle bring along.
internal static class CardKit
{
    private static readonly Color _iron = new(0x2A2E33);

    /// Shards of ice that have grown around a hull of this size, up to the height of its tracks.
    public static MeshBuilder MakeIce(float width, float length, bool coarse)
    {
        const float Spacing = 0.42f;
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0, Shade = static (place, normal) => Maths.Lerp(0.55f, 1.1f, place.Y) + (0.12f * normal.X) };
        // The fixed seed gives the same ice for the same size. Adding or reordering draws changes
        // all later shards.
        var random = new RandomSource(7);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // A hull 6 long gets 15 shards on each side. The rows across the ends are lower, at
            // most 0.85 against 1.25.
            for (var z = -length / 2; z <= length / 2; z += Spacing)
                AddShard(new(side * (width / 2), 0, z + random.Range(-0.1f, 0.1f)), new(0, 0, side * -random.Range(4, 34)), random.Range(0.55f, 1.25f));
            for (var x = -width / 2; x <= width / 2; x += Spacing)
                AddShard(new(x + random.Range(-0.1f, 0.1f), 0, side * length / 2), new(side * random.Range(4, 34), 0, 0), random.Range(0.3f, 0.85f));
        }
        return mesh;

        void AddShard(Vector3 foot, Vector3 angles, float height)
        {
            var thick = height * random.Range(0.3f, 0.46f);
            // A five-sided ring looks the same after 72 degrees, so this range covers every
            // distinct turn.
            mesh.At(foot, angles with { Y = random.Range(0f, 72f) }).Paint(Color.Lerp(new(0x8CCBEA), new(0xE4F7FF), random.Value));
            mesh.Add(Solid.Loft(Solid.Ring(5, thick, thick), -0.1f, Solid.Ring(5, thick * 0.75f, thick * 0.75f), height * 0.6f));
            // Multiplying from the left shifts along the shard's own tilted axis, so the tip
            // starts where the lower part ends. For height 1, the lower part reaches 0.6 and the
            // tip adds 0.4.
            mesh.Place = Matrix4x4.CreateTranslation(0, height * 0.6f, 0) * mesh.Place;
            mesh.Add(Solid.Loft(Solid.Ring(5, thick * 0.75f, thick * 0.75f), 0, Solid.Ring(5, 0.02f, 0.02f), height * 0.4f));
        }
    }

    /// A plane without a pilot, 5 m wide, that looks along its z axis.
    public static MeshBuilder MakeScout(bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0.02f };
        mesh.At(0, 0, 0).Paint(new(0xC9CDC8)).Lathe([new(0, -1.5f), new(0.12f, -1.44f), new(0.2f, -0.7f), new(0.28f, 0.3f), new(0.27f, 0.9f), new(0.18f, 1.35f), new(0, 1.55f)], 12);
        mesh.At(0, 0.17f, 0.1f).Box(5, 0.07f, 0.52f);
        mesh.At(0, -0.27f, 0.9f).Paint(_iron).Lathe([new(0, -0.17f), new(0.12f, -0.12f), new(0.17f, 0), new(0.12f, 0.12f), new(0, 0.17f)], 10);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Half the fin's length, 0.475, at 38 degrees spans about 0.37 sideways, so both fins
            // meet near the middle as a V.
            mesh.At(new(side * 0.36f, 0.3f, -1.25f), new(0, 0, side * 38)).Paint(new(0xC9CDC8)).Box(0.95f, 0.05f, 0.38f);
            // Slightly thicker and longer than the wing, so that the coloured tip encloses it
            // instead of sharing its surfaces.
            mesh.At(side * 2.42f, 0.17f, 0.1f).Paint(new(0xF2A33A)).Box(0.4f, 0.08f, 0.54f);
        }
        return mesh;
    }

    /// What pushes it, around its own middle.
    public static MeshBuilder MakePropeller(bool coarse) => new MeshBuilder { Coarse = coarse, Bevel = 0 }.Paint(_iron).Box(1.1f, 0.1f, 0.03f);
}
