/*
 * Gives its subclasses a common background and the building blocks Plate and Line. A subclass
 * supplies its widgets through the parameterless Make, which the scene's Make lays over a panel
 * that fills the canvas.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Widgets;

/// <summary>Widgets on the background on which most of them are used.</summary>
public abstract class WidgetsPage : GalleryPage
{
    private static readonly PanelStyle _ground = new(new(0x3A2E38), Look.Night);

    public override float ShotAfter => 1.2f;

    public override void Make(Scene scene) =>
        scene.Add(new Canvas { Children = [new Panel(_ground) { Anchor = Anchor.Fill }, .. Make()] });

    /// <summary>
    /// The widgets are placed straight on the canvas in the order yielded, so each has to bring its
    /// own anchor and position.
    /// </summary>
    protected abstract IEnumerable<Widget> Make();

    /// <summary>A panel with widgets below one another.</summary>
    protected static Panel Plate(Vector2 position, Vector2 size, string caption, params Widget[] content) => new(Look.MarkedPlate)
    {
        Anchor = Anchor.TopLeft,
        Position = position,
        Size = size, Masks = true,
        Components = { new VerticalLayout { Padding = new(28, 22), Spacing = 16 } },
        Children = [new Label(caption, Look.Caption), .. content],
    };

    protected static HorizontalLayout Line(params Widget[] content) =>
        new() { Spacing = 18, Align = Anchor.Left, Stretch = false, Children = content };
}
