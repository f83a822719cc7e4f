using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>One tank at a time, in the order of the design files: new (top row) and fully upgraded (bottom row), from the front left,
/// from the side and as its player sees it from behind. <c>--film models/tank-sheet FOLDER --every 1 --for 30</c> takes a picture of
/// each.</summary>
internal class TankSheetPage : GalleryPage
{
    private static readonly float[] _yaws = [-40, -90, 155];

    public override string Name => "models/tank-sheet";

    protected virtual string? Paint => null;

    /// <summary>Build of a row, from 0 to 1.</summary>
    protected virtual float[] Rows => [0, 1];

    public override void Make(Scene scene)
    {
        var camera = Outdoors.Make(scene, new(0, 20, 45), new(0, 1.1f, 0.6f), 18);
        var (kit, seconds, tanks) = (scene.Host.Get<ModelKit>(), 0, new List<SceneObject>());
        var paint = Paint == null ? null : GameData.Current.Patterns.First(pattern => pattern.Name == Paint).CreatePatternItem();
        foreach (var design in Designs.All(scene.Host))
            camera.After(seconds++, () => Show(design));

        void Show(TankDesign design)
        {
            tanks.ForEach(static tank => tank.Destroy());
            tanks.Clear();
            foreach (var (row, build) in Rows.Index())
            {
                foreach (var (column, yaw) in _yaws.Index())
                {
                    var tank = TankVisuals.MakeModel(design);
                    kit.Fit(tank, new(build, build, build, build, build));
                    tank.Get<TankVisualCustoms>()!.ApplyPattern(paint);
                    tank.Object.LocalScale = new(6.2f / design.Hull.Length);
                    tank.Object.SetPose(new((1 - column) * 8.8f, 0, (row * 9.5f) - 5.5f), Maths.Euler(0, yaw, 0));
                    tanks.Add(scene.Add(tank).Object);
                }
            }
        }
    }
}

/// <summary>The same in paint, half and fully upgraded.</summary>
internal sealed class PaintedTankSheetPage : TankSheetPage
{
    public override string Name => "models/tank-sheet-painted";

    protected override string Paint => "Frost";

    protected override float[] Rows => [0.5f, 1];
}

/// <summary>One tank at a time, large: new on the left, fully upgraded on the right, from the front left and the back right.</summary>
internal sealed class LargeTankSheetPage : GalleryPage
{
    public override string Name => "models/tank-sheet-large";

    public override void Make(Scene scene)
    {
        var camera = Outdoors.Make(scene, new(0, 20, 45), new(0, 1.1f, -0.9f), 11.5f);
        var (kit, seconds, tanks) = (scene.Host.Get<ModelKit>(), 0, new List<SceneObject>());
        foreach (var design in Designs.All(scene.Host))
            camera.After(seconds++, () => Show(design));

        void Show(TankDesign design)
        {
            tanks.ForEach(static tank => tank.Destroy());
            tanks.Clear();
            foreach (var (row, yaw) in ((float[])[-40, 150]).Index())
            {
                for (var build = 0; build < 2; build++)
                {
                    var tank = kit.MakeTank(design, isForShow: true);
                    kit.Fit(tank, new(build, build, build, build, build));
                    tank.Object.LocalScale = new(6.2f / design.Hull.Length);
                    tank.Object.SetPose(new(4.2f - (build * 8.4f), 0, (row * 9.5f) - 5.5f), Maths.Euler(0, yaw, 0));
                    tanks.Add(scene.Add(tank).Object);
                }
            }
        }
    }
}

/// <summary>One tank at a time, with each level of the turret (top row), the armour (middle) and the engine (bottom, from behind) alone.
/// </summary>
internal sealed class TankLevelsPage : GalleryPage
{
    public override string Name => "models/tank-levels";

    public override void Make(Scene scene)
    {
        var camera = Outdoors.Make(scene, new(0, 34, 48), new(0, 0.6f, 0), 23);
        var (kit, seconds, tanks) = (scene.Host.Get<ModelKit>(), 0, new List<SceneObject>());
        foreach (var design in Designs.All(scene.Host))
            camera.After(seconds++, () => Show(design));

        void Show(TankDesign design)
        {
            tanks.ForEach(static tank => tank.Destroy());
            tanks.Clear();
            for (var row = 0; row < 3; row++)
            {
                for (var level = 1; level <= design.Levels; level++)
                {
                    var (tank, build) = (kit.MakeTank(design, isForShow: true), (float)level / design.Levels);
                    kit.Fit(tank, new(0, row == 0 ? build : 0, row == 1 ? build : 0, row == 2 ? build : 0, 0));
                    tank.Object.LocalScale = new(6.2f / design.Hull.Length);
                    tank.Object.SetPose(new((3 - level) * 7.6f, 0, (row - 1) * 9), Maths.Euler(0, row == 2 ? 150 : -40, 0));
                    tanks.Add(scene.Add(tank).Object);
                }
            }
        }
    }
}

/// <summary>One tank at a time as its player sees it in battle, fully upgraded, with the gun ahead: whether he sees where it points.
/// </summary>
internal sealed class OwnTankPage : GalleryPage
{
    private const float Distance = 11;
    private const float Pitch = 14;

    public override string Name => "models/tank-own";

    public override void Make(Scene scene)
    {
        var camera = Outdoors.Make(scene, default, Vector3.UnitZ, 60);
        var (kit, seconds, shown) = (scene.Host.Get<ModelKit>(), 0, (SceneObject?)null);
        foreach (var design in Designs.All(scene.Host))
        {
            camera.After(seconds++, () =>
            {
                shown?.Destroy();
                var tank = kit.MakeTank(design);
                kit.Fit(tank, new(1, 1, 1, 1, 1));
                shown = scene.Add(tank).Object;
                var turret = design.TurretPlace + new Vector3(0, 1.5f, 0);
                camera.Object.SetPose(turret + Maths.Euler(Pitch, 0, 0).Rotate(new(0, 0, -Distance)), Maths.Euler(Pitch, 0, 0));
            });
        }
    }
}

/// <summary>Each tank as a black shape, as large as a battle shows it at 25 m: from the front left or the back right by chance, in an
/// order by chance that the seed decides. <c>--film models/tank-shapes FOLDER --every 1 --for 30</c> takes a picture of each.</summary>
internal class TankShapesPage : GalleryPage
{
    private const float Distance = 25;

    public override string Name => "models/tank-shapes";

    protected virtual bool IsBlack => true;

    protected virtual int Seed => 11;

    /// <summary>The order in which the tanks are shown, with their yaw.</summary>
    public static IEnumerable<(TankDesign Design, float Yaw)> Mix(Host host, int seed)
    {
        var random = new Random(seed);
        var designs = Designs.All(host).ToArray();
        random.Shuffle(designs);
        return designs.Select(design => (design, random.Next(2) == 0 ? -40f : 140f));
    }

    public override void Make(Scene scene)
    {
        var camera = Outdoors.Make(scene, new(0, 5, Distance), new(0, 1.2f, 0), 60);
        var (kit, seconds, shown) = (scene.Host.Get<ModelKit>(), 0, (SceneObject?)null);
        if (IsBlack)
        {
            var screen = scene.Add(new MeshRenderer(
                new MeshBuilder { Bevel = 0 }.Box(400, 400, 1).ToMesh("Screen"), MakeFlat(new(0xFFFFFF), light: 2)));
            screen.Object.SetPose(new(0, 0, -12), Maths.Euler(-9, 0, 0));
            var floor = scene.Add(new MeshRenderer(
                new MeshBuilder { Bevel = 0 }.Box(400, 0.02f, 400).ToMesh("Floor"), MakeFlat(new(0xFFFFFF), light: 2)));
            floor.Object.Position = new(0, 0, 0);
        }
        foreach (var (design, yaw) in Mix(scene.Host, Seed))
        {
            camera.After(seconds++, () =>
            {
                shown?.Destroy();
                var tank = TankVisuals.MakeModel(design);
                if (IsBlack)
                    Blacken(tank);
                else
                    Dress(kit, tank);
                tank.Object.SetPose(default, Maths.Euler(0, yaw, 0));
                shown = scene.Add(tank).Object;
            });
        }
    }

    private static void Dress(ModelKit kit, TankModel tank)
    {
        kit.Fit(tank, new(1, 1, 1, 1, 1));
        tank.Get<TankVisualCustoms>()!.ApplyPattern(
            GameData.Current.Patterns.First(static pattern => pattern.Name == "Frost").CreatePatternItem());
    }

    private static void Blacken(TankModel tank)
    {
        tank.Get<TankVisualCustoms>()!.Destroy();
        foreach (var renderer in tank.Renderers)
            renderer.Material = MakeFlat(Color.Black, light: 0);
    }

    private static Material MakeFlat(Color color, float light)
    {
        var flat = new Material(Shader.Solid) { Color = color };
        flat.SetFloat("_RimIntensity", 0);
        flat.SetFloat("_Haze", 0);
        flat.SetVector("_Glow", new(light, light, light, 1));
        return flat;
    }
}

/// <summary>The same in colour, fully upgraded and painted.</summary>
internal sealed class PaintedTankShapesPage : TankShapesPage
{
    public override string Name => "models/tank-shapes-painted";

    protected override bool IsBlack => false;

    protected override int Seed => 23;
}
