using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>All tanks, the largest at the back.</summary>
internal class TanksPage : GalleryPage
{
    private const int Columns = 6;

    public override string Name => "models/tanks";

    protected virtual float Yaw => -40;

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 24, 62), new(0, 0, 1), 36);
        var number = 0;
        foreach (var design in Designs.All(scene.Host).OrderBy(d => d.BoxSize.X * d.BoxSize.Y * d.BoxSize.Z))
        {
            var tank = scene.Add(scene.Host.Get<ModelKit>().MakeTank(design));
            tank.Object.SetPose(
                new(((number % Columns) - ((Columns - 1) / 2f)) * 8, 0, 20 - (number / Columns * 11)), Maths.Euler(0, Yaw, 0));
            number++;
        }
    }
}

/// <summary>The same tanks from behind, as their players see them.</summary>
internal sealed class TankTailsPage : TanksPage
{
    public override string Name => "models/tank-tails";

    protected override float Yaw => 172;
}

/// <summary>Each tank new, half upgraded and fully upgraded.</summary>
internal sealed class TankBuildsPage : GalleryPage
{
    public override string Name => "models/tank-builds";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 15, 38), new(0, 0, 1), 36);
        var (column, kit) = (0, scene.Host.Get<ModelKit>());
        foreach (var design in Designs.All(scene.Host).Where(d => d.Name is "Gnat" or "Thistle" or "Briar" or "Ironwood" or "Massif")
            .OrderBy(d => d.Hull.Length))
        {
            for (var row = 0; row < 3; row++)
            {
                var tank = scene.Add(kit.MakeTank(design));
                kit.Fit(tank, new(row / 2f, row / 2f, row / 2f, row / 2f, row / 2f));
                tank.Object.SetPose(new((column - 2) * 8, 0, 12 - (row * 10)), Maths.Euler(0, -40, 0));
            }
            column++;
        }
    }
}

/// <summary>Close-ups of each tank from both ends, with all parts upgraded by one step a second: reveals floating parts. <c>--film
/// models/tank-steps FOLDER --every 1 --for 180</c> takes a picture of each step.</summary>
internal sealed class TankStepsPage : GalleryPage
{
    /// <summary>Enough steps to show each number of fittings that a part can have.</summary>
    private const int Steps = 5;

    private const float Length = 4.6f;

    public override string Name => "models/tank-steps";

    public override void Make(Scene scene)
    {
        var camera = Outdoors.Make(scene, new(0, 6.5f, 13.5f), new(0, 0.85f, 0), 26);
        var (kit, designs) = (scene.Host.Get<ModelKit>(), Designs.All(scene.Host).ToList());
        TankModel[] tanks = [];
        for (var i = 0; i < designs.Count * (Steps + 1); i++)
        {
            var (design, part) = (designs[i / (Steps + 1)], i % (Steps + 1) / (float)Steps);
            camera.After(i, () => Show(design, part));
        }

        void Show(TankDesign design, float part)
        {
            foreach (var tank in tanks)
                tank.Object.Destroy();
            tanks = [Make(design, part, -1), Make(design, part, 1)];
        }

        TankModel Make(TankDesign design, float part, int side)
        {
            var tank = scene.Add(kit.MakeTank(design, isForShow: true));
            kit.Fit(tank, new(part, part, part, part, part));
            tank.Object.SetPose(new(side * 2.9f, 0, 0), Maths.Euler(0, side < 0 ? 35 : 215, 0));
            // Small tanks are scaled up to the size of large ones.
            tank.Object.LocalScale = new(Length / design.Hull.Length);
            return tank;
        }
    }
}
