/*
 * Builds the orders screen and turns the state of an order into widgets. Build has to run first,
 * since it assigns the fields that the other methods use, and the tabs that Category reads.
 * ShowScore then fills the column at the left. For each step of the ladder, MakeMark creates the
 * piece on the line and MakeStep combines it with a tile for the free reward and one for the
 * second row. The state of a tile decides whether a click collects, leads to a purchase or just
 * shows the contents.
 */
using Duskroll.Career;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using Amount = Duskroll.Ui.Widgets.Amount;

namespace Duskroll.Events.Windows;

public sealed partial class MilitaryOrderWindow
{
    /// <summary>
    /// Delay of the first lock in view. Each lock after it waits NextSpring longer, so the third
    /// one opens at 0.3 + 2 * 0.05 = 0.4.
    /// </summary>
    private const float FirstSpring = 0.3f;
    private const float NextSpring = 0.05f;

    private TabBar _tabs = null!;
    private Counter _score = null!;
    private Label _today = null!;
    private Meter _todayMeter = null!;
    private TimeChip _time = null!;
    private Label _aimCaption = null!;
    private Label _aim = null!;
    private Amount _tokens = null!;
    private PriceButton _buy = null!;
    private Ladder _steps = null!;

    protected override void Build()
    {
        // The order of the tabs is fixed: Category takes index 0 for the service order and 1 for
        // the season's, and Refresh addresses both tabs by index.
        _tabs = TabBar.OfWords(new Tab(Texts.ServiceOrder), new Tab(Texts.SeasonOrder));
        (_tabs.Anchor, _tabs.Position, _tabs.Changed) = (Anchor.TopLeft, new(80, -138), _ => Refresh());
        Children =
        [
            new Image(new("dusk/stage"))
            {
                Anchor = Anchor.Fill, Margins = new(-4), KeepsShape = false, StopsPointer = false,
            },
            new ColumnShade(720),
            new ScreenFrame(this, Texts.Orders, Purse.Fuel, Purse.Silver, Purse.Gold) { HasGround = false },
            _tabs,
            new Image(Icons.Get("scores"))
            {
                Anchor = Anchor.TopLeft, Position = new(80, -242), Size = new(68), StopsPointer = false,
            },
            new HorizontalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(166, -224), Height = 100, Spacing = 18, Align = Anchor.BottomLeft,
                Stretch = false, Children =
                [
                    _score = new Counter(Look.Value with { Size = 78, Weight = 900, Shadow = new(0, 4) }) { Wraps = false },
                    new Label(Texts.Points, Look.Note) { Height = 52, Wraps = false },
                ],
            },
            new Label(Texts.TodaysPoints, Look.Note)
            {
                Anchor = Anchor.TopLeft, Position = new(80, -330), Size = new(200, 34), Wraps = false,
            },
            _today = new Label(Look.Strong with { Size = 24, Weight = 700 })
            {
                Anchor = Anchor.TopLeft, Position = new(200, -330), Size = new(270, 34), Align = Anchor.Right, Wraps = false,
            },
            _todayMeter = new Meter { Anchor = Anchor.TopLeft, Position = new(80, -368), Size = new(390, 12) },
            new HorizontalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(80, -396), Spacing = 16, Align = Anchor.Left, Stretch = false,
                Children =
                [
                    _time = new TimeChip { Words = Ui.Texts.TimeLeft },
                    new SmallButton(Texts.Rules) { Width = 120, Height = Look.Touch, Clicked = ShowDescription },
                ],
            },
            _aimCaption = new Label(Look.Caption with { Color = Look.AmberLight, Size = 20, Outline = 2, OutlineColor = Look.Night })
            {
                Anchor = Anchor.TopRight, Position = new(-80, -134), Size = new(700, 30), Align = Anchor.Right, Wraps = false,
            },
            _aim = new Label(Look.Title with { Size = 58, Weight = 900, Spacing = 0, Shadow = new(0, 4) })
            {
                Anchor = Anchor.TopRight, Position = new(-80, -160), Size = new(700, 76), Align = Anchor.Right, Wraps = false,
            },
            _tokens = new Amount(Icons.Get("military-token"), size: 28)
            {
                Anchor = Anchor.TopRight, Position = new(-80, -250), Outline = 2,
            },
            new Label(Texts.FreeRow, Look.Title with { Size = 24 })
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 372), Size = new(185, 34), Wraps = false,
            },
            new Label(Texts.ForEveryone, Look.Small)
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 346), Size = new(185, 28), Wraps = false,
            },
            new Label(Texts.FullPay, Look.Title with { Size = 24, Color = Look.Gold })
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 166), Size = new(185, 34), Wraps = false,
            },
            _buy = new PriceButton("", Look.Premium)
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 94), Size = new(178, 66), Clicked = OpenExtra,
            },
            _steps = new Ladder(196) { Anchor = Anchor.BottomEdge, Margins = new(230, 0, 0, 60), Height = 386 },
        ];
    }

    /// <summary>Animates the locks of the second row after its purchase, from left to right.</summary>
    private void SpringOpen()
    {
        // Scrolling moves the content to the left, so its negated position divided by the width of
        // a step gives the first step in view: -588 with steps 196 wide gives 3. Locks before it
        // are left out, so that the player doesn't wait for delays spent out of sight.
        var first = (int)(-_steps.Content.Position.X / _steps.StepWidth);
        for (var i = first; i < _steps.Steps.Count; i++)
            _steps.Steps[i].Below.SpringOpen(FirstSpring + ((i - first) * NextSpring));
    }

    private void ShowScore(MilitaryMerit merit, Metagame.MilitaryMeritConfig config)
    {
        _score.Value = merit.totalScores;
        var isFull = merit.dailyScore >= config.dailyLimit;
        // At the limit a text replaces the numbers, and the meter changes its color with it. The
        // divisor of the meter is at least 1, so a limit of 0 doesn't divide by zero.
        _today.Text = isFull ? Texts.FullForToday : $"{merit.dailyScore} / {config.dailyLimit}";
        (_todayMeter.Value, _todayMeter.Color) = ((float)merit.dailyScore / Math.Max(1, config.dailyLimit), isFull ? Look.Good : null);
        _time.Until = merit.endDate;
        var pack = HighMilitaryWindow.PackOf(Category);
        // PackOf is called without gear, so this button only ever sells the second row. It
        // disappears once that row is owned, or when the store has no pack for it.
        _buy.Active = !merit.hasExtraRewards && pack != null;
        if (pack != null)
            _buy.ShowPrice(Store.Currency.Hard, App.Store.GetPrice(pack.CreatePackItem()));
    }

    /// <summary>Creates a step of the ladder: the free reward above the line, that of the second row below.</summary>
    private Ladder.Step MakeStep(MilitaryMerit merit, Metagame.MilitaryMeritContent step, Widget mark, bool isNext, bool isHeldBack)
    {
        // Passed means enough points, reached also means that missing gear doesn't hold the step
        // back. With 500 points, a step at 400 that needs gear is passed but not reached.
        var isPassed = merit.totalScores >= step.target;
        var isReached = isPassed && !isHeldBack;
        var (isClaimed, isExtraClaimed) = (IsClaimed(merit, step), IsExtraClaimed(merit, step));
        // The first case that fits wins. A passed step that is held back is neither ready nor
        // next, so it ends up as Coming.
        var above = new RewardTile(BundleFace.Of(step.rewards))
        {
            State = isClaimed ? RewardTile.Stage.Taken
                : isReached ? RewardTile.Stage.Ready
                : isNext ? RewardTile.Stage.Next
                : RewardTile.Stage.Coming,
        };
        // Ownership is checked before progress: without the second row its tile is locked even on
        // a reached step.
        var below = new RewardTile(BundleFace.Of(step.extraRewards))
        {
            State = isExtraClaimed ? RewardTile.Stage.Taken : !merit.hasExtraRewards ? RewardTile.Stage.Locked
                : isReached ? RewardTile.Stage.Ready
                : RewardTile.Stage.Coming,
        };
        // One click collects both rows when the second is owned and not yet collected on this
        // step, otherwise just the free reward. A tile that isn't ready leads to the gear if that
        // is what's missing, or shows its contents.
        if (above.State == RewardTile.Stage.Ready)
            above.Run = () => Claim(step, merit.hasExtraRewards && !isExtraClaimed ? "all" : "base");
        else
            above.Clicked = isPassed && isHeldBack ? OpenGear : () => RewardShowWindow.Open(step.rewards ?? new());
        // The counterpart of the case above: "all" while the free reward is still waiting, "extra"
        // once it has been collected. A locked tile on a reached step offers the second row. On a
        // passed step that is held back the gear is offered first.
        if (below.State == RewardTile.Stage.Ready)
            below.Run = () => Claim(step, isClaimed ? "extra" : "all");
        else if (isReached && below.State == RewardTile.Stage.Locked)
            below.Clicked = OpenExtra;
        else
            below.Clicked = isPassed && isHeldBack ? OpenGear : () => RewardShowWindow.Open(step.extraRewards ?? new());
        // The lower tile goes before the upper one. Swapped, SpringOpen would animate the free
        // row.
        return new(mark, "", "", below, above);
    }

    /// <summary>Creates what is on the line: the step's target, or a button to buy points or gear.</summary>
    private Widget MakeMark(
        MilitaryMerit merit, Metagame.MilitaryMerit pass, Metagame.MilitaryMeritContent step, bool isFirstHeldBack, bool canBuy)
    {
        // Comes before the price for points, so the first step held back sells gear even in the
        // days when points are for sale. Without a pack for gear it gets the same mark as the
        // other steps.
        if (isFirstHeldBack && HighMilitaryWindow.PackOf(Season, isGear: true) is { } gear)
        {
            var button = new PriceButton("", Look.Premium) { Size = new(112, 48), Clicked = OpenGear };
            button.ShowPrice(Store.Currency.Hard, App.Store.GetPrice(gear.CreatePackItem()));
            return button;
        }
        // A passed step keeps its plain mark, since there are no points left to buy for it.
        var isPassed = merit.totalScores >= step.target;
        return canBuy && !isPassed ? MakePrice(merit, pass, step) : new LadderMark($"{step.target:N0}", isPassed);
    }

    /// <summary>Creates a button that buys the points missing for a step. Only offered in the last days of a season.</summary>
    private PriceButton MakePrice(MilitaryMerit merit, Metagame.MilitaryMerit pass, Metagame.MilitaryMeritContent step)
    {
        // The difference is above 0, because MakeMark only calls this for steps that haven't been
        // passed: 1,300 points and a target of 1,500 leave 200 to pay for.
        var cost = pass.PriceOf(step.target - merit.totalScores);
        // The handler keeps the order, target and cost from the moment of creation, so the player
        // is asked for the price that the button shows.
        var button = new PriceButton("", Look.Premium) { Size = new(112, 48), Run = () => BuyScore(pass.category, step.target, cost) };
        button.ShowPrice(Store.Currency.Hard, cost);
        return button;
    }
}
