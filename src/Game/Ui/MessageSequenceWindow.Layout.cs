/*
 * Lays out a message bar at the bottom, with buttons that call Previous, Next and Stop.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui;

public partial class MessageSequenceWindow
{
    private Label _messageLabel = null!;

    protected override void Build() => Children =
    [
        new Panel(Look.Window)
        {
            // The label's side margins of 150 keep the text clear of the arrows, which reach 40 +
            // 72 = 112 in from each edge.
            Anchor = Anchor.Bottom, Position = new(0, 60), Size = new(1200, 260), Children =
            [
                _messageLabel = new Label(Look.Strong with { Align = TextAlign.Centre }) { Anchor = Anchor.Fill, Margins = new(150, 40) },
                new Button("‹", Look.Icon) { Anchor = Anchor.Left, Position = new(40, 0), Size = new(72, 96), Clicked = Previous },
                new Button("›", Look.Main) { Anchor = Anchor.Right, Position = new(-40, 0), Size = new(72, 96), Clicked = Next },
                new CloseButton { Clicked = Stop },
            ],
        },
    ];
}
