/*
 * Shapes the running gear: wheel places and radii come from the design, the belt is wrapped around
 * them, and meshes are made for a wheel and a track. The constructor stores the result of MakeBelt
 * in Belt, so the design, IsCoarse and _tolerance must be set before that call. MakeTrack then
 * turns that outline into geometry, and relies on its direction to tell outside from inside. Side
 * views are Vector2 values with z in X and height in Y.
 */
namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    /// <summary>A track's outline from the side as a closed line of z and y, in the order in which it moves when driving forwards: back
    /// along the ground.</summary>
    public Vector2[] Belt { get; }

    /// <summary>
    /// The cap keeps separate wheels apart: two radii of 0.49 make 0.98 of the spacing. A 6 m hull
    /// with five wheels has a spacing of 0.99 m, so the radius is at most about 0.485 m.
    /// </summary>
    public float WheelRadius => MathF.Min(_design.Tracks.WheelRadius, WheelSpacing * (_design.Tracks.Overlaps ? 0.85f : 0.49f));

    /// <summary>
    /// The lower limit of 1 prevents a division by zero for a single wheel; Wheels then yields two,
    /// one spacing apart.
    /// </summary>
    private float WheelSpacing => _design.Hull.Length * 0.66f / Math.Max(1, _design.Tracks.Wheels - 1);

    public float EndRadius => MathF.Min(_design.Tracks.Height * 0.27f, WheelRadius * 0.95f);

    /// <summary>Centres (z and y) and radii of one track's wheels: road wheels from front to back, then idler and sprocket.</summary>
    public IEnumerable<(Vector2 Place, float Radius)> Wheels
    {
        get
        {
            var count = Math.Max(2, _design.Tracks.Wheels);
            var first = (count - 1) / 2f * WheelSpacing;
            for (var i = 0; i < count; i++)
                yield return (new Vector2(first - (i * WheelSpacing), WheelRadius + BeltThickness), WheelRadius);
            // Leaves room for the belt above the end wheels, so that its outer face tops out at
            // the track's height.
            var height = _design.Tracks.Height - EndRadius - BeltThickness;
            yield return (new Vector2(Half - EndRadius - BeltThickness - 0.02f, height), EndRadius);
            yield return (new Vector2(-Half + EndRadius + BeltThickness + 0.02f, height), EndRadius);
        }
    }

    /// <summary>A wheel that rotates about x; shaded sectors make the rotation visible.</summary>
    public MeshBuilder MakeWheel(float radius)
    {
        var width = _design.Tracks.Width * (_design.Tracks.Overlaps ? 0.42f : 0.88f);
        var builder = new MeshBuilder
        {
            Coarse = IsCoarse,
            Tolerance = _tolerance,
            Place = Matrix4x4.CreateRotationY(MathF.PI / 2),
            Color = MeshBuilder.Scale(_trim, 0.92f),
        };
        // Both counts are even, so light and dark sectors still alternate where the last side
        // meets the first.
        var sides = radius > 0.25f ? 12 : 10;
        var half = width / 2;
        if (_tolerance > 0)
        {
            return builder.Lathe(
                [new(0, -half), new(radius, -half), new(radius, half), new(0, half)], sides, (part, _) => part == 1 ? 0.45f : 0.75f);
        }
        Vector2[] profile =
        [
            new(0, -half), new(radius * 0.3f, -half), new(radius * 0.74f, -half * 0.5f), new(radius * 0.86f, -half * 0.96f),
            new(radius, -half * 0.8f), new(radius, half * 0.8f),
            new(radius * 0.86f, half * 0.96f), new(radius * 0.74f, half * 0.5f), new(radius * 0.3f, half), new(0, half),
        ];
        builder.Lathe(
            profile, sides,
            (part, side) => part is >= 3 and <= 5 ? 0.45f : part is 1 or 7 && side % 2 == 0 ? 0.62f : part is 2 or 6 ? 0.8f : 1);
        return builder;
    }

    /// <summary>The belt of one track around x = 0. The texture runs along it and repeats a whole number of times.</summary>
    public MeshBuilder MakeTrack()
    {
        var builder = new MeshBuilder();
        var half = _design.Tracks.Width / 2;
        var count = Belt.Length;
        var total = 0f;
        for (var i = 0; i < count; i++)
            total += Vector2.Distance(Belt[i], Belt[(i + 1) % count]);
        // Rounds the number of repeats so that the texture meets itself at the seam: a belt of
        // 12.4 m gets 12 / 12.4, and v ends at 12. The minimum of 1 keeps a very short belt from
        // getting no repeat.
        var stretch = MathF.Max(1, MathF.Round(total)) / total;
        var along = 0f;
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (Belt[i], Belt[(i + 1) % count]);
            var (outA, outB) = (Outwards(i), Outwards((i + 1) % count));
            var (innerA, innerB) = (a - (outA * BeltThickness), b - (outB * BeltThickness));
            var end = along + Vector2.Distance(a, b);
            var (v0, v1) = (along * stretch, end * stretch);
            Strip(a, b, outA, outB, 1, v0, v1);
            Strip(innerA, innerB, -outA, -outB, 0.3f, v0, v1);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var normal = new Vector3(side, 0, 0);
                var x = side * half;
                var quad = (builder.AddVertex(At(x, a), normal, new(0.02f, v0)), builder.AddVertex(At(x, b), normal, new(0.02f, v1)),
                    builder.AddVertex(At(x, innerB), normal, new(0.1f, v1)), builder.AddVertex(At(x, innerA), normal, new(0.1f, v0)));
                builder.AddTriangle(quad.Item1, quad.Item2, quad.Item3, normal);
                builder.AddTriangle(quad.Item1, quad.Item3, quad.Item4, normal);
            }
            along = end;
        }
        return builder;

        static Vector3 At(float x, Vector2 p) => new(x, p.Y, p.X);

        Vector2 Outwards(int i)
        {
            // Uses both neighbours, so segments that meet at a point offset it equally and the
            // inner face has no gaps. The quarter turn points outwards only for the order of Belt:
            // on the ground, way is (-1, 0), which gives (0, -1), down.
            var way = Belt[(i + 1) % count] - Belt[(i + count - 1) % count];
            return Vector2.Normalize(new Vector2(-way.Y, way.X));
        }

        void Strip(Vector2 a, Vector2 b, Vector2 normalA, Vector2 normalB, float bright, float v0, float v1)
        {
            builder.Color = MeshBuilder.Scale(Color.White, bright);
            var (n0, n1) = (At(0, normalA), At(0, normalB));
            var quad = (builder.AddVertex(At(-half, a), n0, new(0, v0)), builder.AddVertex(At(half, a), n0, new(1, v0)),
                builder.AddVertex(At(half, b), n1, new(1, v1)), builder.AddVertex(At(-half, b), n1, new(0, v1)));
            builder.AddTriangle(quad.Item1, quad.Item2, quad.Item3, n0 + n1);
            builder.AddTriangle(quad.Item1, quad.Item3, quad.Item4, n0 + n1);
            builder.Color = Color.White;
        }
    }

    /// <summary>The convex hull of all wheels.</summary>
    private Vector2[] MakeBelt()
    {
        var points = new List<Vector2>();
        foreach (var (place, radius) in Wheels)
        {
            var sides = IsCoarse || _tolerance > 0 ? 10 : 20;
            for (var i = 0; i < sides; i++)
            {
                // Starts at the lowest point, which puts the belt's underside at height 0 below
                // the road wheels.
                var angle = i * MathF.Tau / sides;
                points.Add(place + (new Vector2(MathF.Sin(angle), -MathF.Cos(angle)) * (radius + BeltThickness)));
            }
        }
        points = [.. points.OrderBy(p => p.X).ThenBy(p => p.Y)];
        var lower = Chain(points);
        points.Reverse();
        var upper = Chain(points);
        // Each chain ends where the other starts, so both drop their last point. Joined, they run
        // forwards along the ground; the reversal makes that backwards.
        Vector2[] around = [.. lower.SkipLast(1), .. upper.SkipLast(1)];
        Array.Reverse(around);
        return around;

        static List<Vector2> Chain(List<Vector2> points)
        {
            var chain = new List<Vector2>();
            foreach (var point in points)
            {
                // Needs points sorted along z. Drops the last point unless the chain turns left
                // there by more than the tolerance, so the ground run between the outer road
                // wheels becomes one segment.
                while (chain.Count >= 2 && Cross(chain[^1] - chain[^2], point - chain[^2]) <= 1e-5f)
                    chain.RemoveAt(chain.Count - 1);
                chain.Add(point);
            }
            return chain;
        }

        static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);
    }
}
