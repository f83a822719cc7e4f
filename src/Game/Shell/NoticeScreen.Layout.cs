/*
 * Lays out a notice that fills the screen: a dark panel, a column with caption, headline, sentence
 * and button, and the player's number below. The headline, sentence, number and button are built
 * without texts and kept in fields, because their texts come later; Maintenance, for one, renews
 * its headline in each frame. The notice starts inactive and has to be activated to be seen.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

public partial class NoticeScreen
{
    /// <summary>
    /// Null until Build has run, so nothing may write to these fields earlier.
    /// </summary>
    private Label _headline = null!;
    private Label _sentence = null!;
    private Label _number = null!;
    private Button _action = null!;
    private VerticalLayout _lines = null!;

    protected override void Build()
    {
        (Anchor, StopsPointer, Object.Active) = (Anchor.Fill, true, false);
        // The button looks up Pressed when it is clicked, so a handler set after Build still
        // works, and null does nothing.
        Children =
        [
            new Panel(new PanelStyle(new(0x1B2230), Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _lines = new VerticalLayout
            {
                Anchor = Anchor.Left, Position = new(82, 20), Size = new(1000, 760), Spacing = 30, Stretch = false, Align = Anchor.Left, Children =
                [
                    new Label(caption, Look.Caption with { Size = 24, Weight = 800, Color = Look.AmberLight }),
                    _headline = new Label(Look.Title with { Size = 124, Weight = 900, Spacing = 0 }) { Width = 1000 },
                    _sentence = new Label(Look.Body with { Size = 28 }) { Width = 780 },
                    _action = new Button(MainButton.Amber) { Size = new(420, 96), Active = false, Clicked = () => Pressed?.Invoke() },
                ],
            },
            new HorizontalLayout
            {
                Anchor = Anchor.BottomLeft, Position = new(82, 64), Spacing = 12, Children =
                [
                    new Label(Texts.PlayerNumber, Look.Note with { Size = 21 }), _number = new Label(Look.Strong with { Size = 24, Spacing = 1 }),
                ],
            },
        ];
    }
}
