/*
 * Builds the chat's widgets: a shade over the rest of the screen and, in front of it, a panel with
 * tabs, a content area, an input and a small menu. Build keeps the parts that change in fields,
 * and Refresh and its helpers fill them and switch them on and off. Several widgets take up the
 * same place, so the layout relies on Refresh to activate only what suits the room. Clicks lead
 * back to methods of the window, and a chosen tab leads to TabChosen.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

public sealed partial class ChatWindow
{
    /// <summary>Below the sides of the top bar; its notch reaches further down.</summary>
    private const float Top = 84;
    /// <summary>
    /// Inset from the panel's left side that tabs, content and input share, so that they line up.
    /// </summary>
    private const float Edge = 28;

    private static readonly PanelStyle _ground = new(new(0x1D262E), new(0x141A20)) { Shadow = 40, ShadowAlpha = 0.5f };
    private static readonly ButtonStyle _handle = new(
        new(new(0x1A2229)) { Cut = Look.Cut, CutsBelow = false, Border = 2, BorderColor = Look.Line }, Look.Ink);

    /// <summary>
    /// Build assigns these fields, _kills by way of MakeLock. They are null until then, so nothing
    /// may call Refresh earlier.
    /// </summary>
    private WordTabs _tabs = null!;
    /// <summary>
    /// Shares its area with _empty and _noClanPanel. The area starts 112 from the top, below the
    /// tabs, which end at 36 + 58 = 94. It stops 112 from the bottom, above the input, which
    /// reaches up to 24 + 64 = 88.
    /// </summary>
    private MessageBoard _board = null!;
    private Label _empty = null!;
    private ScrollView _friendly = null!;
    private RowList<BattleMessage> _squads = null!;
    private EmptyNote _noSquads = null!;
    private EmptyNote _noClanPanel = null!;
    private Widget _locked = null!;
    private ProgressLine _kills = null!;
    /// <summary>
    /// Its Say asks about the terms of service first and sends only after a yes. If either step
    /// returns false, ChatInput keeps the text.
    /// </summary>
    private ChatInput _input = null!;
    /// <summary>
    /// Lies after _input in the tree with the same margins and height, so it covers the input
    /// exactly.
    /// </summary>
    private ChatBanBlockPanel _bannedPanel = null!;
    private SmallButton _newMessages = null!;
    /// <summary>
    /// Menu that OpenRare toggles. Changing the tab or choosing one of its entries hides it.
    /// </summary>
    private Widget _rare = null!;
    private SmallButton _clear = null!;
    private Label _blockedCount = null!;
    private MentionSuggestions _mentions = null!;

    /// <summary>
    /// The lambdas read _messages when they run, not when the tree is built, so they work with the
    /// controller that Show finds later.
    /// </summary>
    protected override void Build()
    {
        // Later children lie in front, so the shade has to come first and the menu last. The shade
        // begins at Top to leave the top bar free, and reaches 400 beyond the other sides, more
        // than the 240 by which MakeMotion shifts the window.
        Children =
        [
            new Shade { Anchor = Anchor.Fill, Margins = new(-400, Top, -400, -400), Clicked = Back },
            new Panel(_ground)
            {
                Anchor = Anchor.LeftEdge, Margins = new(0, Top, 0, 0), Width = Width0, Children =
                [
                    new Button(_handle)
                    {
                        // The offset to the right equals the button's width of 56, so the handle
                        // sticks out from the panel's edge.
                        Anchor = Anchor.Right, Position = new(56, 50), Size = new(56, 106), Clicked = Back,
                        Children = [new Image(Icons.Get("back")) { Size = new(38), StopsPointer = false }],
                    },
                    _tabs = new WordTabs([OwnLanguage, Texts.World, Texts.Legion, Texts.Notices, Texts.Friendly])
                    {
                        Anchor = Anchor.TopEdge, Margins = new(Edge, 36, Edge + 72, 0), Height = 58,
                    },
                    new Button(Look.Icon)
                    {
                        Anchor = Anchor.TopRight, Position = new(-Edge, -34), Size = new(Look.Touch), Clicked = OpenRare,
                        Children = [new Image(Icons.Get("more")) { Size = new(34), StopsPointer = false }],
                    },
                    _board = new MessageBoard
                    {
                        Anchor = Anchor.Fill, Margins = new(Edge, 112, Edge, 112), HasBar = false,
                        Seen = message => _messages?.MarkSeen(message), HiddenChanged = ShowHidden,
                    },
                    _empty = new Label(Look.Note) { Anchor = Anchor.Fill, Margins = new(Edge, 112, Edge, 112), Align = Anchor.Centre },
                    _friendly = new ScrollView
                    {
                        Anchor = Anchor.Fill, Margins = new(Edge, 112, Edge, Edge),
                        Content = new VerticalLayout
                        {
                            Children =
                            [
                                _squads = new RowList<BattleMessage>(static () => new BattleMessage()),
                                _noSquads = new EmptyNote(Texts.NoSquads),
                            ],
                        },
                    },
                    _noClanPanel = new EmptyNote(
                        Texts.NoLegion, Texts.FindLegion,
                        static () => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.SearchLegion))
                    {
                        Anchor = Anchor.Fill, Margins = new(Edge, 112, Edge, 112),
                    },
                    _locked = MakeLock(),
                    _input = new ChatInput
                    {
                        Anchor = Anchor.BottomEdge, Margins = new(Edge, 0, 30, 24),
                        Say = (text, mentions) => TermsOfServiceWindow.Ask(_messages) && _messages?.SendMessage(text, mentions) == true,
                    },
                    _bannedPanel = new ChatBanBlockPanel { Anchor = Anchor.BottomEdge, Margins = new(Edge, 0, 30, 24), Height = 64 },
                    _newMessages = new SmallButton("…", Look.Main)
                    {
                        Anchor = Anchor.Bottom, Position = new(0, 100), Size = new(200, 56), Clicked = () => _board.GoToEnd(),
                        Active = false,
                    },
                    _mentions = new MentionSuggestions { Anchor = Anchor.BottomLeft, Position = new(Edge, 96), Width = 640 },
                    _rare = new Panel(Look.Plate)
                    {
                        Anchor = Anchor.TopRight, Position = new(-Edge, -100), Width = 400,
                        Components = { new VerticalLayout { Padding = new(12), Spacing = 8 } }, Active = false, Children =
                        [
                            _clear = new SmallButton(Texts.ClearTab, Look.Quiet) { Clicked = CleanUp },
                            new InfoRow(Texts.Blocked, "", _blockedCount = new Label(Look.Small) { Wraps = false })
                            {
                                Height = 68, Clicked = OpenShieldList,
                            },
                        ],
                    },
                ],
            },
        ];
        // Attached only after all fields are assigned, because TabChosen uses _rare and, through
        // Refresh, the other widgets.
        _tabs.Bar.Changed = TabChosen;
    }

    /// <summary>
    /// The binding refuses to open suggestions while its Keyboard is null, so the list is handed
    /// over before a field can ask for it.
    /// </summary>
    protected override void OnEnabled() => KelvoMentionsBinding.Instance?.Keyboard = _mentions;

    /// <summary>
    /// Reaches further down than the message board, since ShowInput hides the input while the chat
    /// is locked. It also assigns _kills, which Refresh needs.
    /// </summary>
    private VerticalLayout MakeLock() => new()
    {
        Anchor = Anchor.Fill, Margins = new(Edge, 112, Edge, Edge), Spacing = 24, Align = Anchor.Centre, Stretch = false,
        Children =
        [
            new Image(Icons.Get("lock")) { Size = new(90), Color = Look.Muted, StopsPointer = false },
            new Label(Texts.Locked, Look.Note) { Wraps = false }, _kills = new ProgressLine { Width = 360 },
        ],
    };

    /// <summary>
    /// Runs when the board reports a change of its hidden messages.
    /// </summary>
    private void ShowHidden()
    {
        // With 3 hidden messages the button appears and names the 3; with 0 it disappears. A click
        // on it calls GoToEnd.
        _newMessages.Active = _board.Hidden > 0;
        _newMessages.Text = Texts.MoreNew.GetLocalized($"{_board.Hidden}");
    }

    /// <summary>Dims the rest of the screen. A click there closes the chat.</summary>
    private sealed class Shade : Widget, IPointerClick
    {
        public required Action Clicked { get; init; }

        protected override bool IsSolid => true;

        public void OnPointerClick(PointerEvent pointer) => Clicked();

        protected override void Paint(Painter painter) => painter.Fill(Rect, Color.Black.Fade(0.36f));
    }
}
