/*
 * Keeps two independent states for a card slot. The card's state runs from Init through a click,
 * which only raises EventActivated, to PowerUpRequested and then PowerUpFailed or
 * PowerUpActivated, which are called from outside; OnFrame counts the effect down and ends it with
 * Disable. Visibility is set by Show and Dismiss, and Move animates it over several frames. Both
 * meet in the opacity, which is _strength from the card's state times _shown from the animation.
 */
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

/// <summary>A power-up card in battle: ready, requested, active or used up.</summary>
public sealed class PowerUpCardButton : Button
{
    private const float DamageTime = 0.5f;

    /// <summary>Duration in seconds of appearing and disappearing, and the scale at its start.</summary>
    private const float MoveTime = 0.2f;
    private const float SmallSize = 0.9f;

    private static readonly PanelStyle _common = BackgroundOf(PowerUpCardData.Rarity.Common);
    private static readonly PanelStyle _rare = BackgroundOf(PowerUpCardData.Rarity.Rare);
    private static readonly PanelStyle _legendary = BackgroundOf(PowerUpCardData.Rarity.Legendary);
    private static readonly ButtonStyle _ready = new(Look.BattlePlate with { Border = 3, BorderColor = Look.Ally }, Look.Ink);
    private static readonly ButtonStyle _resting = new(Look.BattlePlate, Look.Ink);
    private static readonly ButtonStyle _active = new(Look.BattlePlate with { Border = 3, BorderColor = Look.Amber }, Look.Ink);

    private readonly Panel _bg;
    private readonly Image _thumbnail;
    private readonly Label _name;
    private readonly Label _state;
    private readonly NumberLabel _rest;
    private readonly Panel _inativeBg;
    private readonly Image _damage;
    private PowerUpControllerBase? _controller;
    private bool _isRequested;
    /// <summary>
    /// The direction of the animation; _shown follows it from frame to frame.
    /// </summary>
    private bool _isWanted;
    /// <summary>
    /// Progress of appearing, from 0 for hidden to 1 for fully shown.
    /// </summary>
    private float _shown;
    /// <summary>
    /// Opacity when fully shown: 1 for a card, 0.45 for an empty slot.
    /// </summary>
    private float _strength = 1;
    private float _time;
    /// <summary>
    /// Seconds since the effect began, taken from the controller's timer while there is one and
    /// otherwise counted here.
    /// </summary>
    private float _timeElapsed;
    private float _damageTimer;

    public PowerUpCardButton(int slot, Key key) : base(_resting)
    {
        (Slot, Key) = (slot, key);
        (Size, CanFocus, KeepsSides, Clicked) = (new(258, 96), false, false, ActivateButton);
        Children =
        [
            _inativeBg = new Panel(new PanelStyle(Look.Amber.Fade(0.22f)) { Cut = 6 })
            {
                Anchor = Anchor.LeftEdge, Margins = new(3), StopsPointer = false, Active = false,
            },
            _bg = new Panel(_common) { Anchor = Anchor.Left, Position = new(14, 0), Size = new(76, 84), StopsPointer = false },
            _thumbnail = new Image { Anchor = Anchor.Left, Position = new(22, 0), Size = new(62, 78), StopsPointer = false },
            _name = new Label(Look.Strong with { Size = 22, Weight = 700 })
            {
                Anchor = Anchor.TopLeft, Position = new(96, -16), Size = new(154, 30), Wraps = false,
            },
            _state = new Label(Look.Small) { Anchor = Anchor.TopLeft, Position = new(96, -50), Wraps = false },
            _rest = new NumberLabel(Look.Small with { Weight = 700, Color = Look.Amber }, $"{{0}} {Texts.SecondsShort}")
            {
                Anchor = Anchor.TopLeft, Position = new(96, -50), Active = false,
            },
            _damage = new Image(Icons.Get("hit-direction"))
            {
                Anchor = Anchor.Right, Position = new(-10, 0), Size = new(44, 12), Color = Look.Bad, StopsPointer = false, Active = false,
            },
            new KeyCap(key) { Anchor = Anchor.Left },
        ];
        // A new button is an empty slot and counts as finished until Init gives it a card.
        Disable();
    }

    public event Action<PowerUpCardButton>? EventActivated;

    public int Slot { get; }

    public Key Key { get; }

    public PowerUpCardData? CardData { get; private set; }

    /// <summary>True while the card's effect is active.</summary>
    public bool Activated { get; private set; }

    /// <summary>True when the card is active or has been requested from the server.</summary>
    public bool IsPlayed => Activated || _isRequested;

    /// <summary>True when the card is used up, or the slot was empty from the start.</summary>
    public bool Finished { get; private set; }

    public bool ControllerAttached { get; private set; }

    /// <summary>True during the animation, when the button must not be pressed.</summary>
    public bool IsMoving => _shown is > 0 and < 1 || (_isWanted && _shown <= 0);

    /// <summary>
    /// Resets the whole card state, so a slot that was disabled can be used again. Visibility isn't
    /// touched; that takes Show.
    /// </summary>
    public void Init(PowerUpCardData cardData)
    {
        (CardData, Finished, Activated, _isRequested, ControllerAttached, _controller) = (cardData, false, false, false, false, null);
        (_thumbnail.Picture, _thumbnail.Active, _name.Text) = (cardData.Thumbnail, true, cardData.Title);
        (_bg.Style, _bg.Active) = (cardData.CardRarity switch
        {
            PowerUpCardData.Rarity.Legendary => _legendary,
            PowerUpCardData.Rarity.Rare => _rare,
            _ => _common,
        }, true);
        ShowState(_ready, Texts.CardReady);
    }

    public void ActivateButton()
    {
        // The method is public and can run without a click, so the conditions are checked here.
        // After a request further presses are ignored until PowerUpFailed returns the card to
        // ready.
        if (!Finished && !Activated && !_isRequested && !IsMoving)
            EventActivated?.Invoke(this);
    }

    public void Show()
    {
        if (_isWanted)
            return;
        // Move switches the widget off at the end of hiding, so it has to be made active again
        // here.
        _isWanted = Active = true;
        // The first step is taken at once, so the opacity and scale fit the start of the animation
        // without waiting for OnFrame.
        Move();
    }

    /// <summary>Hides the card with an animation.</summary>
    public void Dismiss() => _isWanted = false;

    /// <summary>Shows that the server's answer is pending.</summary>
    public void PowerUpRequested()
    {
        _isRequested = true;
        ShowState(_active, Texts.CardAsked);
    }

    public void PowerUpFailed()
    {
        _isRequested = false;
        ShowState(_ready, Texts.CardReady);
    }

    /// <summary>
    /// Takes the full duration in seconds. A duration of 0 or less means that nothing is left to
    /// count down, so the card is used up immediately.
    /// </summary>
    public void PowerUpActivated(float time)
    {
        (_isRequested, Activated, _time, _timeElapsed) = (false, true, time, 0);
        ShowState(_active, Texts.CardActive);
        if (time <= 0)
            Disable();
    }

    /// <summary>Connects the button to the card's effect in the world, whose remaining time it shows from now on.</summary>
    public void AttachController(PowerUpControllerBase controller)
    {
        (_controller, ControllerAttached) = (controller, true);
        // The handler is removed in OnDestroyed if the controller still exists then.
        controller.EventPowerUpDamage += ActivateDamage;
    }

    /// <summary>
    /// Each hit restarts the timer, so the mark goes out half a second after the last one.
    /// </summary>
    public void ActivateDamage() => (_damage.Active, _damageTimer) = (true, 0);

    /// <summary>Leaves the slot empty for the rest of the battle.</summary>
    public void Disable()
    {
        (Activated, Finished) = (false, true);
        _bg.Active = _thumbnail.Active = _damage.Active = _inativeBg.Active = false;
        _name.Text = "";
        ShowState(_resting, Texts.CardEmpty);
        // Must follow ShowState, which sets the strength to 1. Multiplying by _shown keeps a
        // running animation smooth: half shown gives 0.45 × 0.5 = 0.225.
        Alpha = (_strength = 0.45f) * _shown;
    }

    protected override void OnFrame()
    {
        // The exact comparison is reliable because Move clamps _shown to exactly 0 or 1 at the
        // ends.
        if (_shown != (_isWanted ? 1 : 0))
            Move();
        if (_damage.Active && (_damageTimer += Clock.Delta) > DamageTime)
            _damage.Active = false;
        if (!Activated || Finished)
            return;
        // A missing controller ends the effect only if one was attached before. Until then the
        // effect runs on the local clock.
        var isGone = ControllerAttached && !_controller.Exists();
        _timeElapsed = _controller.Exists() ? _controller.Timer : _timeElapsed + Clock.Delta;
        // Past this check some time is left, and _time is above 0 because PowerUpActivated
        // disables the card otherwise. With 4 of 10 seconds elapsed the label shows 6 and the bar
        // fills 60% of the width, less the margins of 3 on both sides.
        if (isGone || _timeElapsed >= _time)
        {
            Disable();
            return;
        }
        // Loaded ammunition has no countdown until it is fired.
        _rest.Active = _timeElapsed > 0;
        (_state.Active, _rest.Number) = (!_rest.Active, (int)MathF.Ceiling(_time - _timeElapsed));
        (_inativeBg.Active, _inativeBg.Width) = (true, (Rect.Width - 6) * (1 - (_timeElapsed / _time)));
    }

    protected override void OnDestroyed()
    {
        if (_controller.Exists())
            _controller.EventPowerUpDamage -= ActivateDamage;
        base.OnDestroyed();
    }

    /// <summary>
    /// Also restores full strength and puts the state text back in place of the countdown, so any
    /// different opacity must be set after this call.
    /// </summary>
    private void ShowState(ButtonStyle style, string text)
    {
        (Style, _state.Text, _strength, Alpha) = (style, text, 1, _shown);
        (_state.Active, _rest.Active) = (true, false);
    }

    private static PanelStyle BackgroundOf(PowerUpCardData.Rarity rarity) =>
        new(rarity.Color.Fade(0.22f)) { Cut = 6, Border = 2, BorderColor = rarity.Color };

    private void Move()
    {
        // A frame of 0.05 seconds moves _shown by 0.05 / 0.2 = 0.25. Reversing midway continues
        // from the current value, so the card doesn't jump.
        _shown = Math.Clamp(_shown + ((_isWanted ? 1 : -1) * Clock.Delta / MoveTime), 0, 1);
        (Alpha, Scale) = (_strength * _shown, Maths.Lerp(SmallSize, 1, _shown));
        // Keeps the card active while it fades out, until _shown reaches 0.
        Active = _isWanted || _shown > 0;
    }
}
