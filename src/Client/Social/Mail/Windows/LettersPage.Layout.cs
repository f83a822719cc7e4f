/*
 * Builds the page's widgets and keeps references to those that change later. Build only places
 * them: SetUpEmail fills the list, Select fills the sheet and the gifts, and ShowSelected decides
 * what is active. The fields are null until Build has run.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

public sealed partial class LettersPage
{
    private RowList<EmailItem> _list = null!;
    private LetterSheet _sheet = null!;
    private LetterGifts _gifts = null!;
    private Label _noMail = null!;
    private WaitButton _getBtn = null!;
    private Button _code = null!;

    protected override void Build() => Children =
    [
        new ScrollView
        {
            // The bottom margin of 120 keeps the list clear of the code button, whose upper edge
            // is at 42 + 63 = 105.
            Anchor = Anchor.LeftEdge, Width = 690, Margins = new(40, 14, 0, 120),
            Content = _list = new RowList<EmailItem>(static () => new EmailItem(), new VerticalLayout { Spacing = 10 }),
            HasBar = false,
        },
        _code = new SmallButton("…", Look.Plain)
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 42), Size = new(690, 63), Clicked = OpenCodes, Text = Texts.EnterCode,
            Children = [new Image(Icons.Get("gift")) { Anchor = Anchor.Left, Position = new(28, 0), Size = new(38), StopsPointer = false }],
        },
        // Reaches down to the gifts on a screen of any height.
        _sheet = new LetterSheet { Anchor = Anchor.LeftEdge, Margins = new(800, -38, 0, 238), Width = 1040 },
        _gifts = new LetterGifts { Anchor = Anchor.BottomRight, Position = new(-70, 126), Size = new(1000, 320) },
        _noMail = new Label(Texts.NoPost, Look.Heading with { Size = 44, Color = Look.Muted })
        {
            // Has the sheet's left edge and width, since it takes the sheet's place when no letter
            // is selected.
            Anchor = Anchor.TopLeft, Position = new(800, -300), Size = new(1040, 80), Align = Anchor.Centre,
        },
        _getBtn = new WaitButton(Texts.Collect, Look.Claim)
        {
            Anchor = Anchor.BottomRight, Position = new(-40, 40), Size = new(450, 78), Run = OnGetBtnClick, TakesEnter = true,
        },
    ];
}
