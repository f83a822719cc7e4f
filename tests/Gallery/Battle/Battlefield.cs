/*
 * Builds a scene that keeps moving by itself. Build puts light, sky, camera and ground in place,
 * then OnCreated adds eight tanks and the scenery. From there OnFrame calls Drive, which moves the
 * tank of each Driver and afterwards sets the camera behind the first one. Build has to run before
 * OnCreated, because the first Drive already uses Camera. HeightAt serves both the ground mesh and
 * the scenery, so objects stand at the height of the hills.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Models;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Gallery.Battle;

/// <summary>A valley at dusk with houses, rocks and eight moving tanks: a benchmark scene for rendering.</summary>
internal sealed class Battlefield : Component
{
    private readonly List<Driver> _drivers = [];

    public Camera Camera { get; private set; } = null!;

    protected override void Build()
    {
        var ground = new Material(Shader.Solid, "Dry grass") { Color = new(0x5F6240) };
        ground.SetFloat("_Grain", 0.35f);
        ground.SetFloat("_RimIntensity", 0);
        Children =
        [
            new Light { Color = new(0xFFC890), Intensity = 1.6f, Object = { Rotation = Maths.Euler(26, 62, 0) } },
            new Sky
            {
                Zenith = new(0x3A4A66), Dusk = new(0x8C6F6C), Horizon = new(0xE29A62), Ground = new(0x5A5236), Ambient = new(0x667A9C),
                Steepness = 1.4f, HazeDistance = 420,
            },
            Camera = new Camera { FieldOfView = 60, Object = { Tag = Camera.MainTag } },
            new MeshRenderer(MakeGround(), ground) { CastsShadow = false },
        ];
    }

    protected override void OnCreated()
    {
        var kit = Host.Get<ModelKit>();
        var designs = Designs.All(Host).ToList();
        var isLow = Host.Get<Graphics>().Level <= 1;
        for (var i = 0; i < 8; i++)
        {
            // Designs repeat if there are fewer than eight. At least one is needed, as a remainder
            // by zero would throw.
            var tank = kit.MakeTank(designs[i % designs.Count]);
            Object.AddChild(tank.Object);
            foreach (var exhaust in tank.Exhausts)
                exhaust.Play();
            // Blob shadows are active only at graphics level 1 or below.
            foreach (var blob in tank.ShadowBlobs)
                blob.Active = isLow;
            _drivers.Add(new Driver(tank, i));
        }
        AddScenery(kit);
        // Sets the first poses at once instead of waiting for a frame. It has to follow the loop,
        // since Drive reads the first driver.
        Drive();
    }

    protected override void OnFrame() => Drive();

    private void Drive()
    {
        // Tanks move before the camera, which would otherwise follow the first tank's pose of the
        // frame before.
        foreach (var driver in _drivers)
            driver.Drive((float)Clock.Time, Clock.Delta);
        var own = _drivers[0].Tank.Object;
        Camera.Object.Position = own.Position - (own.Forward * 9.5f) + new Vector3(0, 4.6f, 0);
        Camera.Object.LookAt(own.Position + (own.Forward * 12) + new Vector3(0, 1.6f, 0));
    }

    private static Mesh MakeGround()
    {
        const int Cells = 64;
        const float Size = 700;
        var ground = new MeshBuilder { Bevel = 0 };
        for (var z = 0; z <= Cells; z++)
        {
            for (var x = 0; x <= Cells; x++)
            {
                // 64 cells need 65 vertices a side: x = 0 gives -350, 32 gives 0 and 64 gives 350.
                // Without the cast, integer division would give 0 for all but the last.
                var place = new Vector3(((x / (float)Cells) - 0.5f) * Size, 0, ((z / (float)Cells) - 0.5f) * Size);
                ground.AddVertex(place with { Y = HeightAt(place) }, Vector3.UnitY);
            }
        }
        for (var z = 0; z < Cells; z++)
        {
            for (var x = 0; x < Cells; x++)
            {
                // A row holds 65 vertices. For x = 2, z = 1 the corners are 67 and 68, and in the
                // next row 132 and 133; both triangles share the edge from 67 to 133.
                var a = (z * (Cells + 1)) + x;
                ground.AddTriangle(a, a + Cells + 1, a + Cells + 2, Vector3.UnitY);
                ground.AddTriangle(a, a + Cells + 2, a + 1, Vector3.UnitY);
            }
        }
        var mesh = ground.ToMesh("Valley");
        // Until here all normals point straight up, which only suits the flat middle. The slopes
        // are known once all triangles exist.
        mesh.ComputeNormals();
        return mesh;
    }

    /// <summary>Flat in the middle, with hills around.</summary>
    private static float HeightAt(Vector3 place)
    {
        // 0 up to 90 from the middle, 1 from 250 on. At 170 it is 0.5, and squaring leaves a
        // quarter of the full height, so the hills begin gently.
        var far = Maths.Clamp01((new Vector2(place.X, place.Z).Length() - 90) / 160);
        return far * far * (22 + (14 * MathF.Sin(place.X * 0.021f)) + (12 * MathF.Cos(place.Z * 0.027f)));
    }

    /// <summary>A village around the middle, with objects in the open country.</summary>
    private void AddScenery(ModelKit kit)
    {
        Kind[] near =
        [
            Kind.Crates, Kind.Barrier, Kind.Sandbags, Kind.Rock, Kind.LowWall, Kind.Bush, Kind.Barrel, Kind.Haystack, Kind.Fence,
        ];
        Kind[] far =
        [
            Kind.House, Kind.Tree, Kind.Barn, Kind.Pine, Kind.House, Kind.Ruin, Kind.Tree, Kind.Church, Kind.Pine, Kind.House, Kind.Tree,
            Kind.Wall,
        ];
        for (var i = 0; i < 72; i++)
        {
            // The first 24 objects stand 20 to 72.9 from the middle, the others 62 to 102: i = 24
            // gives 168 % 41 = 4, thus 66.
            var (type, distance) = i < 24 ? (near[i % near.Length], 20 + (i * 2.3f)) : (far[i % far.Length], 62 + (i * 7 % 41));
            var thing = kit.MakeScenery(new SceneryDesign { Type = type, Seed = i });
            // Steps of 137.5 degrees, about the golden angle, spread the objects around the middle
            // without lining them up.
            var place = Maths.Euler(0, i * 137.5f, 0).Rotate(new Vector3(0, 0, distance));
            thing.SetPose(place with { Y = HeightAt(place) }, Maths.Euler(0, i * 57, 0));
            Object.AddChild(thing);
        }
    }

    /// <summary>Drives in a circle, and rotates the wheels and the turret.</summary>
    private sealed class Driver(TankModel tank, int number)
    {
        /// <summary>
        /// Radii run from 12 to 50.5. They must stay below 90, where the hills begin, because Drive
        /// leaves the height at 0.
        /// </summary>
        private readonly float _radius = 12 + (number * 5.5f);
        private readonly float _speed = 3 + (number % 3);

        public TankModel Tank { get; } = tank;

        public void Drive(float time, float delta)
        {
            // Speed divided by radius is the angle per second in radians: tank 0 has 3 / 12 =
            // 0.25, about 14 degrees. Odd tanks go the other way round.
            var turn = (number * 137) + (time * _speed / _radius * Maths.ToDegrees * (number % 2 == 0 ? 1 : -1));
            var place = Maths.Euler(0, turn, 0).Rotate(new Vector3(0, 0, _radius));
            // The heading is a quarter turn from the radius, along the circle; its sign has to
            // match the direction of travel.
            Tank.Object.SetPose(place, Maths.Euler(0, turn + (number % 2 == 0 ? 90 : -90), 0));
            Tank.Turret.LocalAngles = new Vector3(0, 40 * MathF.Sin((time * 0.5f) + number), 0);
            // The wheel's angle is the distance of this frame divided by its radius. It adds up,
            // unlike the pose, which is computed anew from the time.
            foreach (var (wheel, radius) in Tank.Wheels)
                wheel.LocalRotation *= Maths.Euler(_speed * delta / radius * Maths.ToDegrees, 0, 0);
            Tank.TrackMaterial.SetOffset("_MainMap", new Vector2(0, Maths.Repeat(-time * _speed, 1)));
        }
    }
}
