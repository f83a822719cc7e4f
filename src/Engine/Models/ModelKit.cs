using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Models;

/// <summary>Builds scene objects from designs and caches their meshes. On the lowest quality level it uses coarse meshes, except for tanks
/// on show.</summary>
public sealed class ModelKit(Host host)
{
    /// <summary>Rotation speed of mill wheels, in degrees per second.</summary>
    private const float DegreesInSecond = -24;

    /// <summary>Distance of a tower's lift from its centre, in metres.</summary>
    public const float TowerLift = 6.6f;

    public const float TowerFloorHeight = TowerKit.FloorHeight;

    private readonly Dictionary<(TankDesign, bool Coarse), TankParts> _tanks = [];
    private readonly Dictionary<(TankDesign, TankBuild, bool Coarse), (TankParts Parts, Mesh Track)> _built = [];
    private readonly Dictionary<(string, bool Coarse), (Mesh Mesh, Mesh? Wheel, SceneryKit Kit)> _scenery = [];
    private readonly Dictionary<(object, bool Coarse), Mesh[]> _treasures = [];
    private readonly Dictionary<Support, (string Name, Vector3 Place)[]> _supportPlaces = [];
    private readonly Material _surface = new(Shader.Solid, "Scenery");
    private readonly Material _polished = MakePolished(0.25f);
    private readonly Material _minted = MakePolished(0.6f);
    private readonly Dictionary<Color, Material> _lamps = [];

    private bool IsCoarse => host.Get<Graphics>().Level == 0;

    /// <summary>Builds a tank outside of any scene; its <see cref="TankModel"/> gives access to the parts. One for show is never
    /// coarse.</summary>
    public TankModel MakeTank(TankDesign design, bool isForShow = false)
    {
        var isCoarse = IsCoarse && !isForShow;
        if (!_tanks.TryGetValue((design, isCoarse), out var parts))
            _tanks[(design, isCoarse)] = parts = new TankParts(new TankKit(default(TankBuild).Apply(design), isCoarse));
        return new TankAssembly(design, parts).Model;
    }

    /// <summary>Replaces the tank's meshes by those for its upgrades.</summary>
    public void Fit(TankModel tank, TankBuild build)
    {
        var key = (tank.Design, build, tank.IsCoarse);
        if (!_built.TryGetValue(key, out var made))
        {
            var tracks = new TankKit(build.ApplyToTracks(tank.Design), tank.IsCoarse);
            _built[key] = made = (
                new TankParts(new TankKit(build.Apply(tank.Design), tank.IsCoarse)), tracks.Make("Track", part => part.MakeTrack()));
        }
        tank.HullRenderer.Mesh = made.Parts.Hull;
        tank.Turret.Get<MeshRenderer>()!.Mesh = made.Parts.Turret;
        tank.HullLamps?.Mesh = made.Parts.HullLamps;
        tank.TurretLamps?.Mesh = made.Parts.TurretLamps;
        tank.Fan?.Mesh = made.Parts.Fan;
        foreach (var track in tank.Tracks)
            track.Mesh = made.Track;
        foreach (var (exhaust, place) in tank.Exhausts.Zip(made.Parts.Kit.Exhausts))
            exhaust.Object.LocalPosition = place;
    }

    /// <summary>Builds an object of a map (house, wall, tree, …) with its colliders, outside of any scene. Its layer decides whether it
    /// stops shells.</summary>
    public SceneObject MakeScenery(SceneryDesign design)
    {
        var key = (Json.Text(design), IsCoarse);
        if (!_scenery.TryGetValue(key, out var made))
        {
            var kit = new SceneryKit(design, blank: true);
            _scenery[key] = made = (
                MakeMesh(design.Type.ToString(), (coarse, far) => new SceneryKit(design, coarse, far).Mesh),
                kit.Wheel == null ? null : MakeMesh("Wheel", (coarse, far) => new SceneryKit(design, coarse, far).Wheel!),
                kit);
        }
        var item = new SceneObject(design.Type.ToString()) { Layer = made.Kit.Layer };
        item.Add(new MeshRenderer(made.Mesh, _surface) { OcclusionFade = made.Kit.OcclusionFade });
        foreach (var block in made.Kit.Solids)
            item.Add(new BoxCollider { Center = block.Center, Size = block.Size });
        if (made.Kit.Roofs.Count > 0)
        {
            var roof = new BlocksCollider { Object = { Name = "Roof", Layer = Layers.Roof } };
            foreach (var (block, angles) in made.Kit.Roofs)
                roof.Add(block.Center, block.Size, Maths.Euler(angles));
            item.AddChild(roof.Object);
        }
        if (made.Wheel != null)
            item.AddChild(new MeshRenderer(made.Wheel, _surface)
            {
                OcclusionFade = made.Kit.OcclusionFade,
                Object = { LocalPosition = made.Kit.Hub },
                Components = { new SimpleRotator { Axis = Vector3.UnitZ, RotationSpeed = DegreesInSecond } },
            }.Object);
        return item;
    }

    /// <summary>A crate; its child "Lid" is open at a rotation of -100 degrees about x.</summary>
    public SceneObject MakeCrate(CrateDesign design)
    {
        var meshes = Share(design, coarse =>
        [
            TreasureKit.MakeBody(design.Paint, design.Trim, design.Trim, coarse).ToMesh("Crate"),
            TreasureKit.MakeLid(design.Paint, design.Trim, coarse).ToMesh("Lid"),
        ]);
        var crate = new SceneObject("Crate");
        crate.Add(new MeshRenderer(meshes[0], _polished));
        var lid = new SceneObject("Lid") { LocalPosition = TreasureKit.Hinge };
        lid.Add(new MeshRenderer(meshes[1], _polished));
        crate.AddChild(lid);
        return crate;
    }

    /// <summary>A heap of coins; <paramref name="spread"/> is half its width and depth.</summary>
    public SceneObject MakeCoins(Color metal, Vector2 spread, float height, int seed = 0)
    {
        var heap = new SceneObject("Coins");
        heap.Add(new MeshRenderer(
            Share((metal, spread, height, seed), coarse => [TreasureKit.MakeCoins(metal, spread, height, seed, coarse).ToMesh("Coins")])[0],
            _polished));
        return heap;
    }

    /// <summary>Fills a crate with coins to above its rim; the lid still closes.</summary>
    public void FillCrate(SceneObject crate, Color metal)
    {
        var coins = new SceneObject("Coins");
        coins.Add(new MeshRenderer(
            Share((nameof(FillCrate), metal), coarse => [TreasureKit.MakeFilling(metal, coarse).ToMesh("Coins")])[0], _minted));
        crate.AddChild(coins);
    }

    /// <summary>A fuel can that faces along z.</summary>
    public SceneObject MakeCan(Color paint)
    {
        var can = new SceneObject("Can");
        can.Add(
            new MeshRenderer(Share((nameof(MakeCan), paint), coarse => [TreasureKit.MakeCan(paint, coarse).ToMesh("Can")])[0], _polished));
        return can;
    }

    /// <summary>A tournament's cup; its star faces along z.</summary>
    public SceneObject MakeCup(Color metal)
    {
        var cup = new SceneObject("Cup");
        cup.Add(
            new MeshRenderer(Share((nameof(MakeCup), metal), coarse => [TreasureKit.MakeCup(metal, coarse).ToMesh("Cup")])[0], _polished));
        return cup;
    }

    /// <summary>The VIP star, which faces along z.</summary>
    public SceneObject MakeStar(Color metal)
    {
        var star = new SceneObject("Star");
        star.Add(new MeshRenderer(
            Share((nameof(MakeStar), metal), coarse => [TreasureKit.MakeStar(metal, coarse).ToMesh("Star")])[0], _polished));
        return star;
    }

    /// <summary>An item that can be collected, about 2 m high.</summary>
    public SceneObject MakeSupply(Supply kind)
    {
        var item = new SceneObject(kind.ToString());
        item.Add(new MeshRenderer(Share(kind, coarse => [SupplyKit.Make(kind, coarse).ToMesh(item.Name)])[0], _polished));
        return item;
    }

    /// <summary>A set of shells with tips of this colour, for the store.</summary>
    public SceneObject MakeRounds(Color tip)
    {
        var rounds = new SceneObject("Rounds");
        rounds.Add(new MeshRenderer(
            Share((nameof(MakeRounds), tip), coarse => [SupplyKit.MakeRounds(tip, coarse).ToMesh("Rounds")])[0], _polished));
        return rounds;
    }

    /// <summary>A support unit; its rotating parts are child objects.</summary>
    public SceneObject MakeSupport(Support kind)
    {
        var meshes = Share(kind, coarse =>
        {
            var parts = SupportKit.Make(kind, coarse);
            _supportPlaces[kind] = [.. parts.Select(part => (part.Name, part.Place))];
            return [.. parts.Select(part => part.Mesh.ToMesh(part.Name))];
        });
        var (made, places) = (new SceneObject(kind.ToString()), _supportPlaces[kind]);
        made.Add(new MeshRenderer(meshes[0], _polished));
        for (var i = 1; i < meshes.Length; i++)
        {
            var part = new SceneObject(places[i].Name) { LocalPosition = places[i].Place };
            part.Add(new MeshRenderer(meshes[i], _polished));
            made.AddChild(part);
        }
        return made;
    }

    /// <summary>A transport plane; each child "Propeller" rotates about z.</summary>
    public SceneObject MakePlane(Color paint)
    {
        var meshes = Share(
            (nameof(MakePlane), paint),
            coarse => [AircraftKit.MakeTransport(paint, coarse).ToMesh("Plane"), AircraftKit.MakePropeller(coarse).ToMesh("Propeller")]);
        var plane = new SceneObject("Plane");
        plane.Add(new MeshRenderer(meshes[0], _surface) { CastsShadow = false });
        foreach (var hub in AircraftKit.Hubs)
        {
            var propeller = new SceneObject("Propeller") { LocalPosition = hub };
            propeller.Add(new MeshRenderer(meshes[1], _surface) { CastsShadow = false });
            plane.AddChild(propeller);
        }
        return plane;
    }

    /// <summary>A piggy bank with the children "Helmet" and "Coin", which is in its slot.</summary>
    public SceneObject MakePig()
    {
        var meshes = Share(
            nameof(MakePig),
            coarse => [PigKit.MakeBody(coarse).ToMesh("Pig"), PigKit.MakeHelmet(coarse).ToMesh("Helmet"), PigKit.MakeCoin(coarse)
                .ToMesh("Coin")]);
        var pig = new SceneObject("Pig");
        pig.Add(new MeshRenderer(meshes[0], _polished));
        AddPart("Helmet", PigKit.Head + new Vector3(0, 0.24f, -0.07f), meshes[1]);
        AddPart("Coin", PigKit.Slot + new Vector3(0, 0.16f, 0), meshes[2]);
        return pig;

        void AddPart(string name, Vector3 place, Mesh mesh)
        {
            var part = new SceneObject(name) { LocalPosition = place };
            part.Add(new MeshRenderer(mesh, _polished));
            pig.AddChild(part);
        }
    }

    /// <summary>A tower with one floor for each lamp colour, from below: the children "Floor 1" and so on. The child "Lift" stands in front
    /// of the first floor.</summary>
    public SceneObject MakeTower(ReadOnlySpan<Color> lamps)
    {
        var meshes = Share(
            nameof(MakeTower),
            coarse => [TowerKit.MakeFloor(coarse).ToMesh("Floor"), TowerKit.MakeLift(coarse).ToMesh("Lift"), TowerKit.MakeRoof(coarse)
                .ToMesh("Roof")]);
        var tower = new SceneObject("Tower");
        for (var i = 0; i < lamps.Length; i++)
        {
            var (floor, light) = (new SceneObject($"Floor {i + 1}") { LocalPosition = new(0, i * TowerKit.FloorHeight, 0) }, lamps[i]);
            floor.Add(new MeshRenderer(meshes[0], _surface));
            floor.Add(
                new MeshRenderer(Share(("Lamps", light), coarse => [TowerKit.MakeLamps(light, coarse).ToMesh("Lamps")])[0], GetLamp(light))
                {
                    CastsShadow = false,
                });
            tower.AddChild(floor);
        }
        tower.AddChild(
            new MeshRenderer(meshes[2], _surface) { Object = { LocalPosition = new(0, lamps.Length * TowerKit.FloorHeight, 0) } }.Object);
        tower.AddChild(new MeshRenderer(meshes[1], _surface) { Object = { Name = "Lift", LocalPosition = new(0, 0, -TowerLift) } }.Object);
        return tower;
    }

    /// <summary>The prize wheel: a tank's drive wheel, two metres across, which faces along z.</summary>
    public SceneObject MakeDriveWheel()
    {
        var wheel = new SceneObject("Drive wheel");
        wheel.Add(
            new MeshRenderer(Share(nameof(MakeDriveWheel), coarse => [LuckKit.MakeWheel(coarse).ToMesh("Drive wheel")])[0], _polished));
        return wheel;
    }

    /// <summary>A single coin with a star, one metre across, which faces along z.</summary>
    public SceneObject MakeCoin(Color metal)
    {
        var coin = new SceneObject("Coin");
        coin.Add(
            new MeshRenderer(Share((nameof(MakeCoin), metal), coarse => [LuckKit.MakeCoin(metal, coarse).ToMesh("Coin")])[0], _polished));
        return coin;
    }

    /// <summary>A bird that sits or swims. Its children "Left wing" and "Right wing" are inactive until it flies; they rotate about
    /// z.</summary>
    public SceneObject MakeBird(Bird kind)
    {
        var meshes = Share(
            kind,
            coarse => [FarmKit.MakeBird(kind, coarse).ToMesh("Bird"), FarmKit.MakeWing(kind, -1, coarse)
                .ToMesh("Wing"), FarmKit.MakeWing(kind, 1, coarse).ToMesh("Wing")]);
        var bird = new SceneObject(kind.ToString());
        bird.Add(new MeshRenderer(meshes[0], _surface));
        AddWing("Left wing", FarmKit.Shoulder with { X = -FarmKit.Shoulder.X }, meshes[1]);
        AddWing("Right wing", FarmKit.Shoulder, meshes[2]);
        return bird;

        void AddWing(string name, Vector3 place, Mesh mesh)
        {
            var wing = new SceneObject(name) { LocalPosition = place, Active = false };
            wing.Add(new MeshRenderer(mesh, _surface));
            bird.AddChild(wing);
        }
    }

    /// <summary>A scarecrow, four metres high, with the child "Helmet".</summary>
    public SceneObject MakeScarecrow()
    {
        var meshes = Share(
            nameof(MakeScarecrow),
            coarse => [FarmKit.MakeScarecrow(coarse).ToMesh("Scarecrow"), PigKit.MakeHelmet(coarse).ToMesh("Helmet")]);
        var scarecrow = new SceneObject("Scarecrow");
        scarecrow.Add(new MeshRenderer(meshes[0], _surface) { OcclusionFade = OcclusionFade.Between });
        var helmet = new SceneObject("Helmet")
        {
            LocalPosition = FarmKit.Crown, LocalRotation = Maths.Euler(-6, 0, 5), LocalScale = new(0.86f),
        };
        helmet.Add(new MeshRenderer(meshes[1], _surface) { OcclusionFade = OcclusionFade.Between });
        scarecrow.AddChild(helmet);
        return scarecrow;
    }

    /// <summary>Mud thrown up around a vehicle of this size.</summary>
    public SceneObject MakeMud(float width, float length)
    {
        var mud = new SceneObject("Mud");
        mud.Add(new MeshRenderer(
            Share((nameof(MakeMud), width, length), coarse => [FarmKit.MakeMud(width, length, coarse).ToMesh("Mud")])[0], _surface));
        return mud;
    }

    /// <summary>Ice around the tracks of a tank with a hull of this size.</summary>
    public SceneObject MakeIce(float width, float length)
    {
        var ice = new SceneObject("Ice");
        ice.Add(new MeshRenderer(
            Share((nameof(MakeIce), width, length), coarse => [IceKit.Make(width, length, coarse).ToMesh("Ice")])[0], _polished));
        return ice;
    }

    private static Material MakePolished(float gloss)
    {
        var material = new Material(Shader.Solid, "Polished");
        material.SetFloat("_Gloss", gloss);
        return material;
    }

    private Material GetLamp(Color light)
    {
        if (_lamps.TryGetValue(light, out var lamp))
            return lamp;
        _lamps[light] = lamp = new Material(Shader.Solid, "Lamp");
        lamp.SetVector("_Glow", new(light.R, light.G, light.B, 1));
        return lamp;
    }

    /// <summary>A mesh with a simplified one for large distances; each is built on first use.</summary>
    private Mesh MakeMesh(string name, Func<bool, bool, MeshBuilder> make)
    {
        var isCoarse = IsCoarse;
        return new Mesh(name, mesh => make(isCoarse, false).Fill(mesh))
        {
            Lod = new Mesh(name, mesh => make(isCoarse, true).Fill(mesh)),
        };
    }

    private Mesh[] Share(object design, Func<bool, Mesh[]> make)
    {
        if (!_treasures.TryGetValue((design, IsCoarse), out var made))
            _treasures[(design, IsCoarse)] = made = make(IsCoarse);
        return made;
    }
}
