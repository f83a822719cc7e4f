/*
 * Draws one sample tile for each public static field of Look that is a Color, a PanelStyle or a
 * ButtonStyle. Make calls All once per type and puts what Sample builds from each name and value
 * into a grid eight columns wide. A style added to Look as such a field therefore appears here
 * with no change to the page.
 */
using System.Reflection;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Gallery.Widgets;

/// <summary>All colours, shapes and button styles of the theme, with their names.</summary>
public sealed class LookPage : GalleryPage
{
    public override string Name => "widgets/look";

    public override void Make(Scene scene)
    {
        scene.Add(new Canvas
        {
            Children =
            [
                new Panel(new PanelStyle(new(0x2A3036))) { Anchor = Anchor.Fill },
                new GridLayout
                {
                    Anchor = Anchor.Fill, Margins = new(40, 30), CellSize = new(206, 150), Spacing = new(24, 22), Columns = 8,
                    Children =
                    [
                        .. All<Color>().Select(c => Sample(c.Name, new PanelStyle(c.Value), Look.Ink)),
                        .. All<PanelStyle>().Select(p => Sample(p.Name, p.Value, Look.Ink)),
                        .. All<ButtonStyle>().Select(b => Sample(b.Name, b.Value.Panel, b.Value.Text)),
                    ],
                },
            ],
        });
    }

    /// <summary>
    /// The declared type must be exactly T. Properties, private fields and fields of other types
    /// are passed over, and reflection promises no order for the rest.
    /// </summary>
    private static IEnumerable<(string Name, T Value)> All<T>() => typeof(Look)
        .GetFields(BindingFlags.Static | BindingFlags.Public)
        .Where(f => f.FieldType == typeof(T))
        .Select(f => (f.Name, (T)f.GetValue(null)!));

    private static Panel Sample(string name, PanelStyle style, Color text) => new(style)
    {
        Children = [new Label(name, new TextStyle(22, 600, text) { Align = TextAlign.Centre, Outline = 2 })
        {
            Anchor = Anchor.Fill, Margins = new(8),
        }],
    };
}
