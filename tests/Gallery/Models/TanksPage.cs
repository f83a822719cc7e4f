using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>Every tank that designers described, the largest behind.</summary>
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

/// <summary>The same from behind, as their drivers see them.</summary>
internal sealed class TankTailsPage : TanksPage
{
    public override string Name => "models/tank-tails";

    protected override float Yaw => 172;
}

/// <summary>The same tanks new, half built up, and with every part at its last level.</summary>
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
