/*
 * Builds the widgets that the other parts of GameHud switch and fill: one canvas for sight, scope
 * and tank bars, one for joystick and buttons, and the panel shown while waiting for the start.
 * Each method stores the widgets it makes in fields, which are null until then. MakeEnergyCanvas
 * has to run before MakeInputCanvas, because the fire button gathers the sight's reload rings
 * together with its own. From then on UpdateReload drives both sets as one. Presses on the buttons
 * go to the InputController, which MakeInputCanvas creates first.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

// The sight, the bars over the tanks, and all that steers.
public sealed partial class GameHud
{
    /// <summary>
    /// The button's round plate takes half of this, 110, as its radius; the charge rings at 116 and
    /// 122 lie outside it.
    /// </summary>
    private const float FireButtonSize = 220;

    private static readonly Color _bulletEnabled = Look.Amber;
    private static readonly Color _bulletDisabled = Look.Muted;
    private static readonly Color _loadedColor = Look.Amber;
    private static readonly Color _reloadingColor = Look.AmberDark;
    private static readonly TextStyle _hint = Look.Strong with { Size = 22, Outline = 2, OutlineColor = Look.Night };

    private Canvas _energyCanvas = null!;
    private Widget _energyBarCanvas = null!;
    private SightAim _sightAim = null!;
    private Widget _sightAimFixed = null!;
    private HitFlash _hitEffect = null!;
    private Widget _hitDirection = null!;
    private AnimationPlayer _hitDirEffect = null!;
    private AnimationClip _hitDirAnimation = null!;
    private Widget _reloadWarning = null!;
    private Widget _scopeMask = null!;
    private Widget _scopeCross = null!;
    private Widget _scopeOutHint = null!;
    private AnimationPlayer _scopeHintPlayer = null!;
    private AnimationClip _scopeHint = null!;
    private NumberLabel _scopeText = null!;
    private Widget _scopeTutorial = null!;

    private Canvas _inputCanvas = null!;
    private InputController _input = null!;
    private VirtualJoystick _joystick = null!;
    private FireButton _fireButton = null!;
    private FireButton _shotButtonLeft = null!;
    private RingGauge _shotButton = null!;
    private Image _shotButtonLeftImage = null!;
    private Widget _holdFire = null!;
    private Widget _holdFireLeft = null!;
    private Widget _canFireEffect = null!;
    private Image _ammo = null!;
    private Image _ammoGlow = null!;
    private Widget _shells = null!;
    private NumberLabel _shellsCount = null!;
    private RingGauge[] _reloadImage = [];
    /// <summary>
    /// These two arrays run in parallel: the same index is a ring and the groove behind it, first
    /// at the trigger, then at the sight. UpdateReload walks them with one index, so they must stay
    /// equally long.
    /// </summary>
    private RingGauge[] _secondaryReloadImage = [];
    private RingGauge[] _secondaryReloadBackground = [];
    private Widget _charge = null!;
    private RingGauge _charging = null!;
    private Widget _charged = null!;
    private Button _scopeButton = null!;
    private AmmoSelector _ammoSelector = null!;

    private Label _startsIn = null!;
    private Widget _tournamentWaitingPanel = null!;
    private Widget _clanWarSyncBattleWaitingPanel = null!;
    private Image _tournamentIcon = null!;
    private Label _tournamentTitle = null!;
    private Label _tournamentTip = null!;
    private Label _clanName = null!;
    private Label _opponentName = null!;

    /// <summary>
    /// Later children are drawn over earlier ones: the scope's mask covers the tank bars, while
    /// sight and hints stay visible above the mask.
    /// </summary>
    private Canvas MakeEnergyCanvas()
    {
        _sightAim = new SightAim { Interpolate = true, MinScale = 1 };
        _energyCanvas = new Canvas
        {
            Order = EnergyOrder, TakesKeys = false, Children =
            [
                _energyBarCanvas = new Widget { Anchor = Anchor.Fill },
                _scopeMask = new ScopeMask { Active = false },
                _sightAimFixed = new Widget { Active = false, Children = [_scopeCross = new Reticle(Reticle.Shape.Scope) { Active = false }] },
                _sightAim,
                _reloadWarning = new Label(Texts.Loading, _hint with { Color = Look.Amber }) { Position = new(0, -360), Active = false },
                _scopeText = new NumberLabel(_hint with { Size = 34 }, "{0}x") { Position = new(330, -330), Active = false },
                _scopeOutHint = new Label(Device.IsPhone ? Texts.ScopeOut : Texts.ScopeOutMouse, _hint) { Position = new(0, 316), Active = false, Components = { (_scopeHintPlayer = new AnimationPlayer()) } },
                _scopeTutorial = new Label(Device.IsPhone ? Texts.ScopeTip : Texts.ScopeTipMouse, _hint with { Color = Look.Amber }) { Position = new(0, -395), Active = false },
            ],
        };
        // Fully visible for 2.5 seconds, then gone at 3, with alpha 0.5 at 2.75. The clip changes
        // just the alpha; UpdateScope switches the label on and off.
        _scopeHint = new("Hint") { { Curve.Linear((0, 1), (2.5f, 1), (3, 0)), alpha => _scopeOutHint.Alpha = alpha } };
        return _energyCanvas;
    }

    private Canvas MakeInputCanvas()
    {
        // Comes before the buttons, whose handlers are taken from _input while they are being
        // built.
        Components.Add(_input = new InputController());
        _joystick = new VirtualJoystick { Anchor = Anchor.BottomLeft, Size = new(760, 640), StartsVisible = Device.IsPhone };
        // Made after the joystick, whose area it has to leave alone; otherwise the steering thumb
        // could also count as a drag.
        Components.Add(new TouchDrag { DragFactor = 2.4f, TapTolerance = 8, IgnoreRects = { _joystick } });
        _inputCanvas = new Canvas
        {
            Order = InputOrder, TakesKeys = false, Children =
            [
                _joystick,
                MakeFireButton(),
                MakeLeftFireButton(),
                _scopeButton = new Button(new ButtonStyle(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = 50, Border = 3, BorderColor = Look.Line }, Look.Ink))
                {
                    // The picture fills the button but lets the pointer through, so that a press
                    // on it still reaches the button.
                    Anchor = Anchor.BottomRight, Position = new(-72, 320), Size = new(100), CanFocus = false, Clicked = _input.ScopePress,
                    Children = [new Image(Icons.Get("scope")) { Anchor = Anchor.Fill, Margins = new(20), StopsPointer = false }, new KeyCap(Texts.ZoomKeys)],
                },
            ],
        };
        return _inputCanvas;
    }

    /// <summary>
    /// Needs _input for its handlers and _sightAim for its rings, so both must exist. The parts
    /// that depend on the gun's state start inactive or without a picture, and UpdateSelectedAmmo,
    /// UpdateReload, UpdateCharge and SetHoldActive bring them in.
    /// </summary>
    private FireButton MakeFireButton()
    {
        // Kept in a local, as it goes both into the children here and into _reloadImage below.
        var ring = new RingGauge(102, 12);
        _fireButton = new FireButton
        {
            Anchor = Anchor.BottomRight, Position = new(-40, 50), Size = new(FireButtonSize), CanFocus = false, Held = HoldFire, Dragged = _input.DraggedShootButton,
            Children =
            [
                new Panel(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = FireButtonSize / 2 }) { Anchor = Anchor.Fill, StopsPointer = false },
                _canFireEffect = new Panel(new PanelStyle(Look.Amber.Fade(0.12f)) { Radius = 90 }) { Size = new(180), StopsPointer = false, Active = false },
                _shotButton = new RingGauge(108, 4),
                ring,
                Next(86, Look.Groove.Fade(0.8f), out var nextBehind), Next(86, Look.Amber, out var next),
                _ammoGlow = new Image(Icons.Get("dot")) { Color = Color.Clear, Size = new(120), StopsPointer = false },
                _ammo = new Image { Size = new(124), StopsPointer = false, Active = false },
                _shells = new Widget { Position = new(0, -62), Children = [_shellsCount = new NumberLabel(_hint with { Size = 30, Weight = 800 }, "x{0}")], Active = false },
                _holdFire = new Label(Texts.HoldFire, _hint with { Size = 18, Color = Look.Amber }) { Position = new(0, 66), Active = false },
                _charge = new Widget
                {
                    Active = false, Children = [_charging = new RingGauge(116, 6) { Color = Look.Ally }, _charged = new RingGauge(122, 4) { Color = Look.Ally, Active = false }],
                },
                new KeyCap(SpaceKey),
            ],
        };
        // Trigger and sight show the same reload, so their rings are gathered here and updated
        // together.
        _reloadImage = [ring, _sightAim.Reload];
        _secondaryReloadImage = [next, _sightAim.NextReload];
        _secondaryReloadBackground = [nextBehind, _sightAim.NextBehind];
        return _fireButton;

        // Hands the same ring out twice, as the result for the list of children and through out
        // for the arrays. The groove is made first so that it lies under the amber ring.
        static RingGauge Next(float radius, Color color, out RingGauge made) => made = new RingGauge(radius, 6) { Color = color, Active = false };
    }

    /// For the left thumb, on phones.
    private FireButton MakeLeftFireButton() => _shotButtonLeft = new FireButton
    {
        Anchor = Anchor.BottomLeft, Position = new(60, 470), Size = new(120), CanFocus = false, Active = Device.IsPhone,
        Held = held =>
        {
            // Same course as HoldFire, but the tap is sent with true where the right button sends
            // false.
            if (held)
                _input.FireTap(true);
            _input.FireHold(held);
        },
        Dragged = _input.DraggedShootButton,
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = 60, Border = 3, BorderColor = Look.Line }) { Anchor = Anchor.Fill, StopsPointer = false },
            _shotButtonLeftImage = new Image(Icons.Get("shell")) { Anchor = Anchor.Fill, StopsPointer = false },
            _holdFireLeft = new RingGauge(56, 5) { Active = false },
        ],
    };

    private void HoldFire(bool held)
    {
        // A press sends a tap and then starts the hold; a release sends no tap, or letting go
        // would count as another press.
        if (held)
            _input.FireTap(false);
        // Sent for press and release alike, since the release has to end the hold.
        _input.FireHold(held);
    }

    /// An arc around the view's middle that points to who fired.
    private Widget MakeHitDirection()
    {
        // Starts with alpha 0, so that no arrow is seen before the first hit. HitMe turns the
        // widget around it and then plays the clip.
        var arrow = new Image(Icons.Get("hit-direction")) { Position = new(0, 250), Size = new(260, 60), Alpha = 0, StopsPointer = false };
        // Clear for 0.7 seconds and gone at 1.3; at 1.0 alpha is 0.5. As the clip ends at 0, the
        // arrow needs no switching off.
        _hitDirAnimation = new("Hit") { { Curve.Linear((0, 1), (0.7f, 1), (1.3f, 0)), alpha => arrow.Alpha = alpha } };
        return new Widget { Components = { (_hitDirEffect = new AnimationPlayer()) }, Children = [arrow] };
    }

    /// <summary>
    /// The tournament's part and the clan war's part fill the same area, so just one of them should
    /// be active; as built, it is the tournament's. The whole panel starts hidden.
    /// </summary>
    private Widget MakeWaitingPanel() => new()
    {
        Anchor = Anchor.Fill, Active = false, Children =
        [
            new Panel(Look.BattlePlate with { TopLine = 4, TopLineColor = Look.Amber })
            {
                // Both parts keep 90 free at the bottom for the countdown, which takes 24 + 50 =
                // 74. The tournament's texts start at 216, past the 180 wide icon and a gap of 36.
                // Clan names are shown without markup, so a tag in a name stays plain text.
                Anchor = Anchor.Top, Position = new(0, -120), Size = new(820, 330), StopsPointer = false, Children =
                [
                    _startsIn = new Label(Look.Heading with { Color = Look.Amber, Align = TextAlign.Centre }) { Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 24), Height = 50 },
                    _tournamentWaitingPanel = new Widget
                    {
                        Anchor = Anchor.Fill, Margins = new(36, 30, 36, 90), Children =
                        [
                            _tournamentIcon = new Image { Anchor = Anchor.Left, Size = new(180), StopsPointer = false, Active = false },
                            _tournamentTitle = new Label(Look.Title) { Anchor = Anchor.TopEdge, Margins = new(216, 40, 0, 0), Height = 46, Wraps = false },
                            _tournamentTip = new Label(Look.Body) { Anchor = Anchor.TopEdge, Margins = new(216, 98, 0, 0), Height = 80 },
                        ],
                    },
                    _clanWarSyncBattleWaitingPanel = new HorizontalLayout
                    {
                        Anchor = Anchor.Fill, Margins = new(36, 30, 36, 90), Align = Anchor.Centre, Spacing = 60, Stretch = false, Active = false, Children =
                        [
                            _clanName = new Label(Look.Title with { Color = Look.Ally }) { HasMarkup = false }, new Label(":", Look.Title),
                            _opponentName = new Label(Look.Title with { Color = Look.Enemy }) { HasMarkup = false },
                        ],
                    },
                ],
            },
        ],
    };
}
