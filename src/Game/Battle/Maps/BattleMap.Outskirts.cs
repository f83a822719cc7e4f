/*
 * Surrounds the painted ground with terrain and scatters trees and houses over it. MakeOutskirts
 * divides a square grid into meshes, which RaiseLand fills with vertices, and then calls Plant.
 * HeightAt is the one source of height: mesh, normals, plants and passing traffic all ask it, so
 * they agree without storing a height map. The positions of plants are checked against the
 * surfaces that Build collects, which therefore have to be there first.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Battle.Maps;

// Terrain around the battlefield: fields, hills, woods and distant houses.
public sealed partial class BattleMap
{
    /// <summary>
    /// Cells along each side of the terrain. Has to be a multiple of Part, here giving 4 by 4
    /// meshes; with a remainder, the last ones would run past Reach.
    /// </summary>
    private const int Cells = 72;
    private const int Part = 18;
    /// <summary>
    /// Metres from the middle of the map to the outer edge of the terrain.
    /// </summary>
    private const float Reach = 330;

    private void MakeOutskirts()
    {
        var surface = new Material(Shader.Solid, "Fields");
        surface.SetFloat("_Grain", 0.3f);
        surface.SetFloat("_RimIntensity", 0);
        // Split into parts, so that those out of sight are culled.
        for (var z = 0; z < Cells; z += Part)
        {
            for (var x = 0; x < Cells; x += Part)
            {
                // Copies for the lambda: a for loop has one variable for all its rounds, so a mesh
                // filled later would see the final values.
                var (firstX, firstZ) = (x, z);
                var land = new Mesh("Outskirts", mesh => RaiseLand(mesh, firstX, firstZ));
                Object.AddChild(new MeshRenderer(land, surface) { CastsShadow = false }.Object);
            }
        }
        Plant();
    }

    private void RaiseLand(Mesh mesh, int firstX, int firstZ)
    {
        const int Row = Part + 1;
        var land = new MeshBuilder { Bevel = 0 };
        for (var z = 0; z <= Part; z++)
        {
            for (var x = 0; x <= Part; x++)
            {
                // Neighbouring parts compute their common border from the same grid lines, so
                // heights and normals match there and no gap opens.
                var place = new Vector2(Line(firstX + x), Line(firstZ + z));
                land.Paint(FieldAt(place)).AddVertex(new Vector3(place.X, HeightAt(place), place.Y), SlopeAt(place));
            }
        }
        for (var z = 0; z < Part; z++)
        {
            for (var x = 0; x < Part; x++)
            {
                // Only the triangles are left out. The vertices stay, as the index formula below
                // counts on full rows.
                if (IsHidden(firstX + x, firstZ + z))
                    continue;
                // With 19 vertices in a row, the cell at x = 2, z = 1 has a = 21 and the corners
                // 21, 40, 41 and 22.
                var a = (z * Row) + x;
                land.AddTriangle(a, a + Row, a + Row + 1, Vector3.UnitY);
                land.AddTriangle(a, a + Row + 1, a + 1, Vector3.UnitY);
            }
        }
        land.Fill(mesh);

        bool IsHidden(int x, int z)
        {
            // Cells go only if they lie wholly inside the painted square by more than a metre, so
            // the terrain still reaches under its edge.
            var inside = (GroundSide / 2) - 1;
            return MathF.Max(MathF.Abs(Line(x)), MathF.Abs(Line(x + 1))) < inside
                && MathF.Max(MathF.Abs(Line(z)), MathF.Abs(Line(z + 1))) < inside;
        }

        // Higher resolution near the battlefield.
        static float Line(int i)
        {
            // Maps the index to -1..1, and the power then crowds lines around the middle: the
            // first cell beside it is about 1.5 metres wide, the outermost nearly 14.
            var t = ((2f * i) / Cells) - 1;
            return MathF.CopySign(MathF.Pow(MathF.Abs(t), 1.5f), t) * Reach;
        }
    }

    private void Plant()
    {
        // The seed makes the layout repeatable. Each draw shifts those after it, so an added or
        // removed one rearranges whatever follows.
        var random = new RandomSource((ulong)design.Outskirts.Seed);
        var trees = new List<Vector2>();
        for (var i = 0; i < design.Outskirts.Trees; i++)
        {
            // Clusters: two of three trees stand close to another one.
            var at = i % 3 != 0 && trees.Count > 0
                ? trees[random.Range(0, trees.Count)] + random.InsideCircle(12)
                : FromMiddle(random, 8, 110);
            // A rejected place isn't tried again, so the design's number is an upper limit.
            if (!IsFreeLand(at))
                continue;
            trees.Add(at);
            Add(random.Value < design.Outskirts.Pines ? Kind.Pine : Kind.Tree, at, i % 4);
        }
        for (var i = 0; i < design.Outskirts.Houses; i++)
        {
            var at = FromMiddle(random, 30, 90);
            if (IsFreeLand(at))
                Add(i % 3 == 2 ? Kind.Barn : Kind.House, at, i % 4);
        }

        void Add(Kind type, Vector2 at, int seed)
        {
            var item = Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = type, Seed = seed });
            foreach (var collider in item.Components.OfType<Engine.Physics.Collider>().ToList())
                collider.Enabled = false;
            Put(item, at, random.Range(0, 360));
            // Put has set the height to zero, so this has to follow it.
            item.Position = item.Position with { Y = HeightAt(at) };
        }
    }

    /// <summary>A random position at a distance from the battlefield's edge.</summary>
    private Vector2 FromMiddle(RandomSource random, float from, float to)
    {
        var turn = random.Range(0, MathF.Tau);
        var way = new Vector2(MathF.Sin(turn), MathF.Cos(turn));
        // Distance from the middle to the edge along this way. On a map of 100 by 60, due east
        // gives min(50 / 1, 30 / 0.01) = 50. The 0.01 prevents a division by zero.
        var edge = MathF.Min(
            design.Size.X / 2 / MathF.Max(MathF.Abs(way.X), 0.01f), design.Size.Y / 2 / MathF.Max(MathF.Abs(way.Y), 0.01f));
        return way * (edge + random.Range(from, to));
    }

    /// <summary>True outside the battlefield, away from roads and water.</summary>
    private bool IsFreeLand(Vector2 at) => IsOutside(at, 5) && !_surfaces.Exists(s => Covers(s.Paint, s.Course, at, 4));

    private bool IsOutside(Vector2 at, float by) =>
        MathF.Abs(at.X) > (design.Size.X / 2) + by || MathF.Abs(at.Y) > (design.Size.Y / 2) + by;

    /// <summary>Below the painted ground, the terrain is lowered to be hidden.</summary>
    private float HeightAt(Vector2 at)
    {
        var half = GroundSide / 2;
        var beyond = MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Y)) - half;
        if (beyond < -1)
            return -0.6f;
        // Hills start flat at the painted ground and reach full height 149 metres beyond it; at 74
        // metres, far is 0.5 and the height a quarter. The waves scale this by 0.15 to 1.85, so
        // they never turn a hill into a pit.
        var far = Maths.Clamp01((beyond + 1) / 150);
        return far * far * design.Outskirts.Hills * (1 + (0.45f * MathF.Sin((at.X * 0.019f) + design.Outskirts.Seed))
            + (0.4f * MathF.Cos(at.Y * 0.023f)));
    }

    private Vector3 SlopeAt(Vector2 at)
    {
        const float Step = 4;
        var (x, z) = (new Vector2(Step, 0), new Vector2(0, Step));
        // Normal from the height differences over 8 metres: land that rises by 2 towards +X gives
        // (-2, 8, 0) before normalising, leaning away from the rise.
        return Vector3.Normalize(new Vector3(HeightAt(at - x) - HeightAt(at + x), 2 * Step, HeightAt(at - z) - HeightAt(at + z)));
    }

    /// <summary>Colour of the fields, which form strips.</summary>
    private Color FieldAt(Vector2 at)
    {
        var fields = design.Outskirts.Fields;
        if (fields.Count == 0 || !IsOutside(at, MapPictures.Margin + 4))
            return design.Ground;
        // Slanted strips, numbered along both axes. With three colours, the factor 7 moves each
        // next row on by one colour.
        var cell = (int)MathF.Floor((at.X + (0.3f * at.Y)) / 46) + (7 * (int)MathF.Floor((at.Y - (0.3f * at.X)) / 34));
        // The remainder of a negative cell is negative in C#: with three colours, cell -1 gives
        // -1, then 2, which is a valid index.
        return fields[((cell % fields.Count) + fields.Count) % fields.Count];
    }
}
