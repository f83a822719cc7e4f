/*
 * Shows layout helpers whose effect appears when something changes its size or place. Make builds
 * two props and a canvas of panels, and one timer then moves the crates and resizes the first
 * panel from the same clock. The timer does not touch the barrel, the marker or the grid: their
 * components react to those changes. MakeMesh takes its renderer from the crates, so they must be
 * built first.
 */
using System.Runtime.InteropServices;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Models;
using Duskroll.Ui;
using Duskroll.Ui.Unused;

namespace Duskroll.Gallery.Behaviours;

/// <summary>Grids that adapt to their size, and widgets and 3D objects that follow each other.</summary>
public sealed class FittingPage : GalleryPage
{
    public override string Name => "behaviours/fitting";

    public override float ShotAfter => 1.3f;

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 7, -26), new(0, 3.5f, 0), 40);
        var crates = scene.Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Crates });
        var barrel = scene.Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Barrel });
        scene.Add(crates);
        scene.Add(barrel);
        barrel.Position = new(0, 0, -5);
        // Only x is followed, so the barrel keeps the z of -5 set above and slides along between
        // the crates and the camera.
        barrel.Add(new FollowTransform { Source = crates, PositionMask = new(true, false, false) });

        var marker = new Panel(Look.MarkedPlate)
        {
            Children = [new Label("CameraScreenAnchor", Look.Strong) { Margins = new(20, 12) }], Size = new(330, 56),
        };
        // A child of the crates, so it moves with them and gives the anchor a point 4.4 above
        // their origin instead of the origin itself.
        var above = new SceneObject("Marker's place") { LocalPosition = new(0, 4.4f, 0) };
        crates.AddChild(above);
        marker.Components.Add(new CameraScreenAnchor { Source = above });
        var shrinking = new Panel(Look.Plate)
        {
            Anchor = Anchor.TopLeft, Position = new(60, -60), Size = new(820, 330), Children = [MakeDynamicGrid()],
        };
        scene.Add(new Canvas
        {
            Children =
            [
                marker,
                shrinking,
                new Panel(Look.Plate)
                {
                    Anchor = Anchor.TopRight, Position = new(-60, -60), Size = new(820, 330), Children = [MakeFilledGrid()],
                },
                MakeOverlap(),
                MakeMesh(crates),
            ],
        });
        shrinking.Every(0, 0.02f, () =>
        {
            var time = (float)scene.Host.Clock.Time;
            // The position swings between -6 and 6 and the width between 420 and 820, once every
            // 6.3 seconds. Sine and cosine are a quarter turn apart, so the panel is widest or
            // narrowest when the crates pass the middle.
            crates.Position = new(6 * MathF.Sin(time), 0, 0);
            shrinking.Width = 620 + (200 * MathF.Cos(time));
        });
    }

    private static GridLayout MakeDynamicGrid()
    {
        var grid = new GridLayout
        {
            Anchor = Anchor.TopEdge, Margins = new(24, 60, 24, 0), CellSize = new(110, 70), Spacing = new(12, 12),
            Children = [.. Cells(10)],
        };
        // Inside the margins the panel leaves 772 at its widest and 372 at its narrowest. A cell
        // takes 110 and a gap 12, so six columns (720) fit at one end and three (354) at the
        // other.
        grid.Components.Add(new DynamicGridSize());
        return Titled(grid, "DynamicGridSize: as many columns as fit");
    }

    private static GridLayout MakeFilledGrid()
    {
        var grid = new GridLayout
        {
            Anchor = Anchor.TopEdge, Margins = new(24, 60, 24, 0), CellSize = new(100, 60), Spacing = new(12, 12), Columns = 4,
            Children = [.. Cells(8)],
        };
        // Of the 772 inside the margins three gaps take 36, so the four cells need 184 each to
        // fill the width, not the 100 given above.
        grid.Components.Add(new GridLayoutInit());
        return Titled(grid, "GridLayoutInit: four cells fill the width");
    }

    /// <summary>Two panels, of which the first covers the second.</summary>
    private static Widget MakeOverlap()
    {
        var over = new Panel(Look.MarkedPlate) { Size = new(300, 150), Children = [new Label("OrderInLayer", Look.Strong)] };
        // The panels overlap by 180 by 90, and this one comes first among the children, so its
        // place on top rests on this component.
        over.Components.Add(new OrderInLayer { IsUI = true });
        // Begins with an icon that is not in the list below, so a picture left unchanged is easy
        // to tell.
        var system = new Image(Icons.Get("error")) { Anchor = Anchor.BottomRight, Position = new(-16, 16), Size = new(56, 56) };
        var switcher = new SwitchSpritePlatform();
        foreach (var (platform, icon) in new[]
        {
            (OSPlatform.Linux, "diamond"), (OSPlatform.Windows, "menu"), (OSPlatform.OSX, "missions"),
        })
            switcher.Images.Add(new(platform, Icons.Get(icon)));
        system.Components.Add(switcher);
        var under = new Panel(Look.Plate) { Position = new(120, -60), Size = new(300, 150), Children = [system] };
        return new Widget { Anchor = Anchor.BottomLeft, Position = new(60, 130), Size = new(300, 150), Children = [over, under] };
    }

    private static Panel MakeMesh(SceneObject model)
    {
        var shown = new SceneObject("Mesh") { LocalScale = new(60), LocalRotation = Maths.Euler(-14, 0, 0) * Maths.Euler(0, 130, 0) };
        // Left empty, as the mesh is to come from the model's renderer through the next component.
        shown.Add(new MeshRenderer());
        shown.Add(new UIMeshRenderer { SkinedRenderer = model.GetBelow<MeshRenderer>() });
        // Children takes widgets, so the bare scene object hangs below an empty widget, which also
        // sets its place.
        var place = new Widget { Position = new(0, -70) };
        place.Object.AddChild(shown);
        return new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomRight,
            Position = new(-60, 60),
            Size = new(320, 300),
            Children = [place, new Label("UIMeshRenderer", Look.Small) { Anchor = Anchor.Bottom, Position = new(0, 14) }],
        };
    }

    private static GridLayout Titled(GridLayout grid, string title)
    {
        // The grid gets a parent only when the caller puts it into a panel, so the title waits for
        // a later tick. It becomes a sibling of the grid, since a child would be laid out as one
        // more cell.
        grid.After(
            0, () => grid.Object.Parent!.AddChild(new Label(title, Look.Note) { Anchor = Anchor.TopLeft, Position = new(24, -18) }.Object));
        return grid;
    }

    /// <summary>
    /// Evaluated lazily: each enumeration makes new panels, so a result should be spread just once.
    /// </summary>
    private static IEnumerable<Widget> Cells(int count) =>
        Enumerable.Range(1, count).Select(i => new Panel(Look.Row) { Children = [new Label($"{i}", Look.Strong)] });
}
