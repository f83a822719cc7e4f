/*
 * Covers the ground of a battle map with grass, water, splashes at fords and plants on the banks.
 * MakeCover lays a grid of grass patches and then goes through the water in _surfaces, which must
 * be filled before and in order, since the first surface that covers a place decides what grows
 * there. Water with a width is a stream along its course; without one it is a pond between its
 * corners. IsFord, IsOn and IsInside answer where ways, water and areas meet.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using static Duskroll.Battle.Maps.MapPaint;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Battle.Maps;

// Ground cover: grass, stubble and reflecting water.
public sealed partial class BattleMap
{
    /// <summary>Side in metres of the squares in which grass is drawn, so that those out of sight are culled.</summary>
    private const float Patch = 32;

    /// <summary>Square metres per tuft of grass.</summary>
    private const float TuftSpace = 1.1f;

    /// <summary>Detail of the two grass meshes. The first one, with a third of the tufts, stays visible from farther away.</summary>
    private static readonly float[] _tuftSizes = [0.9f, 0.35f];

    /// <summary>Size in metres of the ripple texture, and of the steps along a stream.</summary>
    private const float RippleSize = 5;
    private const float CourseStep = 1.5f;

    /// <summary>Painted ways and areas with their points, the topmost first.</summary>
    private readonly List<(MapPaint Paint, List<Vector2> Course)> _surfaces = [];

    /// <summary>
    /// Made at the first ford and shared by the later ones.
    /// </summary>
    private Material? _spray;

    private void MakeCover()
    {
        var surface = new Material(Shader.Solid, "Grass");
        surface.SetFloat("_RimIntensity", 0);
        // Grass reaches 14 metres beyond the map. For a side of 200 the patches start at -114, and
        // eight of them are needed, the last one ending at 142.
        var edge = (design.Size / 2) + new Vector2(14);
        // The fixed seed gives the same cover for the same design. PlantBanks goes on with this
        // sequence, so another number of patches also moves the plants on the banks.
        var random = new RandomSource(11);
        for (var x = -edge.X; x < edge.X; x += Patch)
        {
            for (var z = -edge.Y; z < edge.Y; z += Patch)
            {
                // The seed is drawn now and not inside the lazy planting, so the order in which
                // meshes are filled cannot change the result.
                var (corner, seed) = (new Vector2(x, z), random.Next());
                // Both meshes of a patch share one planting, done when the first of them asks for
                // it.
                var sown = new Lazy<MeshBuilder[]>(() => PlantGrass(corner, new RandomSource(seed)));
                for (var part = 0; part < _tuftSizes.Length; part++)
                {
                    // The lambda needs its own copy: the loop variable would have moved on by the
                    // time a later call reads it.
                    var place = part;
                    var mesh = new Mesh("Grass", mesh => sown.Value[place].Fill(mesh));
                    Object.AddChild(new MeshRenderer(mesh, surface) { CastsShadow = false, Detail = _tuftSizes[part] }.Object);
                }
            }
        }
        foreach (var (paint, course) in _surfaces.Where(s => s.Paint.Type == Surface.Water))
        {
            if (paint.Width > 0)
            {
                Fill(paint, course);
                Splash(paint, course);
            }
            else
                Fill(paint);
            PlantBanks(paint, course, random);
        }
    }

    private MeshBuilder[] PlantGrass(Vector2 corner, RandomSource random)
    {
        MeshBuilder[] parts = [.. _tuftSizes.Select(_ => new MeshBuilder { Bevel = 0 })];
        var share = Host.Get<Graphics>().Settings.Particles;
        // The particle setting counts squared: 1 gives 930 tufts per patch, 0.5 only 232.
        for (var i = (int)(Patch * Patch / TuftSpace * share * share); i > 0; i--)
        {
            var place = corner + new Vector2(random.Range(0, Patch), random.Range(0, Patch));
            var (color, height) = GrowthAt(place);
            // A height of 0 means that nothing grows here, as on roads, water and bare ground.
            if (height == 0)
                continue;
            // Every third tuft goes to the mesh seen from afar. One in 41 gets one of two accent
            // colours, but only above a height of 0.2, which leaves out fields.
            var grass = parts[i % 3 == 0 ? 0 : 1].Paint(i % 41 == 0 && height > 0.2f
                ? new Color(i % 2 == 0 ? 0xD8C48Au : 0xB98A9Cu)
                : Color.Lerp(color, new(0x8A8448), random.Range(0, 0.6f)));
            for (var blade = 0; blade < 2; blade++)
            {
                var turn = random.Range(0, MathF.Tau);
                var side = new Vector3(MathF.Cos(turn), 0, MathF.Sin(turn));
                var foot = new Vector3(place.X, 0, place.Y) + (new Vector3(-side.Z, 0, side.X) * random.Range(-0.16f, 0.16f));
                // The tip leans a little along the blade and varies in height: 0.38 in a meadow
                // becomes 0.23 to 0.46.
                var tip = foot + (side * random.Range(-0.1f, 0.1f)) + new Vector3(0, height * random.Range(0.6f, 1.2f), 0);
                var corners =
                    (grass.AddVertex(foot - (side * 0.05f), Vector3.UnitY), grass.AddVertex(tip, Vector3.UnitY), grass.AddVertex(foot
                        + (side * 0.05f), Vector3.UnitY));
                // Each blade is one flat triangle, added once for each direction to be seen from
                // both sides. The normals point up, so it is lit like the ground and not by its
                // own slant.
                var front = Vector3.Cross(side, Vector3.UnitY);
                grass.AddTriangle(corners.Item1, corners.Item2, corners.Item3, front);
                grass.AddTriangle(corners.Item1, corners.Item2, corners.Item3, -front);
            }
        }
        return parts;
    }

    /// <summary>Colour and height of the vegetation at a position.</summary>
    private (Color Color, float Height) GrowthAt(Vector2 place)
    {
        // The topmost surface comes first and ends the search, so a road across a meadow stays
        // free of grass.
        foreach (var (paint, course) in _surfaces)
        {
            if (!Covers(paint, course, place))
                continue;
            return paint.Type switch
            {
                Surface.Meadow => (new(0x7E8444), 0.38f),
                Surface.Field => (new(0xA08A50), 0.2f),
                _ => default,
            };
        }
        // Sparse vegetation grows in patches.
        var isBare = design.Growth < 1
            && MathF.Sin(place.X * 0.31f) + MathF.Sin((place.Y * 0.27f) + (place.X * 0.13f)) > (3 * design.Growth) - 1.4f;
        // The two sines add up to between -2 and 2, and places above the limit are bare. A growth
        // of 0.5 sets the limit at 0.1, so roughly half the ground is covered; from 1 on the test
        // is skipped.
        return isBare ? default : (Color.Lerp(design.Ground, new(0x747A40), 0.5f), 0.23f);
    }

    private static Material WaterSurface(MapPaint water)
    {
        var surface = new Material(Shader.Solid, "Water") { Color = water.Colour ?? new Color(0x1E5468) };
        surface.SetFloat("_Gloss", 0.9f);
        surface.SetFloat("_RimIntensity", 0.6f);
        surface.SetFloat("_RimHardness", 2.4f);
        surface.SetTexture("_MainMap", Textures.Ripples);
        return surface;
    }

    /// <summary>Creates the surface of a convex pond or basin.</summary>
    private void Fill(MapPaint water)
    {
        var pond = new MeshBuilder { Bevel = 0 };
        var corners = water.Points.Select(p => pond.AddVertex(new Vector3(p.X, 0.03f, p.Y), Vector3.UnitY)).ToList();
        // A fan from the first corner: five corners give 0-1-2, 0-2-3 and 0-3-4. This holds only
        // for convex shapes, and fewer than three corners give no triangle.
        for (var i = 1; i + 1 < corners.Count; i++)
            pond.AddTriangle(corners[0], corners[i], corners[i + 1], Vector3.UnitY);
        AddWater(pond, water, new(0.012f, 0.02f));
    }

    /// <summary>Creates the surface of a stream. Paved ways are dry; other ways lead through the water.</summary>
    private void Fill(MapPaint water, List<Vector2> course)
    {
        var ribbon = new MeshBuilder { Bevel = 0 };
        for (var i = 0; i + 1 < course.Count; i++)
        {
            var (a, b) = (course[i], course[i + 1]);
            // Leaves out the piece of stream whose middle lies under a paved way painted later.
            // Paving 6 metres wide clears 3.7 metres around its points.
            if (_surfaces.Exists(
                s => s.Paint.Type == Surface.Paving && IsFord(s.Paint, water) && IsOn(s.Course, (a + b) / 2, (s.Paint.Width / 2) + 0.7f)))
                continue;
            var (left, right) = (Across(i), Across(i + 1));
            // Each piece has its own four vertices, so pieces can be left out. Neighbours still
            // meet without a gap because Across gives the same edge for a shared point.
            int[] corners = [Put(a - left, 0, i), Put(a + left, 1, i), Put(b + right, 1, i + 1), Put(b - right, 0, i + 1)];
            ribbon.AddTriangle(corners[0], corners[1], corners[2], Vector3.UnitY);
            ribbon.AddTriangle(corners[0], corners[2], corners[3], Vector3.UnitY);
        }
        AddWater(ribbon, water, new(0, -0.09f));

        Vector2 Across(int at)
        {
            // The direction runs from the point before to the point after, held within the course
            // at both ends. Each side gets 0.47 of the width, so a stream of 10 metres has a
            // surface of 9.4.
            var way = Vector2.Normalize(course[Math.Min(at + 1, course.Count - 1)] - course[Math.Max(at - 1, 0)]);
            return new Vector2(-way.Y, way.X) * water.Width * 0.47f;
        }

        // Ripples run across the stream.
        int Put(Vector2 at, int side, int step) =>
            ribbon.AddVertex(
                new Vector3(at.X, 0.03f, at.Y), Vector3.UnitY, new Vector2(side * water.Width, step * CourseStep) / RippleSize);
    }

    private void AddWater(MeshBuilder shape, MapPaint water, Vector2 flow) => Object.AddChild(
        new MeshRenderer(shape.ToMesh("Water"), WaterSurface(water))
        {
            CastsShadow = false, Components = { new AnimatedUVs { TextureName = "_MainMap", UvAnimationRate = flow } },
        }.Object);

    /// <summary>Adds splashes where tanks drive through the water.</summary>
    private void Splash(MapPaint water, List<Vector2> course)
    {
        foreach (var (way, wayCourse) in _surfaces.Where(s => s.Paint.Type != Surface.Paving && IsFord(s.Paint, water)))
        {
            for (var i = 0; i + 1 < course.Count; i++)
            {
                var ford = (course[i] + course[i + 1]) / 2;
                // Half a step is enough reach, as points on the way are a step apart.
                if (!IsOn(wayCourse, ford, CourseStep / 2))
                    continue;
                var spray = new ParticleEffect
                {
                    Name = "Ford",
                    Duration = 0.9f,
                    Rate = 200,
                    Shape = ParticleShape.Cone(38, way.Width / 3),
                    Lifetime = new(0.5f, 0.9f),
                    Size = new(0.4f, 1.1f),
                    Growth = [0.5f, 1.4f],
                    Gravity = 9,
                    Colors = [new Color(0xC8D4D8).Fade(0.75f), new Color(0xA8B8C0).Fade(0)],
                    Material = _spray ??= MakeSpray(),
                    Components = { new WaterParticlesController { DefaultSpeed = 11 } },
                };
                var size = MathF.Max(way.Width, water.Width);
                // The trigger is a square as wide as the broader of way and water. Its depth of 2
                // along local z becomes its height through the turn by 90 degrees below.
                spray.Object.Add(new BoxCollider { IsTrigger = true, Center = new(0, 0, 1), Size = new(size, size, 2) });
                Put(spray.Object, ford);
                spray.Object.LocalRotation = Maths.Euler(-90, 0, 0);
                // One splash per way and stream is enough, at the first piece that meets.
                break;
            }
        }
    }

    private static Material MakeSpray()
    {
        var material = new Material(Shader.Clear, "Spray");
        material.SetTexture("_MainTex", Textures.Smoke);
        return material;
    }

    private void PlantBanks(MapPaint water, List<Vector2> course, RandomSource random)
    {
        // The end points are left out because the direction needs a neighbour on both sides.
        for (var i = 1; i + 1 < course.Count; i++)
        {
            var way = Vector2.Normalize(course[i + 1] - course[i - 1]);
            var side = new Vector2(-way.Y, way.X) * (random.Value < 0.5f ? -1 : 1);
            // Plants stand close to the edge: for a stream of 10 metres, 4.8 to 5.7 from its
            // middle.
            var at = course[i] + (side * ((water.Width / 2) + random.Range(-0.2f, 0.7f)));
            // Fewer than half of the points get a plant, and none stands on a way through the
            // water or within a metre of its edge.
            if (random.Value < 0.45f && !_surfaces.Exists(s => IsFord(s.Paint, water) && IsOn(s.Course, at, (s.Paint.Width / 2) + 1)))
                Put(
                    Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = i % 5 == 0 ? Kind.Bush : Kind.Reeds, Seed = i % 4 }),
                    at, random.Range(0, 360));
        }
    }

    /// <summary>True for a way that was painted after the water: it leads through it.</summary>
    private bool IsFord(MapPaint way, MapPaint water) =>
        way is { Width: > 0, Type: Surface.Road or Surface.Path or Surface.Paving }
            && design.Paint.IndexOf(way) > design.Paint.IndexOf(water);

    /// <summary>
    /// The extra margin counts only for ways; areas end exactly at their outline.
    /// </summary>
    private static bool Covers(MapPaint paint, List<Vector2> course, Vector2 place, float around = 0.2f) =>
        paint.Width > 0 ? IsOn(course, place, (paint.Width / 2) + around) : IsInside(course, place);

    private static bool IsOn(List<Vector2> course, Vector2 place, float reach)
    {
        // Courses have a point every 1.5 metres.
        var square = reach * reach;
        // Only points are measured, not the lines between them. Midway between two points, 0.75
        // metres from both, a reach of 3 still covers 2.9 metres to the side, but one of 0.75
        // covers nothing.
        foreach (var point in course)
        {
            if (Vector2.DistanceSquared(point, place) < square)
                return true;
        }
        return false;
    }

    private static bool IsInside(List<Vector2> corners, Vector2 place)
    {
        var inside = false;
        // j trails i by one and starts at the last corner, which closes the outline.
        for (int i = 0, j = corners.Count - 1; i < corners.Count; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            // Counts the edges crossed on the way towards greater X; an odd number means inside.
            // The first test lets only edges pass whose ends differ in Y, so the division cannot
            // be by zero.
            if (a.Y > place.Y != b.Y > place.Y && place.X < a.X + ((b.X - a.X) * (place.Y - a.Y) / (b.Y - a.Y)))
                inside = !inside;
        }
        return inside;
    }
}
