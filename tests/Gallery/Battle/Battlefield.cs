using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Models;

namespace Duskroll.Gallery.Battle;

/// A dry valley at dusk with houses, rocks and eight tanks that drive about: what a battle costs to draw.
internal sealed class Battlefield : Component
{
    private readonly List<Driver> _drivers = [];

    public Camera Camera { get; private set; } = null!;

    protected override void Build()
    {
        var ground = new Material(Shader.Solid, "Dry grass") { Color = new(0x6E7048) };
        ground.SetFloat("_Grain", 0.35f);
        ground.SetFloat("_RimIntensity", 0);
        Children =
        [
            new Light { Object = { Rotation = Maths.Euler(26, 62, 0) } },
            new Sky { Zenith = new(0x3A4A66), Dusk = new(0x8C6F6C), Horizon = new(0xE29A62), Ground = new(0x5A5236), Ambient = new(0x7488AC), Steepness = 1.4f },
            Camera = new Camera { FieldOfView = 60, Object = { Tag = Camera.MainTag } },
            new MeshRenderer(MakeGround(), ground) { CastsShadow = false },
            new MeshRenderer(MakeHouses(), new Material(Shader.Solid, "Walls") { Color = Color.White }),
            new MeshRenderer(MakeRocks(), new Material(Shader.Solid, "Rock") { Color = new(0x6B6258) }),
        ];
    }

    protected override void OnCreated()
    {
        var kit = Host.Get<ModelKit>();
        var designs = Designs.All(Host).ToList();
        var isLow = Host.Get<Graphics>().Level <= 1;
        for (var i = 0; i < 8; i++)
        {
            var tank = kit.MakeTank(designs[i % designs.Count]);
            Object.AddChild(tank.Object);
            foreach (var exhaust in tank.Exhausts)
                exhaust.Play();
            foreach (var blob in tank.ShadowBlobs)
                blob.Active = isLow;
            _drivers.Add(new Driver(tank, i));
        }
        Drive();
    }

    protected override void OnFrame() => Drive();

    private void Drive()
    {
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
                var place = new Vector3(((x / (float)Cells) - 0.5f) * Size, 0, ((z / (float)Cells) - 0.5f) * Size);
                ground.AddVertex(place with { Y = HeightAt(place) }, Vector3.UnitY);
            }
        }
        for (var z = 0; z < Cells; z++)
        {
            for (var x = 0; x < Cells; x++)
            {
                var a = (z * (Cells + 1)) + x;
                ground.AddTriangle(a, a + Cells + 1, a + Cells + 2, Vector3.UnitY);
                ground.AddTriangle(a, a + Cells + 2, a + 1, Vector3.UnitY);
            }
        }
        var mesh = ground.ToMesh("Valley");
        mesh.ComputeNormals();
        return mesh;
    }

    /// Flat where tanks drive, hills around it.
    private static float HeightAt(Vector3 place)
    {
        var far = Maths.Clamp01((new Vector2(place.X, place.Z).Length() - 90) / 160);
        return far * far * (22 + (14 * MathF.Sin(place.X * 0.021f)) + (12 * MathF.Cos(place.Z * 0.027f)));
    }

    private static Mesh MakeHouses()
    {
        var houses = new MeshBuilder { Bevel = 0.08f };
        for (var i = 0; i < 14; i++)
        {
            var turn = i * 0.449f;
            var way = new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * (34 + (i * 37 % 30));
            var (width, height, length) = (8 + (i * 5 % 7), 5 + (i * 3 % 5), 9 + (i * 7 % 9));
            var angles = new Vector3(0, i * 23, 0);
            houses.Paint(new Color(0x75685A)).At(way + new Vector3(0, height / 2f, 0), angles).Box(width, height, length);
            houses.Paint(new Color(0x4A3A30)).At(way + new Vector3(0, height + 0.25f, 0), angles).Box(width + 0.8f, 0.5f, length + 0.8f);
            houses.Paint(new Color(0x2E2A28)).At(way + new Vector3(0, height * 0.55f, 0), angles).Box(width + 0.1f, 1.1f, length * 0.5f);
        }
        return houses.ToMesh("Houses");
    }

    private static Mesh MakeRocks()
    {
        var rocks = new MeshBuilder { Bevel = 0.12f };
        for (var i = 0; i < 40; i++)
        {
            var way = new Vector3(MathF.Sin(i * 2.4f), 0, MathF.Cos(i * 2.4f)) * (14 + (i * 2.1f));
            rocks.At(way + new Vector3(0, 0.2f, 0), new Vector3(i * 13, i * 47, i * 7)).Box(0.8f + (i % 3 * 0.5f), 0.7f, 1 + (i % 4 * 0.4f));
        }
        return rocks.ToMesh("Rocks");
    }

    /// Circles, turns its wheels and its turret.
    private sealed class Driver(TankModel tank, int number)
    {
        private readonly float _radius = 12 + (number * 5.5f);
        private readonly float _speed = 3 + (number % 3);

        public TankModel Tank { get; } = tank;

        public void Drive(float time, float delta)
        {
            var turn = (number * 137) + (time * _speed / _radius * Maths.ToDegrees * (number % 2 == 0 ? 1 : -1));
            var place = Maths.Euler(0, turn, 0).Rotate(new Vector3(0, 0, _radius));
            Tank.Object.SetPose(place, Maths.Euler(0, turn + (number % 2 == 0 ? 90 : -90), 0));
            Tank.Turret.LocalAngles = new Vector3(0, 40 * MathF.Sin((time * 0.5f) + number), 0);
            foreach (var (wheel, radius) in Tank.Wheels)
                wheel.LocalRotation *= Maths.Euler(_speed * delta / radius * Maths.ToDegrees, 0, 0);
            Tank.TrackMaterial.SetOffset("_MainMap", new Vector2(0, Maths.Repeat(-time * _speed, 1)));
        }
    }
}
