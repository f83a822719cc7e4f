/*
 * One crate slot of the home screen, from the fall of a new crate to the click that opens it.
 * SetUp stores the crate and its model, starts the fall if the crate is the newly won prize, and
 * ends in HandleState. HandleState derives State from the profile's slots and styles everything
 * from it; it also runs when the countdown ends. OnFrame moves the falling crate and shakes one
 * that can be opened, while Paint draws the place of an absent crate.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Models;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>A slot for a won crate on the home screen, with its state below.</summary>
public sealed class ChestItemUI : Button
{
    private const float Yaw = 196;
    private const float FallHeight = 1100;
    /// <summary>
    /// Seconds between the home screen becoming visible and the start of the fall. The fall takes
    /// about 0.65 seconds, the root of 2 * 1100 / 5200, so both fit well within LookTime.
    /// </summary>
    private const float WaitTime = 0.3f;
    private const float Gravity = 5200;

    /// <summary>How long no other window may cover a new crate, including its fall, in seconds.</summary>
    private const float LookTime = 2.5f;

    /// <summary>The crate that can be opened shakes at this interval, in seconds.</summary>
    private const float TrembleEvery = 4;
    private const float TrembleTime = 0.45f;

    private static readonly ButtonStyle _plain = new(new(Color.Clear), Look.Ink);
    private static readonly PanelStyle _emptyTag = new(Look.Night.Fade(0.5f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Line };
    private static readonly PanelStyle _place = new(Look.Night.Fade(0.7f)) { Cut = Look.CutSmall };
    private static readonly PanelStyle _vipTag = _emptyTag with { BorderColor = Look.Gold };
    private static readonly PanelStyle _readyTag = Look.Claim.Panel with { Cut = Look.CutSmall };

    /// <summary>
    /// Index from 0 into the profile's slots; it also shifts the rhythm of the shaking.
    /// </summary>
    private readonly int _slot;
    private readonly ModelView _box = new()
    {
        Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 40), Height = 112, StandsBelow = true, Yaw = Yaw, Pitch = 14,
        StopsPointer = false,
    };
    private readonly Burst _dust = ChestOpener.MakeDust(0.35f);
    private readonly Image _crown = new(Icons.Get("vip"))
    {
        Anchor = Anchor.Bottom, Position = new(0, 66), Size = new(48), StopsPointer = false,
    };
    private readonly Panel _tag = new(_emptyTag) { Anchor = Anchor.BottomEdge, Height = 36, StopsPointer = false };
    private readonly Label _word = new(Look.Strong with { Size = 20, Weight = 700 })
    {
        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Countdown _timer = new(Look.Strong with { Size = 20, Weight = 700 })
    {
        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Meter _progress = new() { Anchor = Anchor.BottomEdge, Margins = new(8, 0, 8, 4), Height = 4 };
    private ChestData? _chest;
    /// <summary>
    /// Seconds left before the fall; OnFrame counts them down only while the home screen is
    /// visible.
    /// </summary>
    private float _wait;
    /// <summary>
    /// Distance above the resting place. Anything over 0 means that the crate has yet to land.
    /// </summary>
    private float _height;
    private float _speed;

    public ChestItemUI(int slot) : base(_plain)
    {
        _slot = slot;
        (Size, Shines) = (new(122, 190), false);
        _tag.Children = [_word, _timer, _progress];
        _dust.Position = new(0, 46);
        Children = [_dust, _box, _crown, _tag];
        // Once the delivery time is over, the state is worked out again, without waiting for
        // SetUp.
        _timer.Ended = HandleState;
        Clicked = ChestClicked;
    }

    public enum ChestState
    {
        Empty,

        /// <summary>Not started yet.</summary>
        Normal,
        Delivering,
        WaitingForClaim,

        /// <summary>Only available with VIP.</summary>
        Premium,
    }

    /// <summary>
    /// Changes only in HandleState, which repaints afterwards because Paint depends on it.
    /// </summary>
    public ChestState State { get; private set; }

    /// <summary>True while a new crate is falling or waits to fall.</summary>
    public bool IsFalling => _height > 0;

    /// <summary>An empty slot isn't clickable.</summary>
    protected override bool IsLive => State != ChestState.Empty;

    private static UserChestSlots? Slots => App.UserProfile?.ChestSlots;

    /// <summary>Shows the slot's crate; null for an empty slot. A new crate falls from above.</summary>
    public void SetUp(ChestData? chest)
    {
        // The model is rebuilt only for a different crate, so repeated calls leave it alone.
        if (chest != _chest)
        {
            _chest = chest;
            _box.Model = chest == null ? null : Host.Get<ModelKit>().MakeCrate(chest.Design);
            _box.KeepSize();
        }
        // Only the slot that the prize names starts a fall. The box is transparent until the wait
        // is over, so the crate isn't seen at rest beforehand.
        if (chest != null && Slots is { Prize: { } prize } slots && prize.Slot == _slot)
        {
            (_wait, _height, _speed, _box.Alpha) = (WaitTime, FallHeight, 0, 0);
            // Without this, the next SetUp would drop the same crate again.
            slots.ClearPrize();
            App.ScreenManager?.DelayPopUps(LookTime);
        }
        if (chest is { Review: true } && AppRater.ReviewRewardStatus != AppRater.Reward.Seen)
            AppRater.ReviewRewardStatus = AppRater.Reward.Seen;
        // Runs after the model is set, because a new model gets its lid angle there.
        HandleState();
    }

    public void HandleState()
    {
        // The list may be shorter than the number of slots on screen; an index past its end counts
        // as no crate.
        var slot = Slots is { } slots && _slot < slots.Count ? slots[_slot] : null;
        // The order matters: a crate without an open time is Normal before Claimable is looked at,
        // and what remains is still being delivered. With no crate, the last slot is Premium for
        // players without VIP: with 4 slots, that is index 3. A missing profile gives Empty.
        State = slot switch
        {
            { OpenTime: null } => ChestState.Normal,
            { Claimable: true } => ChestState.WaitingForClaim,
            not null => ChestState.Delivering,
            _ => _slot == App.UserProfileData.ChestSlots - 1 && App.UserProfile is { HasVip: false }
                ? ChestState.Premium
                : ChestState.Empty,
        };
        (_tag.Style, _word.Text, _word.Color) = State switch
        {
            ChestState.Normal => (Look.Field, Texts.Unlock, Look.Ink),
            ChestState.WaitingForClaim => (_readyTag, Texts.OpenCrate, Look.Claim.Text),
            ChestState.Premium => (_vipTag, Texts.Vip, Look.Gold),
            ChestState.Delivering => (Look.Field, "", Look.Ink),
            _ => (_emptyTag, "", Look.Ink),
        };
        _crown.Active = State == ChestState.Premium;
        // Runs each time an empty slot is evaluated, not just when it becomes empty.
        if (State == ChestState.Empty)
            AppRater.GiveReviewReward();
        _tag.Active = State != ChestState.Empty;
        _timer.Until = State == ChestState.Delivering ? slot!.DeliverTime : null;
        _progress.Active = State == ChestState.Delivering;
        // Turns the share of time left into progress: 0.25 left fills 0.75. Without a crate it is
        // 1 - 1 = 0.
        _progress.Value = 1 - (slot?.TimeLeftPercentage ?? 1);
        // Tilts the lid open by 24 degrees when the crate can be claimed, and closes it in other
        // states.
        _box.Model?.Find("Lid")?.LocalRotation = Maths.Euler(State == ChestState.WaitingForClaim ? -24 : 0, 0, 0);
        Repaint();
    }

    /// <summary>
    /// Premium is handled first, as such a slot has no crate to open. It leads to the subscription
    /// offer if that may pop up, and otherwise to the wallet's VIP action, if one is set.
    /// </summary>
    public void ChestClicked()
    {
        if (State == ChestState.Premium && SubscriptionOfferPopUp.CanPopup())
            SubscriptionOfferPopUp.OpenForCrate("PowerUpsScreen");
        else if (State == ChestState.Premium)
            Host.Get<Wallet>().GetVip?.Invoke();
        else if (_chest != null)
            ChestOpeningPopUp.Open(_slot);
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        // Crates cover their place, so only slots without one get the dashed frame.
        if (State is not (ChestState.Empty or ChestState.Premium))
            return;
        var place = new Rect(Rect.X + 6, Rect.Y + 50, Width - 12, 80);
        // The dashes alone wouldn't be visible on snow.
        painter.Panel(place, _place);
        painter.DashedFrame(place.Inset(6), State == ChestState.Premium ? Look.Gold : Look.Muted);
    }

    protected override void OnFrame()
    {
        // Waits until the home screen is visible.
        if (_wait > 0 && App.ScreenManager is { Count: 1 } && !App.Instance.ChangingScene && !App.ScreenOverlay.IsFading())
            _wait -= Clock.UnscaledDelta;
        // Once the wait has run out, speed is updated before height, both by unscaled time, so the
        // fall doesn't follow the game's time scale.
        if (_height > 0 && _wait <= 0)
        {
            _box.Alpha = 1;
            _speed += Gravity * Clock.UnscaledDelta;
            _height = MathF.Max(0, _height - (_speed * Clock.UnscaledDelta));
            _box.Margins = new(0, 0, 0, 40 + _height);
            // Max yields exactly 0 on landing, so this comparison is reliable. The condition above
            // then fails, and the sound and dust play once per fall.
            if (_height == 0)
            {
                App.GarageAudio?.PlayCrateLanding();
                _dust.Play(26);
                if (_chest is { Review: true })
                    App.ShowMessage(Texts.ThanksForStars);
            }
        }
        _tag.Zoom = IsHovered ? 1.1f : 1;
        // The shaking below is only for a crate that can be claimed.
        if (State != ChestState.WaitingForClaim)
            return;
        // Position within the 4 second cycle. Adding the slot index sets neighbours one second
        // apart, so they don't shake together: slot 1 starts a second before slot 0.
        var beat = (float)((Clock.UnscaledTime + _slot) % TrembleEvery);
        // Swings up to 3 degrees to either side for the first 0.45 seconds, then rests at Yaw.
        var yaw = beat < TrembleTime ? Yaw + (3 * MathF.Sin(beat * 55)) : Yaw;
        // For the remaining 3.55 seconds of a cycle the angle stays equal and isn't set again.
        if (_box.Yaw != yaw)
            _box.Yaw = yaw;
    }
}
