/*
 * Draws one reward as a picture with a line of text and, depending on State, a collect strip, a
 * tick or a lock. Setting State, IsChosen or Kind runs ShowState, which picks the colours,
 * switches the parts on or off and then calls Arrange for sizes and margins. Show and OnResized
 * call Arrange alone, since they leave the state as it is. SpringOpen plays an unlocking on top of
 * a state that has to be set before.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Tile of a reward and its state, at any size from 96.</summary>
public sealed class RewardTile : WaitButton
{
    private const float SpringTime = 0.2f;

    private static readonly PanelStyle _strip = Look.Claim.Panel with { Cut = Look.Cut - 2 };
    /// <summary>
    /// ShowState looks up the current stage here without a fallback, so a new Stage needs an entry
    /// or setting it throws.
    /// </summary>
    private static readonly Dictionary<Stage, ButtonStyle> _styles = new()
    {
        [Stage.Coming] = new(Look.Plate, Look.Ink),
        [Stage.Next] = new(Look.ChosenPlate, Look.Ink),
        [Stage.Ready] = new(Look.GoodPlate, Look.Ink),
        [Stage.Taken] = new(Look.Plate, Look.Muted),
        [Stage.Locked] = new(Look.GoldPlate, Look.Ink),
        [Stage.Promised] = new(Look.GoodPlate, Look.Ink),
        [Stage.Offered] = new(Look.GoldPlate, Look.Ink),
        [Stage.Open] = new(Look.Plate, Look.Muted),
        [Stage.Closed] = new(Look.Plate, Look.Ink),
    };

    private readonly Image _picture = new() { Anchor = Anchor.Fill, StopsPointer = false };
    private readonly Label _amount = new(Look.Value) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };
    private readonly Label _kind = new(Look.Small) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false, Active = false };
    private readonly Label _collect = new(Texts.Collect, Look.Action with { Capitals = false, Color = Look.Claim.Text })
    {
        Anchor = Anchor.Fill, Margins = new(6, 2), Wraps = false,
    };
    private readonly Panel _ready;
    private readonly Image _tick = new(Icons.Get("tick")) { Anchor = Anchor.Fill, Color = Look.Good, StopsPointer = false };
    private readonly Image _lock = new(Icons.Get("lock"))
    {
        Anchor = Anchor.TopRight, Position = new(-4, -4), Size = new(34), Color = Look.Gold, StopsPointer = false,
    };

    public RewardTile(Reward? reward = null)
    {
        Size = new(172, 146);
        Children =
        [
            _picture, _amount, _kind,
            _ready = new Panel(_strip) { Anchor = Anchor.BottomEdge, StopsPointer = false, Children = [_collect] },
            _tick, _lock,
        ];
        // Comes after Children, because the setter runs ShowState, which uses _ready. Coming is
        // the default value already, but the assignment applies its style and hides the tick, lock
        // and strip.
        State = Stage.Coming;
        if (reward != null)
            Show(reward);
    }

    public enum Stage
    {
        Coming,

        /// <summary>The next reward to reach.</summary>
        Next,

        /// <summary>Can be collected with a press.</summary>
        Ready,
        Taken,

        /// <summary>Only for paying players.</summary>
        Locked,

        /// <summary>Received immediately when the player buys the offer.</summary>
        Promised,

        /// <summary>Can be earned later when the player buys the offer.</summary>
        Offered,

        /// <summary>Unlocked content instead of a gift.</summary>
        Open,

        /// <summary>Content that isn't unlocked yet.</summary>
        Closed,
    }

    public Picture? Picture => _picture.Picture;

    /// <summary>Type of the reward, below its name.</summary>
    public string Kind
    {
        get => _kind.Text;
        set
        {
            _kind.Text = value;
            ShowState();
        }
    }

    /// <summary>Frames the tile whose details are shown.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    }

    public Stage State
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    }

    public void Show(Reward reward)
    {
        _picture.Picture = reward.Picture;
        // One label serves both: the name appears only when the amount is empty.
        _amount.Text = reward.Amount.Length > 0 ? reward.Amount : reward.Name;
        Arrange();
    }

    /// <summary>Opens the lock with an animation after some seconds.</summary>
    public void SpringOpen(float delay)
    {
        // The state from before the call is kept, shown as Locked for delay + 0.2 seconds, and
        // then restored, replacing whatever was set meanwhile.
        var state = State;
        State = Stage.Locked;
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips =
            {
                new("Spring")
                {
                    { Curve.Smooth((0, 1), (delay, 1), (delay + SpringTime, 2)), zoom => _lock.Zoom = zoom },
                    { Curve.Smooth((0, 1), (delay, 1), (delay + SpringTime, 0)), alpha => _lock.Alpha = alpha },
                },
            },
        });
        After(delay + SpringTime, () => State = state);
    }

    /// <summary>
    /// Depends only on a handler being set, not on State.
    /// </summary>
    protected override bool IsLive => Clicked != null || Run != null;

    protected override void OnResized() => Arrange();

    private void ShowState()
    {
        // A chosen tile changes only its panel; the text colour still follows the state.
        Style = IsChosen ? _styles[State] with { Panel = Look.ChosenPlate } : _styles[State];
        _ready.Active = State == Stage.Ready;
        // Gives way to the collect strip when Ready. Arrange relies on this, as it reserves the
        // bottom space for just one of the two.
        _kind.Active = State != Stage.Ready && Kind.Length > 0;
        _tick.Active = State is Stage.Taken or Stage.Open;
        _lock.Active = State is Stage.Locked or Stage.Closed;
        _lock.Color = State == Stage.Locked ? Look.Gold : Look.Muted;
        _picture.Alpha = State switch { Stage.Taken => 0.35f, Stage.Open => 0.5f, _ => 1 };
        Arrange();
        _amount.Color = Style.Text;
    }

    private void Arrange()
    {
        // Text size that the other measures derive from: 24.09 at the default height of 146, 18 at
        // a height of 96, and 28 from about 170 up.
        var letters = Math.Clamp(Height * 0.165f, 18, 28);
        // The name and amount are above the button strip.
        var (strip, gap) = _ready.Active ? (letters * 1.5f, letters * 0.3f) : (0, letters * 0.35f);
        var kind = _kind.Active ? letters * 1.1f : strip;
        // The full size is set again before measuring, so a name that was wrapped and shrunk
        // earlier can return to one line. The 16 are the label's side margins of 8 each.
        _amount.Style = _amount.Style with { Size = letters, LineHeight = 1.25f };
        // Long names are wrapped into two smaller lines.
        _amount.Wraps = _amount.IsTooLongFor(Width - 16);
        if (_amount.Wraps)
            _amount.Style = _amount.Style with { Size = MathF.Min(letters, 20), LineHeight = 1 };
        var words = _amount.Wraps ? 2.2f * _amount.Style.Size : letters * 1.25f;
        // Space the picture must leave free. Ready at height 146 with one line: 30.1 for words,
        // 7.2 gap and 36.1 strip make 73.5, which leaves the picture about 55 high.
        var below = (_amount.Text.Length > 0 ? words + gap : 0) + kind;
        _amount.Margins = new(8, 0, 8, gap + kind);
        _amount.Height = words;
        (_kind.Margins, _kind.Height) = (new(8, 0, 8, letters * 0.4f), letters * 1.1f);
        _ready.Margins = new(2, 0, 2, 2);
        _ready.Height = strip;
        _collect.Style = _collect.Style with { Size = letters };
        // Set before the tick, which copies these margins to cover the picture.
        _picture.Margins = new(12, Height * 0.08f, 12, MathF.Max(below, Height * 0.08f) + (Height * 0.04f));
        // The check mark is small for unlocked content, and covers collected rewards.
        (_tick.Anchor, _tick.Margins) = State == Stage.Open ? (Anchor.TopRight, default) : (Anchor.Fill, _picture.Margins);
        if (State == Stage.Open)
            (_tick.Size, _tick.Position) = (new(44), new(-4, -4));
    }
}
