/*
 * Builds the rating popup: a figure at the left and a panel with message, stars, text field and
 * main button. All pages share these widgets, and `Turn` moves between them by changing texts and
 * visibility. `Build` must have run before `Init`, which already writes to the text field and the
 * button.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Services.Windows;

public sealed partial class RatingPopUpScreen
{
    private readonly Wren _person = new();
    private readonly StarRow _stars = new() { Position = new(0, -7), Size = new(668, 124) };
    private Label _message = null!;
    private InputField _inputField = null!;
    private MainButton _okButton = null!;
    /// <summary>
    /// Current angle of the head, kept between frames so that a change of page turns it gradually.
    /// </summary>
    private float _tilt;

    protected override void Build()
    {
        CoversGround = true;
        // A pressed star only changes the stored number and the button's text; the row lights up
        // later, when `OnFrame` passes that number to `Fill`.
        _stars.Chosen = ChooseRating;
        // Mirrored, so that she points at the panel.
        _person.Object.LocalScale = new(-1, 1, 1);
        Children =
        [
            new ModelView
            {
                Anchor = Anchor.BottomLeft, Position = new(110, -230), Size = new(750, 1210), Yaw = 180, Pitch = 0, Model = _person.Object,
                KeepsSides = false,
            },
            new Panel(Look.Window)
            {
                Position = new(380, 30), Size = new(980, 520), Children =
                [
                    _message = new Label(Look.Heading with { Size = 46, Align = TextAlign.Centre })
                    {
                        Anchor = Anchor.TopEdge, Margins = new(90, 96, 90, 0), Height = 76, Wraps = false,
                    },
                    _stars,
                    _inputField = new InputField(Texts.WriteHere)
                    {
                        Position = new(0, 5), Size = new(800, 150), Limit = 300, IsMultiline = true, Active = false,
                    },
                    _okButton = new MainButton(Texts.FiveStars)
                    {
                        Anchor = Anchor.Bottom, Position = new(0, 44), Size = new(520, 108), Clicked = PressedOk,
                    },
                    new CloseButton { Clicked = Back },
                ],
            },
        ];
    }
}
