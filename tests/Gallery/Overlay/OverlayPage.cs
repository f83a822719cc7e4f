/*
 * Lays out captioned examples in a grid on a dark panel. Make asks the subclass for its Cell and
 * Parts, and subclasses wrap their widgets in Show to give each a caption.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Overlay;

/// <summary>Parts of the battle's interface with their names, on a background as dark as a battlefield.</summary>
internal abstract class OverlayPage : GalleryPage
{
    protected static readonly PanelStyle Ground = new(new Color(0x6B5A5C), new Color(0x4E5235));

    public override void Make(Scene scene) => scene.Add(new Canvas
    {
        Children =
        [
            new Panel(Ground) { Anchor = Anchor.Fill, StopsPointer = false },
            new GridLayout
            {
                Anchor = Anchor.Fill, Margins = new(40, 30), CellSize = Cell, Spacing = new(20, 16), Columns = (int)(1840 / (Cell.X + 20)),
                Children = [.. Parts()],
            },
        ],
    });

    /// <summary>
    /// The width also decides the number of columns, rounded down: 900 gives 1840 / 920 = 2, 215
    /// gives 7. Above 1820 it would be 0.
    /// </summary>
    protected abstract Vector2 Cell { get; }

    protected abstract IEnumerable<Widget> Parts();

    protected static Widget Show(string name, params Widget[] parts) => new()
    {
        Children = [new Label(name, Look.Caption with { Color = Look.Ink }) { Anchor = Anchor.TopLeft }, .. parts],
    };
}
