using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Shell;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Shell;

/// <summary>Source of the blurred tank behind a speaking character. Rendered in front of black and of white, since the difference gives the
/// transparency: <c>tools/photos.sh tank-behind</c>.</summary>
internal sealed class TankBehindPhoto : GalleryPage
{
    public override string Name => "photos/tank-behind";

    public override void Make(Scene scene)
    {
        var white = new Panel(new PanelStyle(Color.White)) { Anchor = Anchor.Fill, Margins = new(-600), Active = false };
        var tank = new ModelView { Size = new(1200, 600), Yaw = 235, Pitch = 4, Fill = 0.86f };
        scene.Add(new Canvas
        {
            Children = [new Panel(new PanelStyle(Color.Black)) { Anchor = Anchor.Fill, Margins = new(-600) }, white, tank],
        });
        // The gun points away from the character's hand in front of it.
        tank.Show(scene.Host.Get<AssetStore>().Load<TankDesign>(DuskScene.Sign)).Turret.LocalAngles = new(0, 150, 0);
        white.After(1.5f, () => white.Active = true);
    }
}
