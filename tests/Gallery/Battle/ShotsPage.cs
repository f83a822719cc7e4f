using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Gallery.Models;

namespace Duskroll.Gallery.Battle;

/// <summary>Stages of one shot, the earliest at the back.</summary>
internal sealed class ShotMomentsPage : ShotsPage
{
    public override string Name => "battle/shot";

    protected override IEnumerable<(AmmoData, float)> Shots =>
        new[] { 0.02f, 0.05f, 0.09f, 0.15f, 0.3f, 0.6f, 1 }.Select(moment => (GameData.Current.StandardAmmo!, moment));
}

/// <summary>All kinds of shells right after firing.</summary>
internal sealed class AmmoPage : ShotsPage
{
    public override string Name => "battle/ammo";

    protected override IEnumerable<(AmmoData, float)> Shots => GameData.Current.Ammo.Select(ammo => (ammo, 0.05f));
}

/// <summary>The same a little later.</summary>
internal sealed class AmmoSmokePage : ShotsPage
{
    public override string Name => "battle/ammo-smoke";

    protected override IEnumerable<(AmmoData, float)> Shots => GameData.Current.Ammo.Select(ammo => (ammo, 0.3f));
}

/// <summary>Tanks in a row that fire at a wall.</summary>
internal abstract class ShotsPage : GalleryPage
{
    public override float ShotAfter => 2;

    /// <summary>The shells to fire, and how many seconds before the screenshot.</summary>
    protected abstract IEnumerable<(AmmoData Ammo, float Moment)> Shots { get; }

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 9, 25), new(0, 1, -4), 50);
        var wall = scene.Add(
            new MeshRenderer(new MeshBuilder().Box(1, 4, 60).ToMesh("Wall"), new Material(Shader.Solid) { Color = new(0x75685A) }));
        wall.Object.Position = new(14, 2, 0);
        wall.Object.Layer = Layers.Wall;
        wall.Object.Add(new BoxCollider { Size = new(1, 4, 60) });
        var row = 0;
        foreach (var (ammo, moment) in Shots)
        {
            var tank = TankDummy.Place(scene, "hawthorn", new(-10, 0, 9 - (row++ * 5.5f)), 90);
            tank.After(ShotAfter - moment, () => tank.Fire(ammo));
        }
    }
}
