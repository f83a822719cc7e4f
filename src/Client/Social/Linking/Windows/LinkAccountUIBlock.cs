/*
 * Shows a sign-in service as a row with its state and a button for the next step. OnCreated asks
 * GetLinkPlatform for the link, hides the row if the service is unsupported, and otherwise builds
 * the widgets and subscribes to the link's events. OnStateChange then derives what is visible from
 * the link and notifies the window through Changed. The generic subclass finds the link by its
 * type, and the sealed classes supply only a letter and a colour.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Social.Unused;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Social.Linking.Windows;

/// <summary>A sign-in service: its state and the next action. Hidden when this machine doesn't support the service.</summary>
public abstract class LinkAccountUIBlock : Panel
{
    private static readonly PanelStyle _found = new(new Color(0x3A2E1E).Fade(0.8f), new Color(0x1A2229).Fade(0.96f))
    {
        Cut = Look.Cut, Border = 2, BorderColor = Look.Amber,
    };

    private readonly Label _note = new(Look.Small with { Size = 20 }) { HasMarkup = false, Wraps = false };
    private readonly SmallButton _action = new(Texts.SignIn) { Anchor = Anchor.Right, Position = new(-20, 0), Size = new(152, Look.Touch) };
    private readonly Image _arrow = new(Icons.Get("next"))
    {
        Anchor = Anchor.Right, Position = new(-16, 0), Size = new(36), Color = Look.AmberLight, StopsPointer = false,
    };
    /// <summary>
    /// Sits left of the action button, whose left edge is at -20 - 152 = -172; the tick ends at
    /// -186, which leaves a gap of 14.
    /// </summary>
    private readonly Image _tick = new(Icons.Get("tick"))
    {
        Anchor = Anchor.Right, Position = new(-186, 0), Size = new(32), Color = Look.Good, StopsPointer = false,
    };
    private readonly Ring _processing = new() { Anchor = Anchor.Right, Position = new(-30, 0) };
    /// <summary>
    /// An invisible button over the whole row. It is active only when another account was found,
    /// and the action button is hidden then, so the two don't compete for clicks.
    /// </summary>
    private readonly Button _choose = new(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill };
    private readonly string _letter;
    private readonly Color _color;
    /// <summary>
    /// Stays null until OnCreated, and for good when the service is unsupported; Title is empty and
    /// HasFound and IsLinked are false in that case.
    /// </summary>
    private ILinkAccount? _linkPlatform;

    protected LinkAccountUIBlock(string letter, Color color) : base(Look.Plate)
    {
        Height = 112;
        (_letter, _color) = (letter, color);
    }

    /// <summary>The link to the service; null when it isn't supported.</summary>
    public ILinkAccount? Link => _linkPlatform;

    public string Title => _linkPlatform?.Platform?.Title ?? "";

    /// <summary>True when the service is linked to another account than the current one.</summary>
    public bool HasFound =>
        _linkPlatform is { State: LinkState.Linked, LinkedUser: { } user } && user.PublicId != App.UserProfile?.PublicId;

    /// <summary>True when the service is linked to the current account.</summary>
    public bool IsLinked => _linkPlatform is { State: LinkState.Linked } && !HasFound;

    /// <summary>Called when the state changes.</summary>
    public Action? Changed { get; init; }

    /// <summary>Called when the player selects the account that this service has.</summary>
    public Action<LinkAccountUIBlock>? Chosen { get; init; }

    /// <summary>True while the service's account is shown beside the current one.</summary>
    public bool IsShown
    {
        set => Style = value ? _found : Look.Plate;
    }

    protected abstract ILinkAccount? GetLinkPlatform();

    protected override void OnCreated()
    {
        base.OnCreated();
        // The pattern fails for a missing link as well as for a missing or unsupported platform,
        // so the code below can rely on Platform being there.
        _linkPlatform = GetLinkPlatform() is { Platform.IsSupported: true } link ? link : null;
        Active = _linkPlatform != null;
        if (_linkPlatform == null)
            return;
        Children =
        [
            new Panel(new PanelStyle(_color) { Cut = Look.CutSmall })
            {
                Anchor = Anchor.Left, Position = new(20, 0), Size = new(70), StopsPointer = false,
                Children =
                [
                    new Label(_letter, Look.Title with { Size = 40, Weight = 900, Capitals = false, Align = Engine.Text.TextAlign.Centre })
                    {
                        Anchor = Anchor.Fill, Wraps = false,
                    },
                ],
            },
            new VerticalLayout
            {
                Anchor = Anchor.Left, Position = new(112, 0), Width = 230, Spacing = 2,
                Children = [new Label(Title, Look.Strong with { Weight = 700 }) { Wraps = false }, _note],
            },
            _arrow, _tick, _action, _processing, _choose,
        ];
        _choose.Clicked = () => Chosen?.Invoke(this);
        _linkPlatform.OnStateChangeEvent += OnStateChange;
        _linkPlatform.OnLinkFailEvent += OnLinkFail;
        // The event reports only later changes, so the handler is called once by hand to show the
        // state that the link already has.
        OnStateChange(_linkPlatform.State);
    }

    protected override void OnDestroyed()
    {
        // The link isn't owned by this row and can outlive it. Without this, its events would
        // still reach a destroyed row.
        _linkPlatform?.OnStateChangeEvent -= OnStateChange;
        _linkPlatform?.OnLinkFailEvent -= OnLinkFail;
        base.OnDestroyed();
    }

    /// <summary>
    /// The argument decides the processing ring, the note and the button's action, but HasFound and
    /// IsLinked read the link's own State. The link must therefore update State before it raises
    /// the event.
    /// </summary>
    private void OnStateChange(LinkState state)
    {
        // A link to another account shows the arrow and makes the row clickable; a link to the
        // current one shows the tick and "Unlink". While authenticating or linking, the ring
        // replaces the action button.
        var (link, isProcessing) = (_linkPlatform!, state is LinkState.Authenticating or LinkState.Linking);
        (_processing.Active, _action.Active, _arrow.Active, _tick.Active) = (isProcessing, !isProcessing && !HasFound, HasFound, IsLinked);
        _choose.Active = HasFound;
        _note.Color = HasFound ? Look.AmberLight : Look.Muted;
        // The order matters: progress hides everything else, and the user name is left for a
        // service that is signed in without another account being found.
        _note.Text = isProcessing ? Texts.OneMoment : state == LinkState.LoginNeeded ? Texts.NotSignedIn
            : HasFound ? Texts.Found
            : link.Platform!.UserName;
        (_action.Text, _action.Run) = state switch
        {
            LinkState.LoginNeeded => (Texts.SignIn, Do(link.ShowNativeLogin)),
            LinkState.Empty => (Texts.Link, Do(link.LinkUser)),
            _ => ((string)Texts.Unlink, Do(RemovedUser)),
        };
        // Comes last, so the window refreshes when this row is already up to date.
        Changed?.Invoke();
    }

    /// <summary>
    /// Adapts a plain method to the button's Run. Null means that there is no coroutine to wait
    /// for; later progress arrives through the link's events.
    /// </summary>
    private static Func<IEnumerator?> Do(Action action) => () =>
    {
        action();
        return null;
    };

    /// <summary>Other failures need no message: the player can't do anything about them.</summary>
    private void OnLinkFail(LinkFail cause)
    {
        // SocialAlreadyLinked gets its own text and every other remaining cause gets TakenAccount,
        // so a new LinkFail value would show that one too.
        if (cause != LinkFail.InvalidInfos)
            PopUp.Build().WithOk(
                Texts.TakenTitle,
                (cause == LinkFail.SocialAlreadyLinked ? Texts.TakenSignIn : Texts.TakenAccount).GetLocalized(Title),
                null).Show();
    }

    /// <summary>
    /// Only asks, despite its name; the link is removed in AcceptRemovedUser once the player
    /// confirms.
    /// </summary>
    private void RemovedUser()
    {
        App.GarageAudio?.PlayPopUpOpen();
        PopUp.Build().WithChoice(
            Texts.UnlinkTitle.GetLocalized(Title), Texts.UnlinkQuestion.GetLocalized(Title), Texts.KeepLinked, Texts.Unlink,
            AcceptRemovedUser).Show();
    }

    private void AcceptRemovedUser()
    {
        App.GarageAudio?.PlaySideBarButtons();
        // The next click asks again.
        var ask = _action.Run;
        // Lends the button Remove for a single click, so that the removal runs as the button's own
        // coroutine. This relies on Click reading Run before it returns, because the previous
        // value is put back straight afterwards.
        _action.Run = _linkPlatform!.Remove;
        _action.Click();
        _action.Run = ask;
    }

    /// <summary>Loading spinner.</summary>
    private sealed class Ring : Widget
    {
        private float _turn;

        public Ring() => Size = new(44);

        protected override void OnFrame()
        {
            // Makes 0.8 turns a second, or one in 1.25 seconds. The remainder keeps the value
            // below 1, so it loses no precision however long the ring is shown.
            _turn = (_turn + (Clock.UnscaledDelta * 0.8f)) % 1;
            Repaint();
        }

        protected override void Paint(Painter painter)
        {
            painter.Arc(Rect.Centre, 18, 4, 0, 360, Look.Line);
            // The end may pass 360 degrees: at 0.9 turns the arc runs from 324 to 424.
            painter.Arc(Rect.Centre, 18, 4, _turn * 360, (_turn * 360) + 100, Look.Ink);
        }
    }
}

/// <summary>Gets the link from its <see cref="AccountManager{T}"/>.</summary>
public abstract class LinkAccountUIBlock<T>(string letter, Color color)
    : LinkAccountUIBlock(letter, color) where T : Component, ILinkAccount, new()
{
    /// <summary>
    /// Null here hides the row, just as an unsupported platform does.
    /// </summary>
    protected override ILinkAccount? GetLinkPlatform() => AccountManager<T>.AccountInstance;
}

public sealed class GooglePlayUIBlock() : LinkAccountUIBlock<GooglePlayLinkAccount>("G", new(0x3F7FE0));

public sealed class FacebookUIBlock() : LinkAccountUIBlock<FacebookLinkAccount>("f", new(0x3B5998));

public sealed class AppleUIBlock() : LinkAccountUIBlock<AppleLinkAccount>("A", new(0x39434B));

/// <summary>Never visible: no machine that the game runs on supports the service.</summary>
[Unused]
public sealed class GameCenterUIBlock() : LinkAccountUIBlock<GameCenterLinkAccount>("G", new(0x39434B));
