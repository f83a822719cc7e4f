using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Models;

/// <summary>Source of pictures with a clear background: tanks from the side, each shown for two seconds, in front of black and then of
/// white, since the difference gives the transparency. <c>tools/photos.sh</c> renders them.</summary>
internal abstract class TankSidePhoto : GalleryPage
{
    public override void Make(Scene scene)
    {
        var white = new Panel(new PanelStyle(Color.White)) { Anchor = Anchor.Fill, Margins = new(-600), Active = false };
        var view = new ModelView { Size = new(1240, 560), Yaw = 84, Pitch = 5, Fill = 9 };
        scene.Add(new Canvas
        {
            Children = [new Panel(new PanelStyle(Color.Black)) { Anchor = Anchor.Fill, Margins = new(-600) }, white, view],
        });
        foreach (var (i, show) in Shows(scene.Host).Index())
        {
            white.After(2 * i, () =>
            {
                show(view);
                white.Active = false;
            });
            white.After((2 * i) + 1, () => white.Active = true);
        }
    }

    protected abstract IEnumerable<Action<ModelView>> Shows(Host host);

    protected static TankModel Show(ModelView view, TankDesign design)
    {
        var tank = view.Show(design);
        view.LargestMetre = FindMetre(tank);
        // Flames move between the two pictures.
        foreach (var flame in tank.Object.GetAllBelow<ParticleEffect>())
            flame.Enabled = false;
        return tank;
    }

    /// <summary>Returns the scale at which a large tank fills the picture, and a small one nearly does.</summary>
    private static float FindMetre(TankModel tank)
    {
        var (hull, turret, at) = (tank.HullRenderer.Mesh!.Bounds, tank.Turret.Get<MeshRenderer>()!.Mesh!.Bounds, tank.Design.TurretPlace);
        var length = MathF.Max(hull.Max.Z, turret.Max.Z + at.Z) - MathF.Min(hull.Min.Z, turret.Min.Z + at.Z);
        var height = MathF.Max(hull.Max.Y, turret.Max.Y + at.Y);
        return MathF.Min((1180 + (65 * length)) / length, 770 / height);
    }
}

/// <summary>The thumbnails: all new tanks.</summary>
internal sealed class TankThumbnailsPhoto : TankSidePhoto
{
    public override string Name => "photos/tanks";

    protected override IEnumerable<Action<ModelView>> Shows(Host host) =>
        Designs.All(host).Select(static design => (Action<ModelView>)(view => Show(view, design)));
}

/// <summary>The tank that is sold in parts: first without its turret, then the turret alone.</summary>
internal sealed class TankPartsPhoto : TankSidePhoto
{
    public override string Name => "photos/tank-parts";

    protected override IEnumerable<Action<ModelView>> Shows(Host host) => ((bool[])[false, true]).Select(
        isTurret => (Action<ModelView>)(view =>
        {
            var tank = Show(view, Designs.All(host).First(static design => design.Name == "Bramble Mk II"));
            var turret = tank.Turret.Get<MeshRenderer>();
            foreach (var renderer in tank.Renderers)
                renderer.Enabled = renderer == turret == isTurret;
        }));
}
