/*
 * Builds the round fire button and, for phones, a second one on the left, and draws on them what
 * callers report. Build creates the widgets and has to run before the Show methods, Hide and
 * HasLeftButton, which use the fields it fills. Presses on both buttons end in Hold, which passes
 * them to the InputController. State comes in the other way: ShowAmmo, ShowReload, ShowCharge and
 * ShowHold write it straight into pictures, colours and ring values. ShowReload also drives rings
 * that belong to the SightAim, so that button and sight agree.
 */
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Fire buttons, with the loaded ammunition and the reload progress, which the sight shows as well.</summary>
public sealed class FireControls(InputController input, SightAim sight) : Widget
{
    /// <summary>
    /// Half of this is also the background's corner radius, 110, which matches the circle of half
    /// the width in which FireButton accepts touches.
    /// </summary>
    private const float FireButtonSize = 220;

    private static readonly Color _bulletEnabled = Look.Amber;
    private static readonly Color _bulletDisabled = Look.Muted;
    private static readonly Color _loadedColor = Look.Amber;
    private static readonly Color _reloadingColor = Look.AmberDark;
    private static readonly TextStyle _hint = Look.Strong with { Size = 22, Outline = 2, OutlineColor = Look.Night };

    /// <summary>Colour of controls that can't be used now.</summary>
    private static readonly Color _transparentColor = Color.White.Fade(0.5f);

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
    /// <summary>
    /// Index 0 is the ring on the button and index 1 the one on the sight. The two arrays below
    /// keep the same order, and ShowReload relies on their equal length.
    /// </summary>
    private RingGauge[] _reloadImage = [];
    private RingGauge[] _secondaryReloadImage = [];
    private RingGauge[] _secondaryReloadBackground = [];
    private Widget _charge = null!;
    private RingGauge _charging = null!;
    private Widget _charged = null!;
    private Widget _reloadWarning = null!;

    /// <summary>Whether a hint explains reloading to beginners.</summary>
    public bool TellsReload { get; set; }

    /// <summary>
    /// Starts as Device.IsPhone and turns false with Hide.
    /// </summary>
    public bool HasLeftButton => _shotButtonLeft.Active;

    /// <summary>Shows the selected ammunition on the fire button.</summary>
    public void ShowAmmo(AmmoData ammo)
    {
        _ammo.Picture = ammo.Thumbnail3D ?? ammo.Thumbnail;
        // With neither picture, the image is switched off rather than left on without one.
        _ammo.Active = _ammo.Picture != null;
        _ammoGlow.Color = ammo.IngameColor.Fade(0.25f);
        // The picture of the standard shell is horizontal.
        _ammo.Angle = _ammoGlow.Angle = ammo.Standard ? 90 : 0;
    }

    /// <summary>
    /// The main rings show the progress to the first shell and stay full while one is loaded; the
    /// secondary rings show the progress to the next. With maxShells 3 and reload 0.4, no shell
    /// gives 0.4 and 0, and one shell gives 1 and 0.4. With maxShells 1 the secondary rings are
    /// hidden.
    /// </summary>
    public void ShowReload(float reload, int shells, int maxShells, bool canFire)
    {
        _shells.Active = maxShells > 1;
        _shellsCount.Number = shells;
        _shotButton.Color = canFire ? _bulletEnabled : _bulletDisabled;
        // Dims the left button's picture to about 0.71 when the gun can't fire; the opacity stays
        // at about 0.47 either way.
        var grey = canFire ? 1 : 182 / 255f;
        _shotButtonLeftImage.Color = new(grey, grey, grey, 120 / 255f);
        // A missing profile fails the pattern, so it counts as an unfinished tutorial and keeps
        // the glow off. So do the charge rings once ShowCharge has turned them on.
        _canFireEffect.Active = canFire && !_charge.Active && App.UserProfile is { TutorialDone: true };
        _ammo.Color = canFire ? Color.White : _transparentColor;
        var color = canFire ? _loadedColor : _reloadingColor;
        foreach (var ring in _reloadImage)
            (ring.Color, ring.Value) = (color, shells < 1 ? reload : 1);
        for (var i = 0; i < _secondaryReloadImage.Length; i++)
        {
            _secondaryReloadBackground[i].Active = _secondaryReloadImage[i].Active = maxShells > 1;
            (_secondaryReloadImage[i].Color, _secondaryReloadImage[i].Value) = (color.Fade(0.8f), shells == 0 ? 0 : reload);
        }
        // Compares with the full number, so the hint is still shown at 2 of 3 shells, when the
        // main rings are already full.
        _reloadWarning.Active = TellsReload && shells < maxShells;
    }

    public void ShowCharge(float charge, bool canFire)
    {
        // Nothing in this class switches the charge rings off again, so from the next ShowReload
        // on, _canFireEffect stays hidden.
        _charge.Active = true;
        // A full charge isn't enough: the outer ring also needs a gun that can fire.
        _charged.Active = canFire && charge >= 1;
        _charging.Value = charge;
        _charging.Color = _charging.Color.Fade(canFire ? 1 : 0.4f);
    }

    /// <summary>Shows that the gun fires as long as the button is held.</summary>
    public void ShowHold(bool holdFire) => _holdFire.Active = _holdFireLeft.Active = holdFire;

    public void Show() => _fireButton.Active = true;

    /// <summary>
    /// A button that is switched off while held reports its release through FireButton.OnDisabled,
    /// so the input doesn't go on firing.
    /// </summary>
    public void Hide() => _fireButton.Active = _shotButtonLeft.Active = false;

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        Children =
        [
            _fireButton = MakeFireButton(), _shotButtonLeft = MakeLeftFireButton(),
            _reloadWarning = new HudHint(Texts.Reloading) { Position = new(0, -336) },
        ];
    }

    private FireButton MakeFireButton()
    {
        // Kept in locals, because each of these rings goes into an array for ShowReload and into
        // the children below.
        var ring = new RingGauge(102, 12);
        var (nextBehind, next) = (Next(Look.Groove.Fade(0.8f)), Next(Look.Amber));
        // The sight's rings are read once, here, so they must exist by now; if the sight replaced
        // them later, ShowReload would go on changing the old ones.
        _reloadImage = [ring, sight.Reload];
        _secondaryReloadImage = [next, sight.NextReload];
        _secondaryReloadBackground = [nextBehind, sight.NextBehind];
        // Later children are drawn over earlier ones, so nextBehind has to come before next.
        return new FireButton
        {
            Anchor = Anchor.BottomRight, Position = new(-40, 50), Size = new(FireButtonSize), CanFocus = false,
            Held = held => Hold(held, isLeft: false), Dragged = input.DraggedShootButton,
            Children =
            [
                new Panel(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = FireButtonSize / 2 })
                {
                    // Lets touches through to the button, which would otherwise lose them to its
                    // own decoration.
                    Anchor = Anchor.Fill, StopsPointer = false,
                },
                _canFireEffect = new Panel(new PanelStyle(Look.Amber.Fade(0.12f)) { Radius = 90 })
                {
                    Size = new(180), StopsPointer = false, Active = false,
                },
                _shotButton = new RingGauge(108, 4), ring, nextBehind, next,
                _ammoGlow = new Image(Icons.Get("dot")) { Color = Color.Clear, Size = new(120), StopsPointer = false },
                _ammo = new Image { Size = new(124), StopsPointer = false, Active = false },
                _shells = new Widget
                {
                    Position = new(0, -62), Children = [_shellsCount = new NumberLabel(_hint with { Size = 30, Weight = 800 }, "x{0}")],
                    Active = false,
                },
                _holdFire = new Label(Texts.HoldFire, _hint with { Size = 18, Color = Look.Amber })
                {
                    Position = new(0, 66), Active = false,
                },
                _charge = new Widget
                {
                    Active = false, Children =
                    [
                        _charging = new RingGauge(116, 6) { Color = Look.Ally },
                        _charged = new RingGauge(122, 4) { Color = Look.Ally, Active = false },
                    ],
                },
                new KeyCap(Onboarding.Texts.KeyFire),
            ],
        };

        // Both rings get the same measures, so that the coloured one lies exactly on its
        // background.
        static RingGauge Next(Color color) => new(86, 6) { Color = color, Active = false };
    }

    /// <summary>Second fire button for the left thumb, on phones only.</summary>
    private FireButton MakeLeftFireButton() => new()
    {
        Anchor = Anchor.BottomLeft, Position = new(60, 470), Size = new(120), CanFocus = false, Active = Device.IsPhone,
        Held = held => Hold(held, isLeft: true), Dragged = input.DraggedShootButton,
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = 60, Border = 3, BorderColor = Look.Line })
            {
                Anchor = Anchor.Fill, StopsPointer = false,
            },
            _shotButtonLeftImage = new Image(Icons.Get("shell")) { Anchor = Anchor.Fill, StopsPointer = false },
            _holdFireLeft = new RingGauge(56, 5) { Active = false },
        ],
    };

    private void Hold(bool held, bool isLeft)
    {
        // Only a press sends a tap, and before the hold: a short touch gives FireTap,
        // FireHold(true) and then FireHold(false).
        if (held)
            input.FireTap(isLeft);
        input.FireHold(held);
    }
}
