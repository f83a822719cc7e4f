using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Models;

/// <summary>Source of the tanks' thumbnails: each new tank from the side, in front of black and then of white, since the difference gives
/// the transparency. After changing a design, <c>tools/photos.sh tanks</c> renders them again.</summary>
internal sealed class TankThumbnailsPhoto : GalleryPage
{
    public override string Name => "photos/tanks";

    public override void Make(Scene scene)
    {
        var white = new Panel(new PanelStyle(Color.White)) { Anchor = Anchor.Fill, Margins = new(-600), Active = false };
        var tank = new ModelView { Size = new(1240, 560), Yaw = 84, Pitch = 5, Fill = 9 };
        scene.Add(new Canvas
        {
            Children = [new Panel(new PanelStyle(Color.Black)) { Anchor = Anchor.Fill, Margins = new(-600) }, white, tank],
        });
        foreach (var (i, design) in Designs.All(scene.Host).Index())
        {
            white.After(2 * i, () =>
            {
                var shown = tank.Show(design);
                tank.LargestMetre = FindMetre(shown);
                // Flames move between the two pictures.
                foreach (var flame in shown.Object.GetAllBelow<ParticleEffect>())
                    flame.Enabled = false;
                white.Active = false;
            });
            white.After((2 * i) + 1, () => white.Active = true);
        }
    }

    /// <summary>Size of a metre, so that a large tank fills the picture, and a small one nearly does.</summary>
    private static float FindMetre(TankModel tank)
    {
        var (hull, turret, at) = (tank.HullRenderer.Mesh!.Bounds, tank.Turret.Get<MeshRenderer>()!.Mesh!.Bounds, tank.Design.TurretPlace);
        var length = MathF.Max(hull.Max.Z, turret.Max.Z + at.Z) - MathF.Min(hull.Min.Z, turret.Min.Z + at.Z);
        var height = MathF.Max(hull.Max.Y, turret.Max.Y + at.Y);
        return MathF.Min((1180 + (65 * length)) / length, 770 / height);
    }
}
