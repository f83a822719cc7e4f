/*
 * Builds the widgets of the account window and keeps those that Refresh changes later. The left
 * column holds a block for each sign-in service and the sign-out button; the rest holds the
 * question and two account cards. The blocks report back through Changed, which redraws the
 * window, and Chosen, which picks the account for the second card.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Linking.Windows;

public sealed partial class LinkAccountFoundWindow
{
    /// <summary>
    /// Refresh moves this card to x 929 when it stands alone: the pair spans 600 to 1880, and (1280
    /// - 622) / 2 + 600 = 929.
    /// </summary>
    private LinkAccountProfile _local = null!;
    private LinkAccountProfile _server = null!;
    private Label _question = null!;
    private SmallButton _signOut = null!;

    protected override void Build()
    {
        // The order decides: until the player chooses, the first block with another account
        // supplies the second card.
        _blocks =
        [
            new GooglePlayUIBlock { Changed = Refresh, Chosen = Choose },
            new FacebookUIBlock { Changed = Refresh, Chosen = Choose },
            new AppleUIBlock { Changed = Refresh, Chosen = Choose },
        ];
        Children =
        [
            new ScreenFrame(this, Texts.Account),
            new Label(Texts.KeepItSafe, Look.Heading with { Size = 38 })
            {
                Anchor = Anchor.TopLeft, Position = new(40, -134), Size = new(520, 52), Wraps = false,
            },
            new Label(Texts.KeepItSafeWhy, Look.Body with { Size = 23 })
            {
                Anchor = Anchor.TopLeft, Position = new(40, -198), Size = new(520, 80),
            },
            new VerticalLayout { Anchor = Anchor.TopLeft, Position = new(40, -330), Width = 520, Spacing = 14, Children = _blocks },
            _signOut = new SmallButton(Texts.SignOutOf, Look.Quiet)
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(520, Look.Touch),
            },
            _question = new Label(Texts.WhichOne, Look.Heading with { Size = 40, Align = Engine.Text.TextAlign.Centre })
            {
                Anchor = Anchor.TopEdge, Margins = new(600, 132, 40, 0), Height = 56, Wraps = false,
            },
            _local = new LinkAccountProfile
            {
                Anchor = Anchor.TopLeft, Position = new(600, -212), Size = new(622, 828),
                Action = { Text = Texts.KeepThis, Clicked = Back },
            },
            _server = new LinkAccountProfile
            {
                Anchor = Anchor.TopLeft, Position = new(1258, -212), Size = new(622, 828), IsChosen = true,
                Action = { Text = Texts.PlayThis, Style = Look.Main, Clicked = LoadLinkedUser },
            },
        ];
    }
}
