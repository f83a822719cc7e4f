/*
 * Lays out the window for the player's name and flag: a banner with the preview on the left, the
 * name field below it and the flags on the right. Build creates the controls and connects them:
 * typing runs Refresh, choosing a flag runs ChooseFlag, and the buttons run PressedOk or
 * PressedBuyNicknameIap. Several controls share a place, and Refresh decides which of them is
 * visible.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

public sealed partial class EditNameTutorialWindow
{
    /// <summary>Duration of the flag's animation to the banner, in seconds.</summary>
    private const float FlightTime = 0.25f;

    /// <summary>
    /// The clear fill leaves the name field readable beneath the red border.
    /// </summary>
    private static readonly PanelStyle _wrong = new(Color.Clear) { Cut = Look.CutSmall, Border = 3, BorderColor = Look.Bad };

    private readonly FlagSelectWindow _flags = new() { Anchor = Anchor.TopLeft, Position = new(620, -132), Size = new(1260, 728) };
    private ScreenFrame _frame = null!;
    private Banner _banner = null!;
    private Image _rank = null!;
    /// <summary>
    /// Preview of the entered name without its outer spaces.
    /// </summary>
    private Label _name = null!;
    private Label _country = null!;
    private InputField _inputField = null!;
    /// <summary>
    /// Has the position and size of _inputField, so the two must be moved together. It doesn't stop
    /// the pointer, which lets clicks reach the field.
    /// </summary>
    private Panel _isWrong = null!;
    /// <summary>
    /// Counts the text as typed, outer spaces included, against the longest name allowed.
    /// </summary>
    private Label _letters = null!;
    /// <summary>
    /// Shares its place with _changes; Refresh shows the number of changes left whenever this
    /// warning is hidden.
    /// </summary>
    private Label _messageWarning = null!;
    private Label _changes = null!;
    private MainButton _okButton = null!;
    /// <summary>
    /// Takes the place of _okButton while the entered name has to be paid for; Refresh keeps just
    /// one of the two active.
    /// </summary>
    private MainButton _iapOkButton = null!;

    protected override void Build()
    {
        _flags.FlagSelected = ChooseFlag;
        Children =
        [
            _frame = new ScreenFrame(this, Texts.NameAndFlag),
            _banner = new Banner(
                _rank = new Image { Size = new(112), StopsPointer = false, Anchor = Anchor.Top, Position = new(0, -244) },
                _name = new Label(Look.Heading with { Size = 44, Align = TextAlign.Centre })
                {
                    // Markup is off because this is text that the player types, so a tag in it
                    // appears as plain characters.
                    Anchor = Anchor.TopEdge, Margins = new(30, 392, 30, 0), Height = 120, Align = Anchor.Centre, HasMarkup = false,
                },
                _country = new Label(Look.Strong with { Color = new(0xFFD98A) })
                {
                    Anchor = Anchor.TopEdge, Margins = new(20, 524, 20, 0), Height = 36, Align = Anchor.Centre, Wraps = false,
                })
            {
                Anchor = Anchor.TopLeft, Pivot = new(0.5f, 1), Position = new(310, -84), Size = new(440, 716), FlagHeight = 300,
            },
            new Label(Texts.YourName, Look.Note with { Size = 22 })
            {
                Anchor = Anchor.TopLeft, Position = new(90, -836), Size = new(300, 32), Wraps = false,
            },
            _letters = new Label(Look.Note with { Size = 22 })
            {
                Anchor = Anchor.TopLeft, Position = new(390, -836), Size = new(140, 32), Align = Anchor.Right, Wraps = false,
            },
            _inputField = new InputField(Texts.YourName)
            {
                Anchor = Anchor.TopLeft, Position = new(90, -876), Size = new(440, 72), Style = Look.Strong with { Size = 28 },
                Limit = PlayerName.MaxLength, Changed = _ => Refresh(),
                Submitted = _ => PressedOk(),
            },
            _isWrong = new Panel(_wrong)
            {
                Anchor = Anchor.TopLeft, Position = new(90, -876), Size = new(440, 72), StopsPointer = false, Active = false,
            },
            _messageWarning = new Label(Look.Strong with { Size = 21, Color = Look.Bad })
            {
                Anchor = Anchor.TopLeft, Position = new(90, -960), Size = new(1100, 34), Wraps = false, Active = false,
            },
            _changes = new Label(Look.Note with { Size = 21 })
            {
                Anchor = Anchor.TopLeft, Position = new(90, -960), Size = new(1100, 34), Wraps = false,
            },
            _flags,
            _okButton = new MainButton(Texts.ThatsMe) { Clicked = PressedOk },
            _iapOkButton = new MainButton(Texts.NewName, MainButton.Gold) { Run = PressedBuyNicknameIap, Active = false },
        ];
    }
}
