/*
 * Lays out the connection error window, with a message, a price line and buttons to leave or
 * reconnect. Build leaves it hidden and fills the fields, so other code can change the texts and
 * show the popup only after that. The buttons look up Leave and Reconnect at each click, so
 * handlers may be set later, and a click without one does nothing.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

public sealed partial class GameErrorPopup
{
    private Button _reconnectButton = null!;
    private Label _reconnectLoading = null!;
    private Label _text = null!;
    private Label _price = null!;

    protected override void Build()
    {
        CoversGround = true;
        Active = false;
        Children =
        [
            new Panel(Look.Window)
            {
                // The bottom margin of 190 keeps the texts above the price line, which takes up
                // 140 to 170, and the buttons, from 40 to 124.
                Size = new(860, 420),
                Children =
                [
                    new Heading(Texts.Connection),
                    _text = new Label(Look.Body) { Anchor = Anchor.Fill, Margins = new(60, 120, 60, 190), Align = Anchor.Centre },
                    _reconnectLoading = new Label(Texts.Reconnecting, Look.Strong with { Color = Look.Amber })
                    {
                        // Has the same margins as _text, so the two would overlap if both were
                        // shown.
                        Anchor = Anchor.Fill, Margins = new(60, 120, 60, 190), Align = Anchor.Centre, Active = false,
                    },
                    _price = new Label(Look.Small)
                    {
                        Anchor = Anchor.BottomEdge, Height = 30, Margins = new(40, 0, 40, 140), Align = Anchor.Centre,
                        Components = { new HandleLeaveGameMessage() },
                    },
                    new HorizontalLayout
                    {
                        Anchor = Anchor.Bottom, Position = new(0, 40), Spacing = 24, Children =
                        [
                            new Button(Texts.Leave) { Size = new(300, 84), Clicked = () => Leave?.Invoke() },
                            _reconnectButton = new Button(Texts.Reconnect, Look.Main)
                            {
                                Size = new(300, 84), Clicked = () => Reconnect?.Invoke(),
                            },
                        ],
                    },
                ],
            },
        ];
    }
}
