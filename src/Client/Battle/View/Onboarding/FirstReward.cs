/*
 * Runs the win screen of the onboarding battle: a title, two amounts beside heaps of coins, and a
 * button to collect. Build makes the widgets inactive, Show restarts the clock and the amounts,
 * and OnFrame derives zoom and alpha from the time passed. The button's Active flag doubles as the
 * collected state: Collect clears it, and OnFrame sees that and fades the panel. Silver has to be
 * set before Show, which reads it at once.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Rewards of the onboarding battle.</summary>
public sealed class FirstReward : TutorialRewardWindow
{
    private const float TitleTime = 0.2f;
    private const float SecondAmountAfter = 0.5f;
    private const float LeaveTime = 0.4f;

    private readonly Counter _silver = new(Look.Heading with { Size = 76, Weight = 900 }) { Wraps = false };
    private readonly Counter _gold = new(Look.Heading with { Size = 76, Weight = 900, Color = Look.Gold }) { Wraps = false };
    private Widget _title = null!;
    private Widget _panel = null!;
    private Button _collect = null!;
    private ModelView _silverHeap = null!;
    private ModelView _goldHeap = null!;
    private float _passed;
    /// <summary>
    /// Second factor of the panel's alpha: 1 until the reward is collected, then down to 0 within
    /// LeaveTime.
    /// </summary>
    private float _left = 1;

    public int Silver { get; set; }

    public int Gold { get; set; }

    /// <summary>Called when the player has collected the reward.</summary>
    public Action? Collected { get; set; }

    public override void Show()
    {
        base.Show();
        _passed = 0;
        (_silver.Value, _gold.Value) = (Silver, 0);
        _silver.CountUp();
        // Gold stays at 0 until this delayed call, so the two amounts follow one another. The
        // lambda reads Gold when it runs, not when Show is called.
        After(SecondAmountAfter, () => _gold.Value = Gold);
    }

    public override void Collect()
    {
        if (!_collect.Active)
            return;
        // Cleared before Collected is invoked, so a second click or a handler that calls Collect
        // again returns at the check above and the reward is reported once.
        _collect.Active = false;
        FlyingGain.Show(_silverHeap, Icons.Get("silver"), 9);
        FlyingGain.Show(_goldHeap, Icons.Get("gold"), 9);
        Collected?.Invoke();
    }

    protected override void Build()
    {
        (Anchor, Active) = (Anchor.Fill, false);
        var kit = Host.Current.Get<ModelKit>();
        Children =
        [
            _title = new Label(
                Texts.Victory,
                Look.Title with { Size = 150, Weight = 900, Color = Look.Gold, Spacing = 14, Outline = 4, OutlineColor = new(0x5A4208) })
            {
                Anchor = Anchor.Top, Position = new(0, -50), Wraps = false,
            },
            _panel = new Panel(Look.Window)
            {
                Anchor = Anchor.Bottom, Position = new(0, 40), Size = new(1000, 292), Children =
                [
                    _silverHeap = new ModelView
                    {
                        Position = new(-340, 62), Size = new(190, 130), Model = kit.MakeSilver(new(1, 0.8f), 0.5f),
                    },
                    Amount(_silver, Texts.Silver, -200),
                    _goldHeap = new ModelView { Position = new(160, 62), Size = new(190, 130), Model = kit.MakeGold(new(1, 0.8f), 0.45f) },
                    Amount(_gold, Texts.Gold, 290),
                    _collect = new Button(Texts.Collect, Look.Claim)
                    {
                        Anchor = Anchor.Bottom, Position = new(0, 26), Size = new(520, 100), Clicked = Collect,
                    },
                ],
            },
        ];
    }

    protected override void OnFrame()
    {
        // Unscaled time keeps the window moving when the game's time is slowed or stopped.
        _passed += Clock.UnscaledDelta;
        var part = Maths.Clamp01(_passed / TitleTime);
        // Shrinks from 1.5 to 1 while fading in: after 0.1 s, part is 0.5, the zoom 1.25 and the
        // alpha 0.5.
        _title.Zoom = 1.5f - (0.5f * part);
        _title.Alpha = part;
        // Fades out after the reward was collected.
        if (!_collect.Active)
            _left = MathF.Max(0, _left - (Clock.UnscaledDelta / LeaveTime));
        // The product lets the panel fade in and out with one formula: 0.2 s after collecting, 1 *
        // 0.5 gives 0.5. The title's alpha leaves out _left, so the title stays.
        _panel.Alpha = part * _left;
    }

    /// <summary>
    /// Takes the caller's counter as a child instead of making one, so Show still changes the
    /// displayed number through its field.
    /// </summary>
    private static VerticalLayout Amount(Counter number, string name, float x) => new()
    {
        Pivot = new(0, 0.5f), Position = new(x, 66), Stretch = false, Align = Anchor.Left,
        Children = [number, new Label(name, Look.Note with { Size = 26 }) { Wraps = false }],
    };
}
