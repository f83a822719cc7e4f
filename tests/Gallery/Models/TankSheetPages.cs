using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>One tank at a time, each for a second, in the order of the design files. <c>--film PAGE FOLDER --every 1 --for 30</c> takes a
/// picture of each.</summary>
internal abstract class TankSeriesPage : GalleryPage
{
    public sealed override void Make(Scene scene)
    {
        var (camera, seconds, shown) = (MakeCamera(scene), 0, new List<SceneObject>());
        foreach (var design in GetDesigns(scene.Host))
        {
            camera.After(seconds++, () =>
            {
                shown.ForEach(static tank => tank.Destroy());
                shown = [.. MakeTanks(design).Select(tank => scene.Add(tank).Object)];
            });
        }
    }

    protected virtual IEnumerable<TankDesign> GetDesigns(Host host) => Designs.All(host);

    protected abstract Camera MakeCamera(Scene scene);

    /// <summary>Creates the tank, once for each build and direction in which the page shows it.</summary>
    protected abstract IEnumerable<TankModel> MakeTanks(TankDesign design);

    /// <summary>All parts upgraded equally, from 0 to 1.</summary>
    protected static TankBuild Build(float progress) => new(progress, progress, progress, progress, progress);

    /// <summary>Creates a tank at a place on the ground, scaled so that all have the same length.</summary>
    protected static TankModel MakeTank(TankDesign design, TankBuild build, float x, float z, float yaw)
    {
        const float length = 6.2f;
        var tank = TankVisuals.MakeModel(design);
        Host.Current.Get<ModelKit>().Fit(tank, build);
        tank.Object.LocalScale = new(length / design.Hull.Length);
        tank.Object.SetPose(new(x, 0, z), Maths.Euler(0, yaw, 0));
        return tank;
    }

    protected static void Paint(TankModel tank) => tank.Get<TankVisualCustoms>()!.ApplyPattern(
        GameData.Current.Patterns.First(static pattern => pattern.Name == "Frost").CreatePatternItem());
}

/// <summary>New (top row) and fully upgraded (bottom row), from the front left, from the side and as its player sees it from
/// behind.</summary>
internal class TankSheetPage : TankSeriesPage
{
    private static readonly float[] _yaws = [-40, -90, 155];

    public override string Name => "models/tank-sheet";

    /// <summary>Progress of the upgrades in each row.</summary>
    protected virtual float[] Rows => [0, 1];

    protected override Camera MakeCamera(Scene scene) => Outdoors.Make(scene, new(0, 20, 45), new(0, 1.1f, 0.6f), 18);

    protected override IEnumerable<TankModel> MakeTanks(TankDesign design)
    {
        foreach (var (row, progress) in Rows.Index())
        {
            foreach (var (column, yaw) in _yaws.Index())
                yield return MakeTank(design, Build(progress), (1 - column) * 8.8f, (row * 9.5f) - 5.5f, yaw);
        }
    }
}

/// <summary>The same in paint, half and fully upgraded.</summary>
internal sealed class PaintedTankSheetPage : TankSheetPage
{
    public override string Name => "models/tank-sheet-painted";

    protected override float[] Rows => [0.5f, 1];

    protected override IEnumerable<TankModel> MakeTanks(TankDesign design)
    {
        foreach (var tank in base.MakeTanks(design))
        {
            Paint(tank);
            yield return tank;
        }
    }
}

/// <summary>Large: new on the left, fully upgraded on the right, from the front left and the back right.</summary>
internal sealed class LargeTankSheetPage : TankSeriesPage
{
    private static readonly float[] _yaws = [-40, 150];

    public override string Name => "models/tank-sheet-large";

    protected override Camera MakeCamera(Scene scene) => Outdoors.Make(scene, new(0, 20, 45), new(0, 1.1f, -0.9f), 11.5f);

    protected override IEnumerable<TankModel> MakeTanks(TankDesign design)
    {
        foreach (var (row, yaw) in _yaws.Index())
        {
            for (var column = 0; column < 2; column++)
                yield return MakeTank(design, Build(column), 4.2f - (column * 8.4f), (row * 9.5f) - 5.5f, yaw);
        }
    }
}

/// <summary>Each level of the turret (top row), the armour (middle) and the engine (bottom, from behind) alone.</summary>
internal sealed class TankLevelsPage : TankSeriesPage
{
    public override string Name => "models/tank-levels";

    protected override Camera MakeCamera(Scene scene) => Outdoors.Make(scene, new(0, 34, 48), new(0, 0.6f, 0), 23);

    protected override IEnumerable<TankModel> MakeTanks(TankDesign design)
    {
        for (var level = 1; level <= design.Levels; level++)
        {
            var (x, progress) = ((3 - level) * 7.6f, (float)level / design.Levels);
            yield return MakeTank(design, new() { Turret = progress }, x, -9, -40);
            yield return MakeTank(design, new() { Chassis = progress }, x, 0, -40);
            yield return MakeTank(design, new() { Engine = progress }, x, 9, 150);
        }
    }
}

/// <summary>Fully upgraded tanks as their players see them in battle, with the gun ahead, which must stay visible.</summary>
internal sealed class OwnTankPage : TankSeriesPage
{
    private const float Distance = 11;
    private const float Pitch = 14;

    public override string Name => "models/tank-own";

    protected override Camera MakeCamera(Scene scene) => Outdoors.Make(scene, default, Vector3.UnitZ, 60);

    protected override IEnumerable<TankModel> MakeTanks(TankDesign design)
    {
        var (kit, turret) = (Host.Current.Get<ModelKit>(), design.TurretPlace + new Vector3(0, 1.5f, 0));
        Camera.Main!.Object.SetPose(turret + Maths.Euler(Pitch, 0, 0).Rotate(new(0, 0, -Distance)), Maths.Euler(Pitch, 0, 0));
        var tank = kit.MakeTank(design);
        kit.Fit(tank, Build(1));
        return [tank];
    }
}

/// <summary>Tanks as black shapes, as large as a battle shows them at 25 m: in an order by chance that the seed decides, from the front
/// left or the back right.</summary>
internal class TankShapesPage : TankSeriesPage
{
    private const float Distance = 25;

    private Random _random = null!;

    public override string Name => "models/tank-shapes";

    protected virtual bool IsBlack => true;

    protected virtual int Seed => 11;

    protected override IEnumerable<TankDesign> GetDesigns(Host host)
    {
        _random = new Random(Seed);
        var designs = Designs.All(host).ToArray();
        _random.Shuffle(designs);
        return designs;
    }

    protected override Camera MakeCamera(Scene scene)
    {
        if (IsBlack)
        {
            AddWhite(scene, new(400, 400, 1)).SetPose(new(0, 0, -12), Maths.Euler(-9, 0, 0));
            AddWhite(scene, new(400, 0.02f, 400));
        }
        return Outdoors.Make(scene, new(0, 5, Distance), new(0, 1.2f, 0), 60);
    }

    protected override IEnumerable<TankModel> MakeTanks(TankDesign design)
    {
        var tank = TankVisuals.MakeModel(design);
        if (IsBlack)
        {
            Blacken(tank);
        }
        else
        {
            Host.Current.Get<ModelKit>().Fit(tank, Build(1));
            Paint(tank);
        }
        tank.Object.SetPose(default, Maths.Euler(0, _random.Next(2) == 0 ? -40 : 140, 0));
        return [tank];
    }

    private static SceneObject AddWhite(Scene scene, Vector3 size) => scene.Add(new MeshRenderer(
        new MeshBuilder { Bevel = 0 }.Box(size.X, size.Y, size.Z).ToMesh("Screen"), MakeFlat(new(0xFFFFFF), light: 2))).Object;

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
