/*
 * Builds the widgets of the tower's entrance, fades its text in and turns the activity data and
 * the player's climb state into prizes, a timer and the main button's wording. Build fills the
 * widget fields that the other methods rely on. Refresh, in the other half of the class, stores
 * the state in _currentState and then calls ShowPrice, which reads it from there. _shown drives
 * the fade in OnFrame, and a click on the Touch layer ends both this fade and the camera's opening
 * on TowerStage.
 */
using Duskroll.Crates;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Events.Tower.FortuneTowerManager;

namespace Duskroll.Events.Tower.Windows;

public sealed partial class MineCleanWindow
{
    private const float Left = 80;

    /// <summary>Delay of the text's fade-in, in seconds.</summary>
    private const float WordsAfter = 0.8f;
    /// <summary>
    /// With the delay of 0.8 s the text is opaque after 1.2 s, the same moment at which
    /// TowerStage's opening ends.
    /// </summary>
    private const float WordsTime = 0.4f;

    /// <summary>
    /// The widget fields are null until Build has assigned them, so nothing may use them earlier.
    /// </summary>
    private ScreenFrame _frame = null!;
    private Widget _words = null!;
    private Widget _shine = null!;
    private TimeChip _time = null!;
    private MainButton _climb = null!;
    private RowList<Amount> _prizes = null!;
    /// <summary>
    /// Seconds since the window was enabled, in unscaled time. SkipOpening moves it to the end of
    /// the fade.
    /// </summary>
    private float _shown;

    /// <summary>
    /// The shade and the glows don't stop the pointer, so clicks on the free area are left to
    /// Touch.
    /// </summary>
    protected override void Build() => Children =
    [
        new Touch(SkipOpening) { Anchor = Anchor.Fill },
        new Image(new("dusk/shade") { PointsAhead = true })
        {
            Anchor = Anchor.Fill, Margins = new(-4, -4, -500, -4), KeepsShape = false, Alpha = 0.7f, StopsPointer = false,
        },
        // Glow around the top of the tower.
        _shine = new Widget
        {
            Anchor = Anchor.Fill, Children =
            [
                new Image(Icons.Get("glow"))
                {
                    Position = new(270, 350), Size = new(680), Color = Look.Gold.Fade(0.38f), StopsPointer = false,
                },
                new Image(Icons.Get("glow"))
                {
                    Position = new(280, -36), Size = new(400), Color = Look.Good.Fade(0.35f), StopsPointer = false,
                },
            ],
        },
        _frame = new ScreenFrame(this, Home.Texts.Events, Purse.Gold) { HasGround = false, HidesBelow = true },
        _words = new Widget
        {
            Anchor = Anchor.Fill, Children =
            [
                _time = new TimeChip { Anchor = Anchor.TopLeft, Position = new(Left, -172), Active = false },
                new Label(
                    Texts.FortuneTower, Look.Title with { Size = 112, Weight = 900, Spacing = 0, LineHeight = 0.95f, Shadow = new(0, 4) })
                {
                    Anchor = Anchor.TopLeft, Position = new(Left, -240), Size = new(700, 220),
                },
                new Label(Texts.About.GetLocalized($"{TopFloor}"), Look.Strong with { Size = 28, Weight = 400, Shadow = new(0, 2) })
                {
                    Anchor = Anchor.TopLeft, Position = new(Left, -474), Size = new(430, 80),
                },
                new Label(Texts.AtTheTop, Look.Caption with { Size = 20, Weight = 700, Color = Look.Gold })
                {
                    Anchor = Anchor.TopLeft, Position = new(Left, -580), Wraps = false,
                },
                new Panel(Look.GoldPlate)
                {
                    Anchor = Anchor.TopLeft, Position = new(Left, -620), Size = new(480, 104),
                    Children = [_prizes = new RowList<Amount>(
                        static () => new Amount(size: 38) { Spacing = 12 },
                        new HorizontalLayout { Spacing = 26, Align = Anchor.Centre, Stretch = false }) { Anchor = Anchor.Fill }],
                },
                new Mark(Texts.TopFloor, "best", Look.GoldPlate, Look.Gold) { Position = new(428, 348) },
                new Mark(Texts.SafeFloor, "shield", Look.GoodPlate, Look.Good) { Position = new(472, -37) },
            ],
        },
        _climb = new MainButton(Texts.Climb) { Anchor = Anchor.BottomLeft, Position = new(Left, 40), Run = StartSmallGame },
        new SmallButton(Texts.Rules)
        {
            Anchor = Anchor.BottomLeft, Position = new(550, 40), Size = new(170, 80),
            Clicked = static () => App.ScreenManager?.DescriptionPopUp.SetUp(Texts.FortuneTower, Texts.RulesText),
        },
    ];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Enabling the window again restarts the fade. The alpha is cleared here too, so that old
        // text isn't visible before the next OnFrame.
        _shown = 0;
        _words.Alpha = _shine.Alpha = 0;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _shown += Clock.UnscaledDelta;
        // The clamp holds the alpha at 0 during the delay and at 1 afterwards. At 1.0 s it is (1.0
        // - 0.8) / 0.4 = 0.5.
        _words.Alpha = _shine.Alpha = Maths.Clamp01((_shown - WordsAfter) / WordsTime);
    }

    private void SkipOpening()
    {
        // The next OnFrame gets full alpha from this value. A click after the opening changes
        // nothing visible, because the text is opaque by then.
        _shown = WordsAfter + WordsTime;
        TowerStage.Current?.SkipOpening();
    }

    private void ShowPrice(LocalProfile profile)
    {
        // A null state means that the profile has no tower data yet; the button then shows "…" and
        // a press on it requests the data.
        var (activity, state) = (App.ActivityData, _currentState);
        var prize = activity.fortuneTowerRewards?.finalRewards ?? new();
        // With no final rewards the list is empty and no row is filled, so prizes[0] below isn't
        // read. A later prize with the amount "5" reads "×5", one with "1" shows only its picture.
        List<BundleItem> prizes = [.. BundleItem.Of(prize)];
        // The first prize is named, the others only have their amounts.
        _prizes.Show(
            prizes,
            (row, thing) => (row.Icon, row.Text) =
                (thing.Picture, thing == prizes[0] ? thing.Name : thing.Amount == "1" ? "" : $"×{thing.Amount}"));
        var isSale = activity.IsFortuneTowerSaleActivity;
        _time.Words = isSale ? Texts.SaleUntil : Texts.FreeAgain;
        // A sale counts down to its end. Otherwise a used free climb counts down to the next
        // midnight of the server's clock, and an available one or an unknown state has no end
        // time.
        _time.Until = isSale ? Activity.StringToUTCDate(activity.fortuneTowerSaleActivity!.endDate)
            : state is { isFree: false } ? App.ServerTime.Date.AddDays(1)
            : null;
        (_climb.Style, _climb.Verb) = (MainButton.Amber, state is { isInTower: true } ? Texts.Continue : Texts.Climb);
        // The order of the tests matters. Too few battles outrank everything, null is ruled out
        // before the state's members are read, and a running climb comes before the free one, so
        // that its floor is shown. A price appears only when none of these apply.
        if (!CanEnterTower)
            (_climb.Style, _climb.Note) = (MainButton.Resting, Texts.OpensAfter.GetLocalized($"{BattlesNeeded - profile.Stats.Battles}"));
        else if (state == null)
            _climb.Note = "…";
        else if (state.isInTower)
            _climb.Note = Texts.OnFloor.GetLocalized($"{state.level}");
        else if (state.isFree)
            _climb.Note = Texts.FreeToday;
        else
            _climb.ShowPrice(Store.Currency.Hard, activity.FortuneTowerEntryFee, activity.fortuneTowerConfig?.entryFee);
    }

    /// <summary>Label that points at a floor of the tower.</summary>
    private sealed class Mark : Widget
    {
        private readonly Color _color;

        /// <summary>
        /// The pivot is the middle of the left edge, so Position is the point where the line drawn
        /// by Paint meets the plate.
        /// </summary>
        public Mark(string text, string icon, PanelStyle plate, Color color)
        {
            (_color, Size, Pivot) = (color, new(206, 42), new(0, 0.5f));
            Children =
            [
                new Panel(plate with { Cut = Look.CutSmall })
                {
                    Anchor = Anchor.Fill, StopsPointer = false, Children =
                    [
                        new Image(Icons.Get(icon))
                        {
                            Anchor = Anchor.Left, Position = new(8, 0), Size = new(32), Color = color, StopsPointer = false,
                        },
                        new Label(text, Look.Strong with { Size = 21 }) { Anchor = Anchor.Fill, Margins = new(46, 0, 8, 0), Wraps = false },
                    ],
                },
            ];
        }

        /// <summary>
        /// The line lies outside the widget's own rectangle: 62 units to the left of it, 2 thick
        /// and centred vertically. With the left edge at 428 it runs from 366 to 428.
        /// </summary>
        protected override void Paint(Painter painter) => painter.Fill(new(Rect.X - 62, Rect.Centre.Y - 1, 62, 2), _color);
    }

    /// <summary>Skips the opening animation when clicked.</summary>
    private sealed class Touch(Action touched) : Widget, IPointerClick
    {
        protected override bool IsSolid => true;

        public void OnPointerClick(PointerEvent pointer) => touched();
    }
}
