/*
 * Draws one way to get fuel as a card: a heap of can models on top, then a title, a note or
 * countdown, and the action button. The constructor builds everything once from the given can
 * places. Afterwards the owner changes only the texts, the countdown and the button, as
 * OutOfEnergy does on each refresh.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Fuel.Windows;

/// <summary>A way to get fuel, with a 3D model of its cans and the price.</summary>
internal sealed class FuelCard : Panel
{
    public static readonly Color Green = new(0x7FA83A);
    public static readonly Color Golden = new(0xF2B431);

    /// <summary>
    /// How far the cans rise above the card's top edge. With the height of 390 this makes 470,
    /// which still fits the row of 510 in OutOfEnergy, where cards are aligned to the bottom.
    /// </summary>
    private const float Overhang = 80;

    private readonly Label _title;
    private readonly Label _note;

    public FuelCard(string title, PriceButton action, Color paint, params Vector2[] cans) : base(Look.Plate)
    {
        Size = new(412, 390);
        var (kit, heap, isHeap) = (Host.Get<ModelKit>(), new SceneObject("Cans"), cans.Length > 1);
        foreach (var place in cans)
        {
            var can = kit.MakeCan(paint);
            // A place is a point on the ground, so its Y becomes the depth. Cans turn with their
            // distance from the middle: X = -1.05 gives -9.45, X = 0 stays straight.
            can.SetPose(new(place.X, 0, place.Y), Maths.Euler(0, place.X * 9, 0));
            heap.AddChild(can);
        }
        (action.Anchor, action.Margins, action.Height) = (Anchor.BottomEdge, new(24, 0, 24, 24), 74);
        Action = action;
        Children =
        [
            new Image(Icons.Get("glow"))
            {
                Anchor = Anchor.Fill, Margins = new(-10, -60, -10, 110), Color = paint, Alpha = 0.35f, StopsPointer = false,
            },
            // Heaps are shown from above and slightly wider than the card.
            new ModelView
            {
                Anchor = Anchor.Fill, Margins = new(isHeap ? -14 : 10, -Overhang, isHeap ? -14 : 10, 200), Yaw = 194,
                Pitch = isHeap ? 26 : 8, StandsBelow = true, Model = heap,
            },
            _title = new Label(title, Look.Heading)
            {
                Anchor = Anchor.BottomEdge, Margins = new(16, 0, 16, 158), Height = 40, Align = Anchor.Centre, Wraps = false,
            },
            _note = new Label(Look.Note with { Size = 21 })
            {
                Anchor = Anchor.BottomEdge, Margins = new(16, 0, 16, 122), Height = 32, Align = Anchor.Centre, Wraps = false,
            },
            Pause = new Countdown(Look.Note with { Size = 21 })
            {
                // Covers the same area as the note, so a card should fill only one of the two.
                Anchor = Anchor.BottomEdge, Margins = new(16, 0, 16, 122), Height = 32, Align = Anchor.Centre, Wraps = false,
            },
            action,
        ];
    }

    public PriceButton Action { get; }

    /// <summary>Time until this way is available again, in place of the note.</summary>
    public Countdown Pause { get; }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    public string Note
    {
        get => _note.Text;
        set => _note.Text = value;
    }
}
