/*
 * Builds the widgets of a popup: a button over the whole screen that catches clicks beside the
 * popup, and a panel with heading, picture, text, a row of buttons and a close button. The picture
 * starts hidden. The With methods that set content write straight into these widgets, so Build
 * must have run before they are called.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui.Widgets;

namespace Duskroll.Ui;

public sealed partial class PopUpBuilder
{
    /// <summary>
    /// Most buttons that a popup can show. WithButtons fills the slots from the left and hides the
    /// rest; a fourth button would get no slot.
    /// </summary>
    private const int ButtonSlots = 3;

    private Label _title = null!;
    private Image _picture = null!;
    private Label _content = null!;
    private PopUpButton _closeButton = null!;
    private Widget _buttonsPanel = null!;
    private PopUpCustomButton[] _buttons = null!;

    protected override void Build()
    {
        // The window is destroyed when dismissed, so a popup is built anew for each question.
        Components.Add(new Window { CoversGround = true, DestroyOnDismiss = true });
        Components.Add(new Backdrop());
        Heading heading;
        Children =
        [
            // A button, so that the second click of a double click doesn't close the popup unread.
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
            {
                Anchor = Anchor.Fill, Shines = false, CanFocus = false, Clicked = BackgroundClick,
            },
            new Panel(Look.Window)
            {
                Width = 1000,
                Components = { new VerticalLayout { Padding = new(40, Heading.StripHeight + 44, 40, 40), Spacing = 44 } },
                Children =
                [
                    heading = new Heading(),
                    _picture = new Image { Height = 220, StopsPointer = false, Active = false },
                    _content = new Label(Look.Body with { Size = 26, Align = TextAlign.Centre }),
                    _buttonsPanel = new HorizontalLayout
                    {
                        Spacing = 20, Children = _buttons = [.. Enumerable.Range(0, ButtonSlots).Select(_ => new PopUpCustomButton())],
                    },
                    new CloseButton { Components = { (_closeButton = new PopUpButton()) } },
                ],
            },
        ];
        // The bare label is kept because PopUpLabel writes into labels, both at the start and on
        // each frame.
        _title = heading.Label;
    }
}
