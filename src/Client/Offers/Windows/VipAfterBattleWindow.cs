/*
 * Sets the rewards of a fought battle beside their VIP values and sells the cheapest VIP pack
 * below them. SetUp has to come first, since it stores the battle that Refresh reads; Show then
 * counts up the VIP column and brings in the star. Refresh turns the rewards into Lines, drops
 * those that VIP wouldn't change and gives the same list to both Columns, which differ in the
 * value they read from a Line. As in the other VIP offer, Print is followed by Accepted or
 * Declined, depending on _isBought.
 */
using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Offers.Windows;

/// <summary>Compares the last battle's rewards with those that VIP would have brought. Equal values are left out.</summary>
public sealed class VipAfterBattleWindow : ProfileWindow
{
    /// <summary>
    /// Delay between the start of the count and the star's appearance.
    /// </summary>
    private const float CountTime = 0.6f;

    private FoughtBattle? _battle;
    private bool _isBought;
    private OfferFrame _frame = null!;
    private Column _got = null!;
    private Column _vip = null!;
    private ModelView _star = null!;
    private Label _gold = null!;
    private PriceButton _buy = null!;
    private SubscriptionDetails _details = null!;

    /// <summary>The cheapest VIP pack.</summary>
    public static PackItemData.Item? Pack => StoreWindow.CheapestVip;

    /// <summary>
    /// Clears _isBought as well as storing the battle, so a purchase made in an earlier showing
    /// doesn't suppress this one's Declined.
    /// </summary>
    public void SetUp(FoughtBattle battle, bool isHeld)
    {
        (_battle, _isBought) = (battle, false);
        if (isHeld)
            HeldWindow.Hold(this);
        Report("Print");
        Refresh();
    }

    public override void Show()
    {
        base.Show();
        _vip.CountUp();
        // Hidden again at each showing, since the star is still active from the last one.
        _star.Active = false;
        After(CountTime, () => _star.Active = true);
    }

    public override void Back()
    {
        // A purchase has already reported Accepted by the time it closes the window.
        if (!_isBought)
            Report("Declined");
        base.Back();
    }

    protected override void Build()
    {
        Children =
        [
            _frame = new OfferFrame(this, Texts.SameBattle)
            {
                Actions = { Children = [_buy = new PriceButton("", Look.Premium) { Size = new(560, 104), Run = Buy }] },
                Terms = _details = new SubscriptionDetails(),
            },
        ];
        // The columns take the place of the frame's stage and contents.
        _frame.Stage.Margins = new(44, 148, 44, 152);
        _frame.Stage.Children =
        [
            _got = new Column(Texts.YouGot, Look.Plate, Look.Muted) { Anchor = Anchor.LeftEdge, Width = 548 },
            _vip = new Column(Texts.WithVip, Look.GoldPlate with { Border = 4, BorderColor = Look.Gold }, Look.Gold)
            {
                Anchor = Anchor.RightEdge, Width = 548,
            },
            _star = new ModelView { Size = new(270), Yaw = 180, Pitch = 0, Model = Host.Get<ModelKit>().MakeStar(new(0xF2B92E)) },
            _gold = new Label(Look.Strong with { Size = 26, Color = Look.Gold })
            {
                Anchor = Anchor.Bottom, Position = new(0, 36), Size = new(250, 76), Align = Anchor.Top,
            },
        ];
    }

    protected override void Refresh(LocalProfile profile)
    {
        // Without a battle from SetUp there is nothing to compare, so the columns stay untouched.
        if (_battle is not { Reward: var reward } battle)
            return;
        _frame.Note = Texts.BattleAt.GetLocalized(battle.Mode?.Title ?? "", battle.Map, $"{battle.Kills}");
        // Silver adds the currency and the packs on both sides: 900 + 100 against 1,350 + 150
        // shows 1,000 and 1,500. The order matters, because a Column shows the first three lines
        // that remain.
        List<Line> lines =
        [
            new("silver", Texts.Silver, reward.SoftCurrency + reward.SoftPacks, reward.SoftCurrencyPremium + reward.SoftPacksPremium),
            new("tech-points", Texts.TechPoints, reward.LocalTechPoints, reward.LocalTechPointsPremium),
            new("global-tech-points", Texts.GlobalTechPoints, reward.GlobalTechPoints, reward.GlobalTechPointsPremium),
        ];
        // A crate adds its waiting time if the prize succeeded and the delivery takes any time at
        // all. VIP divides the seconds by its multiplier and rounds up: 10,800 s at 1.5 becomes
        // 7,200 s, and 10 s at 4 becomes 3 s instead of 2.5.
        if (reward.Prize is { Succeeded: true, Chest.BaseStoreInfo.DeliveryTime: { Ticks: > 0 } wait })
            lines.Add(
                new(
                    "time", Texts.UntilCrate, (int)wait.TotalSeconds,
                    (int)Math.Ceiling(wait.TotalSeconds / profile.VipLevel.ChestSpeedMultiplier))
                {
                    IsTime = true,
                });
        // Also drops rewards that are 0 on both sides, which can make room for the crate's time,
        // the last line added.
        lines.RemoveAll(static line => line.Plain == line.Vip);
        // Both columns get the same filtered list, so each row on the left faces its counterpart
        // on the right.
        _got.Show(lines, static line => line.Plain);
        _vip.Show(lines, static line => line.Vip);
        // An inactive button keeps Buy from running without a pack, which its null-forgiving uses
        // of Pack rely on.
        _buy.Active = Pack != null;
        _details.Show(Pack);
        if (Pack is not { } pack)
            return;
        OfferPrice.Of(pack).Show(_buy);
        _buy.Verb = pack.OriginalTitle;
        // Cleared for a pack without gold, so that the text of an earlier pack doesn't remain.
        _gold.Text = pack.HardCurrencyReward > 0 ? Battle.Entry.Texts.VipGold.GetLocalized($"{pack.HardCurrencyReward:N0}") : "";
    }

    /// <summary>
    /// Reads Pack anew at the click instead of keeping the one that Refresh showed. _isBought is
    /// set before the window closes, so that Back doesn't report Declined.
    /// </summary>
    private Task Buy() => App.Store.Purchase(Pack!, "BattleEnd", App.Store.GetSellingCurrency(Pack!)).Then(_ =>
    {
        _isBought = true;
        Report("Accepted");
        BackIfOnTop();
    });

    private static void Report(string action) => Analytics.OfferEvent(action, "BattleEnd", "Subscription", forced: true, popupGroup: 0);

    /// <summary>Values of times are in seconds.</summary>
    private sealed record Line(string Icon, string Word, int Plain, int Vip)
    {
        public bool IsTime { get; init; }

        /// <summary>
        /// Takes the number as a parameter because Row hands this method to its Counter, which
        /// supplies the value to write.
        /// </summary>
        public string Format(long number) => IsTime ? Utils.FormatTimeSpanShorter(TimeSpan.FromSeconds(number)) : $"{number:N0}";
    }

    /// <summary>A heading with up to three rewards.</summary>
    private sealed class Column : Panel
    {
        private readonly RowList<Row> _rows;
        private readonly Color _ink;

        public Column(string heading, PanelStyle style, Color color) : base(style)
        {
            // The colour of the heading also decides that of the numbers: a gold heading gets ink
            // numbers, any other heading shares its colour with them.
            _ink = color == Look.Gold ? Look.Ink : color;
            Children =
            [
                new Label(heading, Look.Title with { Color = color }) { Anchor = Anchor.TopLeft, Position = new(40, -28), Wraps = false },
                _rows = new RowList<Row>(static () => new Row(), new VerticalLayout { Spacing = 6 })
                {
                    Anchor = Anchor.Fill, Margins = new(40, 88, 20, 12),
                },
            ];
        }

        /// <summary>
        /// The read function picks Plain or Vip, which lets one class serve both columns. Lines
        /// after the third are dropped, so with four differing lines the crate's time isn't shown.
        /// </summary>
        public void Show(List<Line> lines, Func<Line, int> read) =>
            _rows.Show(lines.Take(3).ToList(), (row, line) => row.Show(line, read(line), _ink));

        public void CountUp()
        {
            foreach (var row in _rows.Rows)
                row.Number.CountUp();
        }
    }

    private sealed class Row : Widget
    {
        private readonly Image _icon = new() { Anchor = Anchor.Left, Size = new(84), StopsPointer = false };
        private readonly Label _word = new(Look.Note) { Anchor = Anchor.BottomLeft, Position = new(122, 0), Wraps = false };

        public Row()
        {
            Height = 130;
            Children = [_icon, Number, _word];
        }

        public Counter Number { get; } = new(Look.Value with { Size = 76, Weight = 800 })
        {
            Anchor = Anchor.TopLeft, Position = new(122, -2), Wraps = false,
        };

        public void Show(Line line, int value, Color ink)
        {
            (_icon.Picture, _word.Text, Number.Color, Number.Format) = (Icons.Get(line.Icon), line.Word, ink, line.Format);
            // Set after Format, so that the value meets this line's format and a time isn't
            // written as a plain number.
            Number.Value = value;
        }
    }
}
