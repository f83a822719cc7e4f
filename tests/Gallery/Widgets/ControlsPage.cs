/*
 * Lays out a table with a control in each row and a state in each column. Rows passes a factory
 * for each control to States, which makes four copies and puts each into its state. The hovered
 * and held copies carry a Pointed component, which sends them pointer events once they start.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Widgets;

/// <summary>All controls in each state: normal, hovered, pressed, disabled.</summary>
public sealed class ControlsPage : GalleryPage
{
    public override string Name => "widgets/controls";

    public override void Make(Scene scene)
    {
        // The four captions fill the first line of the grid, and each call of States fills one
        // more. Seven controls make 8 lines, which take 8 × 96 + 7 × 20 = 908 units in height.
        scene.Add(new Canvas
        {
            Children =
            [
                new Panel(Look.Window) { Anchor = Anchor.Fill, Margins = new(40) },
                new GridLayout
                {
                    Anchor = Anchor.Fill, Margins = new(90, 80), CellSize = new(400, 96), Spacing = new(32, 20), Columns = 4,
                    Children =
                    [
                        .. new[] { "At rest", "Hovered", "Held", "Disabled" }.Select(text => new Label(text, Look.Caption)),
                        .. Rows(),
                    ],
                },
            ],
        });
    }

    private static IEnumerable<Widget> Rows() =>
    [
        .. States(() => new Button("Cancel")),
        .. States(() => new Button("Battle", Look.Main)),
        .. States(() => new Button("40 · now", Look.Premium)),
        .. States(() => new Toggle("Sound") { IsOn = true }),
        .. States(() => new Toggle("Music")),
        .. States(() => new Slider { Value = 0.4f }),
        .. States(() => new InputField("Your name")),
    ];

    /// <summary>
    /// Takes a factory and not a control, because each cell needs an instance of its own. The
    /// returned order must match the captions, and there must be exactly four, or later rows would
    /// shift sideways.
    /// </summary>
    private static IEnumerable<Widget> States(Func<Control> make)
    {
        var (rest, hovered, held, disabled) = (make(), make(), make(), make());
        hovered.Components.Add(new Pointed());
        held.Components.Add(new Pointed { Holds = true });
        disabled.Interactable = false;
        return [rest, hovered, held, disabled];
    }

    /// <summary>Simulates a pointer over its control.</summary>
    private sealed class Pointed : Component
    {
        public bool Holds { get; init; }

        protected override void OnStart()
        {
            // Enter comes before down, as with a real pointer, and both use the same event. This
            // component sends no exit or up, so the state lasts while the page is open.
            var pointer = new PointerEvent(-1);
            Get<Control>()!.OnPointerEnter(pointer);
            if (Holds)
                Get<Control>()!.OnPointerDown(pointer);
        }
    }
}
