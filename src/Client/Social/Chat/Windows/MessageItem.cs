/*
 * Draws one chat message as a rank icon beside a bubble, in a row that is reused for different
 * messages. MeasureHeight gives the row height before a row exists, and SetUp then fills the
 * widgets; both take their text from WordsOf and its style from _words, so the measured and the
 * shown text agree. A click on the bubble toggles the menu through ShowButtons, and the menu's
 * buttons act on Info, the message set last. Membership applications also show two buttons, which
 * send the answer through Answer.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Social.Legions;
using Duskroll.Ui.Widgets;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A player's chat message with name, rank and flag. A click opens the menu to view, report or block the player.</summary>
public sealed class MessageItem : Widget, IMessageItem
{
    private const float Side = 56;
    /// <summary>
    /// The bubble starts here, which leaves a gap of 14 beside the icon of width Side.
    /// </summary>
    private const float Left = 70;
    private const float Edge = 18;
    /// <summary>
    /// Space above the text in the measured height. The label starts 4 higher, at 36, so 18 rather
    /// than 14 remain below the text.
    /// </summary>
    private const float Above = 40;
    private const float Below = 14;
    /// <summary>
    /// Smallest row height without the dialog, for messages whose text needs less.
    /// </summary>
    private const float Least = 81;
    /// <summary>
    /// Extra height for the answer buttons. They take 58 plus 14 from the bottom, 72 in all; with
    /// the 18 left below the text, 16 remain between text and buttons.
    /// </summary>
    private const float DialogHeight = 70;

    /// <summary>Left-to-right mark: keeps the "@" before a Latin name in right-to-left text.</summary>
    private const string FromLeft = "\u200E";

    private static readonly ButtonStyle _others = new(new(new Color(0x10161B).Fade(0.94f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _own = new(new(new(0x33290F), new(0x2B2112)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _asks = new(new(new(0x1B2B1C), new(0x16230F)) { Cut = Look.CutSmall }, Look.Ink);
    /// <summary>
    /// Used by both the message label and MeasureHeight; if the two differed, rows would be too
    /// tall or cut the text.
    /// </summary>
    private static readonly TextStyle _words = Look.Body with { Size = 23, Weight = 500 };
    private static readonly TextStyle _name = Look.Strong with { Size = 20, Weight = 700 };

    private readonly Image _rank;
    private readonly Image _flag;
    private readonly Image _keeper;
    private readonly Button _bubble;
    private readonly Label _playerName;
    private readonly BadgeItemUI _badge;
    private readonly Label _inClan;
    private readonly Label _date;
    private readonly Label _message;
    /// <summary>
    /// The buttons that accept or decline an application; shown only when the message asks for it.
    /// </summary>
    private readonly Widget _dialog;
    private readonly Widget _menu;
    private readonly SmallButton _profile;
    private readonly SmallButton _report;
    private readonly SmallButton _shield;

    public MessageItem()
    {
        Children =
        [
            new Panel(Look.Icon.Panel)
            {
                Anchor = Anchor.TopLeft, Size = new(Side), StopsPointer = false, Children =
                [
                    _rank = new Image { Anchor = Anchor.Fill, Margins = new(7), StopsPointer = false },
                    _flag = new Image { Anchor = Anchor.BottomRight, Position = new(6, -8), Size = new(30, 20), StopsPointer = false },
                    _keeper = new Image(Ui.Icons.Get("shield"))
                    {
                        Anchor = Anchor.Fill, Margins = new(6), Color = Look.Ally, StopsPointer = false,
                    },
                ],
            },
            _bubble = new Button(_others)
            {
                Anchor = Anchor.Fill, Margins = new(Left, 0, 0, 0), Shines = false, Clicked = ShowButtons, Children =
                [
                    new HorizontalLayout
                    {
                        // The right margin of 180 keeps name, badge and legion clear of the date,
                        // which takes 150 + 18 from the right edge.
                        Anchor = Anchor.TopEdge, Margins = new(Edge, 10, 180, 0), Height = 28, Spacing = 12, Align = Anchor.Left,
                        Stretch = false,
                        Children =
                        [
                            _playerName = new Label(_name) { HasMarkup = false, Wraps = false },
                            _badge = new BadgeItemUI(28),
                            _inClan = new Label(Look.Small with { Size = 18 }) { HasMarkup = false, Wraps = false },
                        ],
                    },
                    _date = new Label(Look.Small with { Size = 18 })
                    {
                        Anchor = Anchor.TopRight, Position = new(-Edge, -10), Size = new(150, 28), Align = Anchor.Right, Wraps = false,
                    },
                    _message = new Label(_words)
                    {
                        Anchor = Anchor.Fill, Margins = new(Edge, Above - 4, Edge, 0), Align = Anchor.TopLeft, Shrinks = false,
                    },
                    _dialog = new HorizontalLayout
                    {
                        Anchor = Anchor.BottomLeft, Position = new(Edge, 14), Height = 58, Spacing = 14, Children =
                        [
                            new SmallButton(Texts.LetThemIn, Look.Claim) { Width = 190, Run = () => DialogYes() },
                            new SmallButton(Texts.Decline) { Width = 160, Run = () => DialogNo() },
                        ],
                    },
                    _menu = new Panel(Look.Plate with { Cut = Look.CutSmall })
                    {
                        Anchor = Anchor.RightEdge, Margins = default,
                        Components = { new HorizontalLayout { Padding = new(10, 6), Spacing = 10, Align = Anchor.Right } }, Active = false,
                        Children =
                        [
                            _profile = new SmallButton(Texts.Profile), _report = new SmallButton(Texts.Report),
                            _shield = new SmallButton(Texts.Block),
                        ],
                    },
                ],
            },
        ];
        // Both actions go through Choose, which closes the menu first. The handlers read Info when
        // clicked, so they stay right after the row has been reused.
        _report.Clicked = () => Choose(MessageMenu.OpenReport);
        _shield.Clicked = () => Choose(MessageMenu.ShieldPlayer);
        _profile.Run = () => UserProfileWindow.Open(Info!.RequestorPublicID);
    }

    /// <summary>
    /// Null until the first SetUp, then replaced whenever the row is reused.
    /// </summary>
    public MessageInfo? Info { get; private set; }

    /// <summary>Height of a message's row at a width.</summary>
    public static float MeasureHeight(Label ruler, MessageInfo info, float width)
    {
        (ruler.Style, ruler.Text) = (_words, WordsOf(info));
        // Worked example for width 600: the text gets 600 - 70 - 36 = 494. A natural height of 30
        // gives 40 + 14 + 30 = 84; one of 20 gives 74, which is raised to 81. The dialog's 70 is
        // added after that minimum, so the second case becomes 151 with buttons.
        return MathF.Max(
            Least, Above + Below + ruler.Placement.GetNaturalHeight(width - Left - (2 * Edge))) + (info.ShowDialog ? DialogHeight : 0);
    }

    public void SetUp(MessageInfo info)
    {
        // A reused row must not carry the open menu over to another message; setting the same
        // message again leaves the menu as it is.
        if (Info != info)
            HideButtons();
        Info = info;
        var profile = App.UserProfile;
        var isOwn = info.RequestorPublicID == profile?.PublicId;
        // An application keeps its own look even when the player wrote it, since ShowDialog is
        // tested first.
        _bubble.Style = info.ShowDialog ? _asks : isOwn ? _own : _others;
        (_playerName.Text, _playerName.Color) = (info.PlayerName, isOwn ? Look.Gold : Look.Ink);
        (_message.Text, _message.Color) = (WordsOf(info), info.IsGM ? Look.Ally : Look.Ink);
        _date.Text = MessageDate.Of(info.Timestamp);
        (_flag.Picture, _rank.Picture) =
            ((App.Flags.Get(info.FlagID) ?? App.Flags[0]).Sprite, (App.Ranks.Get(info.RankID) ?? App.Ranks[0]).Sprite);
        (_flag.Active, _rank.Active, _keeper.Active) = (!info.IsGM, !info.IsGM, info.IsGM);
        _dialog.Active = info.ShowDialog;
        // Turns the buttons off once the applicant is a member. Without a profile or a clan the
        // test yields null, which counts as not a member, so the buttons stay on.
        _dialog.Interactable = profile?.PlayerClan?.IsMember(info.RequestorPublicID) != true;
        // With clan info, shows the author's legion. With it hidden, shows the author's level if
        // they belong to the player's own clan, and otherwise nothing.
        _inClan.Text = !info.HideClanInfo ? info.LegionName ?? ""
            : profile?.PlayerClan is { } dealings && dealings.IsMember(info.RequestorPublicID)
                ? App.CommonLocalizedTexts.GetClanMembership(dealings.GetPlayerLevel(info.RequestorPublicID))
                : "";
        // A badge needs a legion, so authors without one show neither name nor badge. The IDs are
        // applied only when the badge is visible.
        _badge.Active = !info.HideClanInfo && info.LegionName != null;
        if (_badge.Active)
            _badge.UpdateBadge(info.ClanBadgeBackgroundID, info.ClanBadgePatternID);
        _inClan.Color = info.HideClanInfo ? Look.Muted : Look.Gold.Fade(0.8f);
        (_report.Active, _shield.Active) = (!isOwn, !isOwn);
    }

    /// <summary>Toggles the menu. Moderators can't be reported or blocked.</summary>
    public void ShowButtons()
    {
        // Closes the menu on a second click, and also covers a row without a message or with a
        // moderator's, for which the menu never opens.
        if (Info is not { IsGM: false } || _menu.Active)
        {
            HideButtons();
            return;
        }
        // Leaves at most one menu open among the rows of the same parent. The loop has to come
        // before the menu opens, since it reaches this row too. The row must have a parent here.
        foreach (var other in Object.Parent!.GetAllBelow<MessageItem>())
            other.HideButtons();
        _menu.Active = true;
    }

    public void HideButtons() => _menu.Active = false;

    /// <summary>Escapes markup in players' messages and highlights mentions.</summary>
    private static string WordsOf(MessageInfo info)
    {
        if (info.Type != ChatMessageType.Normal)
            return info.Message;
        // Escaping comes first, because the colour tags added below must survive it. The names are
        // escaped as well, or they would not match the escaped text.
        var words = Markup.Escape(info.Message);
        // Mentions are coloured only in messages that hide the clan info. The test for "@" spares
        // ordinary messages the search through the names.
        if (!info.HideClanInfo || !words.Contains('@') || App.UserProfile is not { } profile)
            return words;
        // The player's own nickname is added to the clan's names. Null and empty names are
        // dropped, as an empty one would colour each "@". Distinct matters because a second pass
        // for the same name would find the "@" inside the first tag and wrap it again.
        foreach (var name in MentionController.GetClanMemberMentionablesList().Select(static person => person.Name).Append(profile.Nickname)
            .OfType<string>().Where(static name => name.Length > 0).Distinct())
            words = words.Replace(
                $"@{Markup.Escape(name)}",
                $"<color=#F7D03E>{(char.IsAscii(name[0]) ? FromLeft : "")}@{Markup.Escape(name)}</color>");
        return words;
    }

    /// <summary>
    /// Info is set by then, since ShowButtons opens the menu only for a message.
    /// </summary>
    private void Choose(Action<MessageInfo> action)
    {
        HideButtons();
        action(Info!);
    }

    /// <summary>
    /// Returns the request for the button to run, or null without a clan or a message, in which
    /// case no request is created.
    /// </summary>
    private IEnumerator? DialogYes() => Answer(true);

    private IEnumerator? DialogNo() => Answer(false);

    /// <summary>Accepts or denies an application to the legion. The server announces the result in the chat, which removes the
    /// buttons.</summary>
    private IEnumerator? Answer(bool approves) => App.UserProfile is { PlayerClan.Clan: { } clan } && Info is { } info
        ? App.ApproveOrDenyMembershipApplication(clan.publicId, info.RequestorPublicID, approves)
        : null;
}
