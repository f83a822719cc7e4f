/*
 * Builds the widget tree of the results window and wires the callbacks that lead out of it. Panels
 * that need nothing from the window are made with their fields; the others are made in Build,
 * because they need its methods or each other. Build leaves the window inactive and the offers
 * hidden. Show and Reveal later fill these widgets step by step, and whether _next and _home are
 * active then decides what a press does.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

public sealed partial class BattleResultsWindow
{
    private const float PanelWidth = 360;

    /// <summary>Placed between the statistics and the panels on the right, which must not cover the gun.</summary>
    private readonly ModelView _tank = new()
    {
        Size = new(740, 456), Position = new(-185, 68), Yaw = 58, Pitch = 10, StandsBelow = true, CastsShadow = true,
    };
    private readonly BattleOutcome _outcome = new();
    private readonly BattleFigures _figures = new() { Anchor = Anchor.TopLeft, Position = new(40, -262), Size = new(PanelWidth, 490) };
    private readonly BattleGains _gains = new() { Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(1356, 245) };
    private readonly WonCrate _crate = new() { Position = new(370, -70) };
    /// <summary>
    /// This offer and _dailyPacks have the same position. Reveal shows one of them at most, by
    /// HasVip, and neither when there is a crate.
    /// </summary>
    private readonly VipOffer _vipOffer = new() { Position = new(370, -12), Size = new(PanelWidth, 400), Active = false };
    private readonly BattleResultPack _dailyPacks = new() { Position = new(370, -12), Active = false };
    private readonly PellixPanel _otherGame = new();
    private readonly PiggyBankBattleReward _piggyBank = new() { Position = new(-90, -196) };

    /// <summary>The next tank that the player's silver can buy.</summary>
    private readonly NextTankLine _nextTank = new() { Position = new(-180, -202), StopsPointer = false, Active = false };
    private readonly RankUpWindow _promotion = new() { Active = false };
    private Image _ground = null!;
    /// <summary>
    /// Holds all but the background and the promotion, so that Celebrate can hide the results with
    /// one switch.
    /// </summary>
    private Widget _report = null!;
    private BattleDoubling _doubling = null!;
    private RankAndLevel _progress = null!;
    /// <summary>
    /// Active once the animations are over. GoTo reads this to choose between opening an offer and
    /// skipping.
    /// </summary>
    private MainButton _next = null!;
    /// <summary>
    /// Stays inactive for players without an account; GoOn then calls Continue instead of Again.
    /// </summary>
    private SmallButton _home = null!;

    protected override void Build()
    {
        Active = false;
        // The lambdas read GetVip and OpenPiggyBank at the press, so both may be assigned after
        // Build.
        _gains.VipPressed = () => GoTo(GetVip);
        _piggyBank.Clicked = () => GoTo(OpenPiggyBank);
        _vipOffer.Pressed = () => GetVip?.Invoke();
        // Must exist before _progress, whose constructor sets its Fitted callback and takes it in
        // as a child. That is why it isn't listed among the children below.
        _doubling = new BattleDoubling(this) { Counted = ShowOtherTimes };
        _progress = new RankAndLevel(_doubling) { Anchor = Anchor.TopRight, Position = new(-40, -262), Width = PanelWidth };
        Children =
        [
            _ground = new Image { Anchor = Anchor.Fill, Margins = new(-160, -90), Covers = true, StopsPointer = false },
            // The background is lit where the tank stands and dark behind the text.
            new Image(new("dusk/results") { PointsAhead = true })
            {
                Anchor = Anchor.Fill, Margins = new(-340, -210), KeepsShape = false, StopsPointer = false,
            },
            _report = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    // A touch anywhere skips the animations.
                    new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                    {
                        Anchor = Anchor.Fill, Margins = new(-400), Shines = false, Clicked = SkipAnimation,
                    },
                    _outcome, _tank, _crate, _nextTank, _piggyBank, _vipOffer, _dailyPacks, _otherGame, _figures, _progress, _gains,
                    _next = new MainButton(Texts.Continue) { Clicked = GoOn, ReadTime = 0.8 },
                    _home = new SmallButton(Texts.Home, Look.Quiet)
                    {
                        Anchor = Anchor.BottomRight, Position = new(-40, 216), Size = new(450, 66), Clicked = () => Continue?.Invoke(),
                    },
                ],
            },
            _promotion,
        ];
    }
}
