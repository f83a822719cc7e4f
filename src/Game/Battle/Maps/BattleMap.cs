/*
 * Builds the whole map as children of one object when the component is built. Build first collects
 * the painted surfaces with their courses, since planting and the blocking of water search them,
 * and then adds sky, ground, border, terrain, things and moving scenery. Water, spawn points and
 * flag bases follow, and a MapInfo hands the results to the match. Positions in the design are
 * two-dimensional, with their Y becoming the world's Z. Obstacles without a model are boxes
 * collected in a BlocksCollider.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Maps;

/// <summary>A battle's map, built from its design: sky, ground, objects with colliders, and the spawn points and markers that the match
/// looks up.</summary>
public sealed partial class BattleMap(MapDesign design, Picture? backdrop = null, MapPictures? painted = null) : Component
{
    /// <summary>
    /// Uses pictures prepared by the caller, if there are any, and otherwise makes them from the
    /// design.
    /// </summary>
    private readonly MapPictures _pictures = painted ?? new MapPictures(design);

    /// <summary>
    /// Side in metres of the square painted ground. The ground mesh and the surrounding terrain
    /// both depend on it, so that one ends where the other begins.
    /// </summary>
    private float GroundSide => _pictures.GroundSide;

    protected override void Build()
    {
        // Inserting at the front reverses the order: paints A, B, C are kept as C, B, A.
        foreach (var paint in design.Paint)
            _surfaces.Insert(0, (paint, paint.Course()));
        MakeSky();
        MakeGround();
        MakeBorder();
        MakeOutskirts();
        MakeCover();
        foreach (var thing in design.Things)
            Put(thing);
        MakeLife();
        foreach (var (paint, course) in _surfaces.Where(s => s.Paint.Type == MapPaint.Surface.Water))
        {
            // Water with a width is a stream along its course; without one, the course is the
            // outline of a pond.
            if (paint.Width > 0)
                BlockTanks(paint, course);
            else
                BlockTanks(course);
        }
        foreach (var spawn in design.Spawns)
            Put(new TankSpawnPoint(spawn.Team).Object, spawn.At, spawn.Turn);
        foreach (var drop in design.Drops)
            Put(new ItemSpawnPoint(drop.Offline).Object, drop.At);
        // Empty objects that only mark a place. MapInfo below refers to these same two, so they
        // are created before it.
        var (baseA, baseB) = (new SceneObject("Flag base A"), new SceneObject("Flag base B"));
        Put(baseA, design.FlagA);
        Put(baseB, design.FlagB);
        Object.AddChild(new MapInfo
        {
            MinimapImage = _pictures.Plan,
            Ground = design.Ground,
            Paintwork = design.Paintwork,
            BlurredImage = backdrop,
            MapSize = design.Size,
            MaxItems = design.MostDrops,
            ConquestPosition = design.Conquest,
            ConquestRadius = design.ConquestRadius,
            FlagBaseA = baseA,
            FlagBaseB = baseB,
        }.Object);
    }

    private void Put(MapThing thing)
    {
        // One shared collider, so that a tank sliding along a fence doesn't collide with each piece anew.
        var row = thing.IsEndToEnd ? new BlocksCollider() : null;
        // Inside this loop, design is that of the single piece and hides the map's design.
        foreach (var (design, at, turn) in thing.Places())
        {
            var item = Host.Get<ModelKit>().MakeScenery(design);
            Put(item, at, turn);
            if (thing.Loose)
                MakeLoose(item);
            if (row == null)
                continue;
            // A row has a single layer, so the last piece decides it.
            row.Object.Layer = item.Layer;
            foreach (var box in item.Components.OfType<BoxCollider>())
            {
                // The row's blocks don't follow their pieces, so the centre of each box is turned
                // and moved by the pose of its piece. This needs the item to be placed already.
                row.Add(item.Position + item.Rotation.Rotate(box.Center), box.Size, item.Rotation);
                // The copy in the row replaces it; with both active, a tank would still meet the
                // joints.
                box.Enabled = false;
            }
        }
        if (row != null)
            Object.AddChild(row.Object);
    }

    /// <summary>
    /// Places an item at height zero, with the turn in degrees around the vertical axis. Whoever
    /// needs another height sets it afterwards.
    /// </summary>
    private void Put(SceneObject item, Vector2 at, float turn = 0)
    {
        item.SetPose(new Vector3(at.X, 0, at.Y), Maths.Euler(0, turn, 0));
        Object.AddChild(item);
    }

    private void MakeSky()
    {
        var sky = design.Sky;
        // The light gets half a turn more than SunTurn, so that it shines away from the side where
        // the sun stands: 90 becomes 270.
        Object.AddChild(new Light
        {
            Color = sky.Sun,
            Intensity = sky.SunStrength,
            Object = { Rotation = Maths.Euler(sky.SunHeight, sky.SunTurn + 180, 0) },
        }.Object);
        Object.AddChild(new Sky
        {
            Zenith = sky.Zenith,
            Dusk = sky.Dusk,
            Horizon = sky.Horizon,
            Ground = sky.Below,
            Ambient = sky.Ambient,
            Steepness = sky.Steepness,
            HazeDistance = sky.HazeDistance,
        }.Object);
    }

    private void MakeGround()
    {
        var half = GroundSide / 2;
        var surface = new Material(Shader.Solid, "Ground");
        surface.SetTexture("_MainMap", _pictures.Ground);
        surface.SetFloat("_Grain", 0.3f);
        surface.SetFloat("_RimIntensity", 0);
        // Needs enough vertices for the haze, which is computed per vertex.
        const int Sides = 16;
        // 16 squares a side need 17 vertices a side, as neighbours share them: 289 vertices, and 6
        // indices for each of the 256 squares.
        var mesh = new Mesh("Ground")
        {
            Vertices = new Vector3[(Sides + 1) * (Sides + 1)],
            Uvs = new Vector2[(Sides + 1) * (Sides + 1)],
            Triangles = new int[Sides * Sides * 6],
        };
        for (var (i, square) = (0, 0); i < mesh.Vertices.Length; i++)
        {
            var (x, z) = (i % (Sides + 1), i / (Sides + 1));
            mesh.Uvs[i] = new Vector2(x, z) / Sides;
            mesh.Vertices[i] = new Vector3((mesh.Uvs[i].X * GroundSide) - half, 0, (mesh.Uvs[i].Y * GroundSide) - half);
            // Vertices of the last column and row start no square, so squares are counted apart
            // from i. The first one gets the triangles 0, 17, 18 and 0, 18, 1.
            if (x < Sides && z < Sides)
                ((ReadOnlySpan<int>)[i, i + Sides + 1, i + Sides + 2, i, i + Sides + 2, i + 1]).CopyTo(mesh.Triangles.AsSpan(6 * square++));
        }
        var ground = new SceneObject("Ground");
        ground.Add(new MeshRenderer(mesh, surface) { CastsShadow = false });
        // Two metres thick and centred at -1, so that its top lies at zero, level with the mesh.
        // It extends 10 metres past the map on each side.
        ground.Add(new BoxCollider { Size = new Vector3(design.Size.X + 20, 2, design.Size.Y + 20), Center = new Vector3(0, -1, 0) });
        Object.AddChild(ground);
    }

    /// <summary>Invisible walls around the map, for tanks only.</summary>
    private void MakeBorder()
    {
        const float Thick = 4;
        var (x, z) = (design.Size.X / 2, design.Size.Y / 2);
        var border = AddBlock();
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The inner face lies exactly on the map's edge: with a depth of 60, the wall is
            // centred at 32 and spans 30 to 34. This pair is longer by the thickness at both ends,
            // which closes the corners.
            AddBarrier(border, new Vector2(0, side * (z + (Thick / 2))), 0, new Vector2((2 * x) + (2 * Thick), Thick));
            AddBarrier(border, new Vector2(side * (x + (Thick / 2)), 0), 0, new Vector2(Thick, 2 * z));
        }
    }

    /// <summary>Blocks the bed of a stream for tanks, except at fords, which are wider than their ways.</summary>
    private void BlockTanks(MapPaint water, List<Vector2> course)
    {
        var bed = AddBlock();
        for (var i = 0; i + 1 < course.Count; i++)
        {
            var (middle, way) = ((course[i] + course[i + 1]) / 2, course[i + 1] - course[i]);
            // Only the middle of a piece is tested, so a piece is open or blocked as a whole. At a
            // ford 6 metres wide, pieces open whose middle is within 5.5 metres of its course.
            if (!_surfaces.Exists(s => IsFord(s.Paint, water) && IsOn(s.Course, middle, (s.Paint.Width / 2) + 2.5f)))
                AddBarrier(bed, middle, MathF.Atan2(way.X, way.Y) * Maths.ToDegrees, new Vector2(water.Width, way.Length() + 0.2f));
        }
    }

    /// <summary>Blocks a pond for tanks, in strips.</summary>
    private void BlockTanks(List<Vector2> outline)
    {
        const float Strip = 2;
        var bed = AddBlock();
        for (var z = -(design.Size.Y / 2) + (Strip / 2); z < design.Size.Y / 2; z += Strip)
        {
            // An empty range to start with: if no point of the strip is inside, to stays below
            // from and no wall is added.
            var (from, to) = (float.PositiveInfinity, float.NegativeInfinity);
            // Samples the strip's centre line once per metre. The wall runs from the first point
            // inside to the last, so a bay in between is blocked too: hits at 3 to 5 and 9 to 11
            // give one wall from 3 to 11.
            for (var x = -design.Size.X / 2; x <= design.Size.X / 2; x++)
            {
                if (IsInside(outline, new Vector2(x, z)))
                    (from, to) = (MathF.Min(from, x), x);
            }
            if (to > from)
                AddBarrier(bed, new Vector2((from + to) / 2, z), 0, new Vector2(to - from, Strip));
        }
    }

    private BlocksCollider AddBlock()
    {
        var block = new BlocksCollider { Object = { Name = "Block", Layer = Layers.ShortWall } };
        Object.AddChild(block.Object);
        return block;
    }

    /// <summary>Adds an invisible wall for tanks. It is so high that a tank which overlaps it is always pushed back sideways.</summary>
    private static void AddBarrier(BlocksCollider block, Vector2 at, float turn, Vector2 size)
    {
        const float Height = 4;
        // Centred at half its height, so that it stands on the ground. The second component of
        // size is the extent along Z before turning.
        block.Add(new Vector3(at.X, Height / 2, at.Y), new Vector3(size.X, Height, size.Y), Maths.Euler(0, turn, 0));
    }
}
