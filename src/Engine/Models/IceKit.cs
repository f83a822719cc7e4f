/*
 * Surrounds a width by length rectangle, centred on the origin, with five-sided shards in one
 * mesh. Make walks the long sides and the ends, and AddShard draws the rest of each shard from the
 * same random source. Its fixed seed means that adding or reordering draws changes the shards that
 * follow.
 */
namespace Duskroll.Engine.Models;

/// <summary>Builds the ice around a frozen tank's hull, as high as its tracks.</summary>
internal static class IceKit
{
    private const float Spacing = 0.42f;

    public static MeshBuilder Make(float width, float length, bool coarse)
    {
        var mesh = new MeshBuilder
        {
            Coarse = coarse, Bevel = 0, Shade = static (place, normal) => Maths.Lerp(0.55f, 1.1f, place.Y) + (0.12f * normal.X),
        };
        var random = new RandomSource(7);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            for (var z = -length / 2; z <= length / 2; z += Spacing)
                AddShard(
                    new(side * (width / 2), 0, z + random.Range(-0.1f, 0.1f)), new(0, 0, side * -random.Range(4, 34)),
                    random.Range(0.55f, 1.25f));
            for (var x = -width / 2; x <= width / 2; x += Spacing)
                AddShard(
                    new(x + random.Range(-0.1f, 0.1f), 0, side * length / 2), new(side * random.Range(4, 34), 0, 0),
                    random.Range(0.3f, 0.85f));
        }
        return mesh;

        void AddShard(Vector3 foot, Vector3 angles, float height)
        {
            var thick = height * random.Range(0.3f, 0.46f);
            // A ring of five corners repeats every 72 degrees, so this range covers every distinct
            // turn.
            mesh.At(foot, angles with { Y = random.Range(0f, 72f) }).Paint(Color.Lerp(new(0x8CCBEA), new(0xE4F7FF), random.Value));
            mesh.Add(Solid.Loft(Solid.Ring(5, thick, thick), -0.1f, Solid.Ring(5, thick * 0.75f, thick * 0.75f), height * 0.6f));
            // The left factor applies first, so this moves up the shard's own tilted axis, and the
            // tip starts where the trunk ends.
            mesh.Place = Matrix4x4.CreateTranslation(0, height * 0.6f, 0) * mesh.Place;
            mesh.Add(Solid.Loft(Solid.Ring(5, thick * 0.75f, thick * 0.75f), 0, Solid.Ring(5, 0.02f, 0.02f), height * 0.4f));
        }
    }
}
