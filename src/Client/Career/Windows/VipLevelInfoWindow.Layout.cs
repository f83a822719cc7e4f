/*
 * Lays out the VIP window and fills it with the player's state and the benefits of a level. Build
 * creates the widgets and stores in fields those that change, so it must run before the methods
 * that show something. ShowTime and ShowPoints describe the player's own VIP, while ShowBenefits
 * compares a level with the player's own and ends in ShowGift for its reward. OnFrame turns the
 * star on its own, steered only by the two timers _spin and _swing.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

public sealed partial class VipLevelInfoWindow
{
    private const float FaceOn = 180;
    private const float SwingAngle = 20;
    private const float SwingTime = 6;
    private const float SpinTime = 0.8f;

    private static readonly Color _gold = new(0xF2AE2E);
    private static readonly PanelStyle _gift = Look.GoldPlate with { Cut = Look.CutSmall };

    private readonly ModelView _star = new()
    {
        Anchor = Anchor.BottomLeft, Pivot = new(0.5f), Position = new(430, 610), Size = new(600, 620), Yaw = FaceOn, Pitch = 0,
        CanTurn = true,
    };
    /// <summary>
    /// Made together with the window, so the levels must be loaded before it is constructed. The
    /// buttons keep the order of the list, which also decides their places in the row.
    /// </summary>
    private readonly VipBtnController[] _levels = [.. App.GetVipLevels.Select(static level => new VipBtnController(level))];
    private ScreenFrame _frame = null!;
    private Label _title = null!;
    private TimeChip _time = null!;
    private PremiumRewardsFill _benefits = null!;
    private Label _points = null!;
    private Label _needed = null!;
    private Meter _meter = null!;
    private SmallButton _coupons = null!;
    private Label _left = null!;
    private Label _right = null!;
    private Button _previous = null!;
    private Button _next = null!;
    private StatRow _funds = null!;
    private StatRow _upgrades = null!;
    private StatRow _crates = null!;
    private StatRow _customs = null!;
    private StatRow _fuel = null!;
    private Panel _reward = null!;
    private ModelView _crate = null!;
    private Amount _coupon = null!;
    private Label _rewardName = null!;
    private Label _rewardNote = null!;
    private MainButton _get = null!;
    /// <summary>
    /// Starts at its end value, so the star swings at first and spins only after SpinOnce.
    /// </summary>
    private float _spin = SpinTime;
    private float _swing;

    /// <summary>
    /// Texts read from App here, such as the daily points, are set once; the methods that show the
    /// profile don't renew them.
    /// </summary>
    protected override void Build()
    {
        // Buttons are 152 wide and stand 164 apart, which leaves gaps of 12; the third one starts
        // at 40 + 2 * 164 = 368.
        for (var i = 0; i < _levels.Length; i++)
        {
            // A local of its own for each pass, so that each click action keeps its own button.
            // Capturing the loop variable would leave all actions with its final value, which is
            // past the end of the array.
            var button = _levels[i];
            (button.Position, button.Clicked) = (new(40 + (i * 164), 41), () => Choose(button.Data));
        }
        _star.Model = Host.Get<ModelKit>().MakeStar(_gold);
        Children =
        [
            new Image(new("dusk/calm") { PointsAhead = true }) { Anchor = Anchor.Fill, Margins = new(-60), KeepsShape = false },
            new Rays
            {
                Anchor = Anchor.BottomLeft, Pivot = new(0.5f), Position = new(430, 610), Size = new(2600), Alpha = 0.7f,
            },
            _frame = new ScreenFrame(this, Texts.Vip, Purse.Gold) { HasGround = false },
            _star,
            _title = new Label(Look.Title with { Size = 150, Weight = 900, Spacing = 0, Shadow = new(0, 5) })
            {
                Anchor = Anchor.TopLeft, Position = new(806, -220), Size = new(540, 160), Wraps = false,
            },
            _time = new TimeChip { Anchor = Anchor.TopLeft, Position = new(812, -388) },
            _benefits = new PremiumRewardsFill { Anchor = Anchor.TopLeft, Position = new(812, -444), Size = new(540, 32), Wraps = false },
            _points = new Label(Look.Value with { Size = 40, Weight = 800 })
            {
                Anchor = Anchor.TopLeft, Position = new(812, -484), Size = new(260, 52), Wraps = false,
            },
            _needed = new Label(Look.Strong with { Size = 25 })
            {
                Anchor = Anchor.TopLeft, Position = new(1000, -492), Size = new(330, 40), Align = Anchor.Right, Wraps = false,
            },
            _meter = new Meter { Anchor = Anchor.TopLeft, Position = new(812, -546), Size = new(518, 22), Color = Look.Gold },
            new Label(
                Texts.DailyPoints.GetLocalized($"{App.UserProfileData.LoginBonusNoVip}", $"{App.UserProfileData.LoginBonusVip}"),
                Look.Body) { Anchor = Anchor.TopLeft, Position = new(812, -582), Size = new(540, 38), Wraps = false },
            new HorizontalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(812, -640), Spacing = 18, Align = Anchor.Left, Stretch = false,
                Children =
                [
                    new SmallButton(Texts.MorePoints) { Clicked = ShowInfoPopup },
                    _coupons = new SmallButton(Texts.YourCoupons) { Clicked = OpenCoupons },
                ],
            },
            MakeBenefits(),
            .. _levels,
            _get = new MainButton(Texts.GetVip, MainButton.Gold)
            {
                Size = new(510, 159), Clicked = static () => Host.Current.Get<Wallet>().GetVip?.Invoke(),
            },
        ];
    }

    protected override void OnFrame()
    {
        // A running spin takes precedence, and the swing's timer stands still until it is over.
        if (_spin < SpinTime)
        {
            _spin += Clock.UnscaledDelta;
            // Clamping stops the turn at exactly 360 degrees even if the last frame overshoots the
            // time, so the star ends facing the way it began.
            _star.Yaw = FaceOn + (360 * Maths.Clamp01(_spin / SpinTime));
            return;
        }
        // The remainder keeps the timer within one period without a visible jump, since the sine
        // is the same at both ends. At 1.5 of 6 seconds the sine is 1 and the star stands at 180 +
        // 20 = 200 degrees.
        _swing = (_swing + Clock.UnscaledDelta) % SwingTime;
        _star.Yaw = FaceOn + (SwingAngle * MathF.Sin(_swing / SwingTime * MathF.Tau));
    }

    /// <summary>
    /// Called from within the list of children in Build. It assigns its fields while it composes
    /// the arguments, so they are set once the panel is returned.
    /// </summary>
    private Panel MakeBenefits() => StageWindow.MakePanel(
        new Label(Texts.WhatItBrings, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(30, -26) },
        _left = new Label(Look.Value with { Size = 38, Weight = 800, Color = Look.Muted })
        {
            Anchor = Anchor.TopLeft, Position = new(30, -60), Size = new(130, 56), Wraps = false,
        },
        new Image(Icons.Get("next"))
        {
            Anchor = Anchor.TopLeft, Position = new(146, -60), Size = new(56), Color = Look.Good, StopsPointer = false,
        },
        _right = new Label(Look.Value with { Size = 62, Weight = 900 })
        {
            Anchor = Anchor.TopLeft, Position = new(214, -48), Size = new(120, 76), Wraps = false,
        },
        _previous = MakeArrow(-36 - Look.Touch, 180, SeePreviousLevel), _next = MakeArrow(-26, 0, SeeNextLevel),
        new VerticalLayout
        {
            Anchor = Anchor.TopEdge, Margins = new(30, 124, 30, 0), Spacing = -5, Children =
            [
                _funds = new StatRow(Texts.SilverAndTech), _upgrades = new StatRow(Texts.FasterUpgrades),
                _crates = new StatRow(Texts.FasterCrates), _customs = new StatRow(Texts.LongerPaint),
                _fuel = new StatRow(Texts.LessFuel),
            ],
        },
        _reward = new Panel(_gift)
        {
            Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 24), Height = 118, Children =
            [
                _crate = new ModelView { Anchor = Anchor.Left, Position = new(18, 0), Size = new(136, 100), Yaw = 200, Pitch = 14 },
                new VerticalLayout
                {
                    Anchor = Anchor.Fill, Margins = new(166, 0, 12, 0), Spacing = 2, Align = Anchor.Left, Stretch = false, Children =
                    [
                        _rewardName = new Label(Look.Strong with { Weight = 700 }) { Wraps = false },
                        _rewardNote = new Label(Look.Small) { Wraps = false },
                        _coupon = new Amount(size: 18),
                    ],
                },
            ],
        });

    /// <summary>
    /// Both arrows use the same icon, and the angle of 180 turns it round for the previous level.
    /// That arrow's offset includes the width of the other one, which keeps them 10 apart.
    /// </summary>
    private static Button MakeArrow(float x, float angle, Action step) => new(Look.Icon)
    {
        Anchor = Anchor.TopRight, Position = new(x, -54), Size = new(Look.Touch), Clicked = step,
        Children = [new Image(Icons.Get("next")) { Size = new(40), Angle = angle, StopsPointer = false }],
    };

    private void ShowTime(LocalProfile profile)
    {
        // A player who has never been VIP has no meaningful end date, so the chip gets null.
        _time.Until = profile.HasBeenVip ? profile.VipEndingDate : null;
        // While VIP runs, the words go with the time that is left. Afterwards they contain the
        // time since it ended, measured by the server's time and not the device's clock.
        _time.Words = profile.HasVip
            ? Ui.Texts.TimeLeft
            : Texts.RanOut.GetLocalized(Core.Helpers.Utils.FormatTimeSpanInText(App.ServerTime - profile.VipEndingDate));
        _star.Alpha = profile.HasVip ? 1 : 0.85f;
        _benefits.Active = profile.HasVip;
    }

    private void ShowPoints(LocalProfile profile, VipLevelData own, VipLevelData? next)
    {
        (_points.Text, _needed.Text) = ($"{profile.VipPoints:N0}", next == null
            ? Texts.HighestVip
            : Texts.PointsFor.GetLocalized($"{next.VipPointsNeeded:N0}", next.Title));
        // Measures the way from the own level to the next, not from zero: with levels at 100 and
        // 300 points, 150 points give 50 / 200 = 0.25. The lower limit of 1 prevents a division by
        // zero if both need the same points, and without a next level the meter is full.
        _meter.Value = next == null
            ? 1
            : (float)(profile.VipPoints - own.VipPointsNeeded) / Math.Max(1, next.VipPointsNeeded - own.VipPointsNeeded);
    }

    /// <summary>Shows the other level's benefits, and the difference to the player's own.</summary>
    private void ShowBenefits(VipLevelData own, VipLevelData other)
    {
        // The last level serves as the full scale of each row, so values stay comparable while the
        // player steps through the levels. This needs a list that isn't empty and has its
        // strongest level at the end.
        var best = App.GetVipLevels[^1];
        (_left.Text, _right.Text) = (own.Title, $"{other.VipLevel}");
        (_previous.Interactable, _next.Interactable) =
            (App.GetVipLevels.GetPrev(other) != null, App.GetVipLevels.GetNext(other) != null);
        Compare(_funds, static level => level.BattleRewardMultiplier);
        Compare(_upgrades, static level => level.UpgradeSpeedMultiplier);
        Compare(_crates, static level => level.ChestSpeedMultiplier);
        Compare(_customs, static level => level.CustomBonusTime);
        // The discount is a plain amount and not a multiplier, so it bypasses Compare and its
        // conversion to percent.
        _fuel.Show(
            other.EnergyDiscountPerBattle, other.EnergyDiscountPerBattle - own.EnergyDiscountPerBattle,
            Math.Max(1, best.EnergyDiscountPerBattle),
            static fuel => $"{fuel:0}");
        // Hides the row if even the last level gives no discount.
        _fuel.Active = best.EnergyDiscountPerBattle > 0;
        ShowGift(own, other);

        // With an own multiplier of 1.25 and another of 1.5, the row gets 50 as value and 25 as
        // difference; for a level below the own one the difference is negative. The scale is at
        // least 1, so it can't be zero when the last level brings no increase. Wording.Percent
        // gets a fraction, hence the division by 100.
        void Compare(StatRow row, Func<VipLevelData, float> read) => row.Show(
            Percent(read(other)), Percent(read(other)) - Percent(read(own)), Math.Max(1, Percent(read(best))),
            static percent => Wording.Percent(percent / 100), sign: "+");
    }

    /// <summary>Shows the crate and the coupon that the level rewards once.</summary>
    private void ShowGift(VipLevelData own, VipLevelData other)
    {
        // Becomes null if the level has no pack or the pack holds no crate. The whole reward panel
        // is then hidden, and with it the coupon, even if the level has one.
        var crate = App.Packs.Get(other.PackReward)?.ClaimablesFactories.OfType<ChestFactoryData>().FirstOrDefault()?.ChestData;
        _reward.Active = crate != null;
        if (crate == null)
            return;
        _crate.Model = Host.Get<ModelKit>().MakeCrate(crate.Design);
        _rewardName.Text = crate.Title;
        // The kind selects icon and text: a discount gets the coupon icon, any other kind the gold
        // one. For None the gold texts are still assigned, but the amount is inactive.
        var benefit = other.GetCouponBenefit(out var kind);
        (_coupon.Active, _coupon.Icon, _coupon.Text) = kind == VipLevelData.CouponReward.IapDiscount
            ? (true, Icons.Get("coupon"), Texts.DiscountCoupon.GetLocalized(benefit)) : (kind
                != VipLevelData.CouponReward.None, Icons.Get("gold"), Texts.GoldCoupon.GetLocalized(benefit));
        // Goes by the level alone: the own level and those below it count as taken.
        _rewardNote.Text = other.VipLevel <= own.VipLevel ? Ui.Texts.Taken : Texts.OnceOnReaching.GetLocalized(other.Title);
    }

    /// <summary>Increase by a multiplier, in whole percent.</summary>
    private static float Percent(float multiplier) => MathF.Round((multiplier - 1) * 100);

    /// <summary>
    /// Only resets the timer; OnFrame does the turning over the next 0.8 seconds. A call during a
    /// spin starts it again from the front.
    /// </summary>
    private void SpinOnce() => _spin = 0;
}
