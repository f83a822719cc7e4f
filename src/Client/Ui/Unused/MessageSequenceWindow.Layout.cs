/*
 * Builds a panel at the bottom of the window with the message label, two arrows and a close
 * button, wired to the window's Previous, Next and Leave. The label is kept in a field because the
 * message routines write its text and scale.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

public partial class MessageSequenceWindow
{
    private Label _messageLabel = null!;

    protected override void Build() => Children =
    [
        new Panel(Look.Window)
        {
            Anchor = Anchor.Bottom, Position = new(0, 60), Size = new(1200, 260), Children =
            [
                _messageLabel = new Label(Look.Strong) { Anchor = Anchor.Fill, Margins = new(48, 40, 130, 116), Align = Anchor.Left },
                MakeArrow("‹", -160, Look.Icon, Previous),
                MakeArrow("›", -40, Look.Main, Next),
                new CloseButton { Clicked = Leave },
            ],
        },
    ];

    /// <summary>
    /// The offset counts from the right edge, so it is negative to go left: at -160 and -40,
    /// buttons 108 wide leave a gap of 12. The sign takes the text colour of the button's style.
    /// </summary>
    private static Button MakeArrow(string sign, float right, ButtonStyle style, Action clicked) => new(style)
    {
        Anchor = Anchor.BottomRight,
        Position = new(right, 32),
        Size = new(108, 68),
        Clicked = clicked,
        Children = [new Label(sign, Look.Action with { Size = 56, Color = style.Text }) { Position = new(0, 6) }],
    };
}
