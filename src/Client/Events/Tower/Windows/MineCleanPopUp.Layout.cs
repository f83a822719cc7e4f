/*
 * Builds the widgets of the climb's window and keeps them in step with its state. Build creates
 * the tree once and connects the buttons to the routines that talk to the server. ShowSteps
 * derives texts, visibility and the main button's action from _currentTowerState and _isMoving, so
 * a change to either reaches the buttons only with the next call. OnFrame drives what depends on
 * time or input: the hints, the fireworks and the clock. The nested classes are the panels and
 * buttons used only here.
 */
using System.Globalization;
using Duskroll.Core.Languages;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Tower.Windows;

public sealed partial class MineCleanPopUp
{
    /// <summary>
    /// Width of the column on the right. The pairs below the cards fill it exactly: 462 + 16
    /// between them + 472 = 950.
    /// </summary>
    private const float CardsWidth = 950;

    private static readonly ButtonStyle _leaveStyle = new(Look.GoodPlate with { Cut = Look.CutLarge }, new(0xA9DC7C));
    private static readonly PanelStyle _stakePlate = Look.Plate with { BorderColor = Look.Bad };

    private readonly FloorStrip _floors = new() { Anchor = Anchor.TopLeft, Position = new(40, -150) };
    private readonly FoundThings _found = new() { Anchor = Anchor.Fill, Margins = new(172, 28, 16, 24) };
    /// <summary>
    /// Has no fixed position: it is moved to the middle of the picked card just before it plays.
    /// </summary>
    private readonly Burst _sparks = new()
    {
        Anchor = Anchor.TopLeft, Color = Look.Gold, Sizes = new(10, 30), Speed = new(300, 900), Life = 0.7f,
    };
    private readonly Burst[] _fireworks = [MakeRocket(Look.Gold), MakeRocket(Look.Good), MakeRocket(Look.Ally)];
    /// <summary>
    /// Takes the place of the cards when the climb is done. Three prizes fit: 3 × 300 + 2 × 20 =
    /// 940 of 950.
    /// </summary>
    private readonly RowList<TopPrize> _prizes = new(static () => new TopPrize(), new HorizontalLayout { Spacing = 20, Stretch = false })
    {
        Anchor = Anchor.TopLeft, Position = new(0, -350), Size = new(CardsWidth, TopPrize.Side), Active = false,
    };
    /// <summary>
    /// This and the other fields set to null! are assigned inside Build, so nothing may use them
    /// before it has run.
    /// </summary>
    private CardWindow _cards = null!;
    private ScreenFrame _frame = null!;
    private Label _title = null!;
    private Label _note = null!;
    private Label _clock = null!;
    private FloorNote _safeFloor = null!;
    private FloorNote _topFloor = null!;
    private WayOn _video = null!;
    private WayOn _giveUp = null!;
    private Panel _plate = null!;
    private Label _caption = null!;
    private SmallButton _show = null!;
    private MainButton _next = null!;
    private Label _hint = null!;
    private Panel _hintPlate = null!;
    /// <summary>
    /// Minutes since the start of the calendar, not the minute of the hour. Zero makes the first
    /// frame write the clock.
    /// </summary>
    private long _shownMinute;
    /// <summary>
    /// Unscaled time of the next launch. Zero lets the first rocket start as soon as the prizes
    /// appear.
    /// </summary>
    private double _nextRocket;
    private int _rocket;

    /// <summary>
    /// The two floor notes and the two choices after a mine lie at nearly the same height, as do
    /// the cards and the prizes. They would overlap, so ShowSteps and DealCards switch between
    /// them.
    /// </summary>
    protected override void Build() => Children =
    [
        // Background of the panels.
        new Panel(new PanelStyle(new Color(0x1E1A22).Fade(0), new Color(0x12161B).Fade(0.9f)))
        {
            Anchor = Anchor.BottomEdge, Margins = new(-4), Height = 330, StopsPointer = false,
        },
        new Image(new("dusk/side") { PointsAhead = true })
        {
            Anchor = Anchor.RightEdge, Margins = new(0, -4), Position = new(4, 0), Width = 1180, KeepsShape = false, StopsPointer = false,
        },
        _frame = new ScreenFrame(this, Texts.FortuneTower, Purse.Gold) { HasGround = false, HidesBelow = true },
        _clock = new Label(Look.Small)
        {
            Anchor = Anchor.TopRight, Position = new(-28, -124), Size = new(240, 26), Align = Anchor.Right, Wraps = false,
        },
        _floors, .. _fireworks,
        // Keeps its distance to the tower at any window width.
        new Widget
        {
            Anchor = Anchor.TopRight, Position = new(-40, 0), Size = new(CardsWidth, 800), Children =
            [
                _title = new Label(Look.Title with { Size = 92, Weight = 900, Spacing = 0, Shadow = new(0, 4) })
                {
                    Anchor = Anchor.TopLeft, Position = new(-4, -152), Size = new(960, 112), Wraps = false,
                },
                _note = new Label(Look.Strong with { Size = 26, Weight = 400 })
                {
                    Anchor = Anchor.TopLeft, Position = new(0, -266), Size = new(CardsWidth, 40), Wraps = false,
                },
                _cards = new CardWindow
                {
                    Anchor = Anchor.TopLeft, Position = new(0, -350), Size = new(CardsWidth, TowerCard.CardHeight), Chosen = TurnCard,
                },
                _prizes, _sparks,
                _safeFloor = new FloorNote("shield", Look.Good, Texts.NoMineThere) { Position = new(0, -670), Size = new(462, 96) },
                _topFloor = new FloorNote("best", Look.Gold, "") { Size = new(472, 96) },
                _video = new WayOn(Look.Claim, Texts.GoOnForFree, Texts.WatchOnce, "video")
                {
                    Anchor = Anchor.TopLeft, Position = new(0, -664), Size = new(462, 104), Run = RecoverWithAD,
                },
                _giveUp = new WayOn(Look.Plain, Texts.GiveUp, Texts.YouLoseIt)
                {
                    Anchor = Anchor.TopRight, Position = new(0, -664), Size = new(472, 104), Run = GiveUp,
                },
            ],
        },
        _plate = new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(1356, 184), Children =
            [
                _caption = new Label(Look.Caption with { Weight = 700 })
                {
                    Anchor = Anchor.TopLeft, Position = new(26, -26), Size = new(118, 56),
                },
                _show = new SmallButton(Texts.Show)
                {
                    Anchor = Anchor.BottomLeft, Position = new(24, 26), Size = new(124, 56), Clicked = ShowRewardDisplayWindow,
                },
                _found,
            ],
        },
        _next = new MainButton(Texts.Leave, _leaveStyle),
        _hintPlate = new Panel(Look.ChosenPlate)
        {
            Anchor = Anchor.Right, StopsPointer = false, Active = false,
            Children = [_hint = new Label(Look.Strong) { Anchor = Anchor.Fill, Margins = new(28, 12), Align = Anchor.Centre }],
        },
    ];

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_hintPlate.Active && Host.Get<Devices>().IsAnythingPressed)
            ChangeGuideIndex();
        // The prizes are active only on a finished tower, so they also serve as the switch for the
        // fireworks.
        if (_prizes.Active && Clock.UnscaledTime >= _nextRocket)
            FireRocket();
        var time = App.ServerTime.ToWallClock();
        // Leaves the text alone until the minute changes. Work needed on every frame must go above
        // this return.
        if (time.Ticks / TimeSpan.TicksPerMinute is var minute && minute == _shownMinute)
            return;
        _shownMinute = minute;
        _clock.Text = time.ToString($"{Wording.DayForm()} HH:mm", CultureInfo.CurrentCulture);
    }

    /// <summary>Launches a firework at a random place, repeatedly while the finished tower is shown.</summary>
    private void FireRocket()
    {
        // Takes the three bursts in turn, 0, 1, 2, 0, so that one is not restarted while the
        // previous launch is still spreading.
        var rocket = _fireworks[_rocket++ % _fireworks.Length];
        rocket.Position = new(Host.Random.Range(-860, -160), Host.Random.Range(200, 420));
        rocket.Play(80);
        _nextRocket = Clock.UnscaledTime + Host.Random.Range(0.35f, 0.9f);
    }

    private static Burst MakeRocket(Color color) =>
        new() { Color = color, Sizes = new(14, 48), Speed = new(300, 1300), Gravity = 500, Life = 1.5f };

    /// <summary>Updates the texts and buttons for the state of the climb.</summary>
    private void ShowSteps()
    {
        // There is no state before the first answer or after the window is dismissed; the widgets
        // then stay as they are.
        if (_currentTowerState is not { } state)
            return;
        // During an animation neither ending counts yet, although the state may already hold it.
        // The title and note are also left alone then, so the texts set by the running routine
        // survive the calls it makes to this method.
        var (isDead, isDone) = (IsDead && !_isMoving, IsDone && !_isMoving);
        // Also true when there are no cards at all.
        var isSafe = state.currentRewards?.Exists(static card => card.death) != true;
        if (isDead)
            (_title.Text, _note.Text) = (Texts.AMine, Texts.RepairOrLose);
        else if (isDone)
            (_title.Text, _note.Text) = (Texts.AtTheVeryTop, Texts.NobodyHigher);
        else if (!_isMoving)
            (_title.Text, _note.Text) = (Texts.Floor.GetLocalized($"{state.level}"), isSafe ? Texts.AllAreGood : Texts.OneIsAMine);
        // Finds the nearest safe floor above; from floor 6 with safe floors 5 and 10 it is 10. The
        // second argument of Range is a count, so the search can pass the top; the check against
        // TopFloor hides the note then, and also when nothing is found. The top floor's note reads
        // _safeFloor.Active for its position, so that must be set first: it stands at 478 beside
        // the other note, or at 0 alone.
        var nextSafe = Enumerable.Range(state.level + 1, TopFloor).FirstOrDefault(
            static floor => App.ActivityData.fortuneTowerConfig?.IsRich(floor) == true, TopFloor);
        (_safeFloor.Title, _safeFloor.Active, _topFloor.Active) =
            (Texts.SafeOn.GetLocalized($"{nextSafe}"), !isDead && !isDone && nextSafe < TopFloor, !isDead && !isDone);
        (_topFloor.Title, _topFloor.Position) = (Texts.TopFloor, new(_safeFloor.Active ? 478 : 0, -670));
        _topFloor.Things = App.ActivityData.fortuneTowerRewards?.finalRewards;
        // Fills the prizes only on the change to a finished tower. It must come before Active is
        // set below, or the list would never be filled.
        if (isDone && !_prizes.Active)
            _prizes.Show(
                [.. BundleItem.Of(App.ActivityData.fortuneTowerRewards?.finalRewards ?? new())],
                static (prize, thing) => prize.SetUp(thing));
        _prizes.Active = isDone;
        // Video is null after a second mine in the same climb, so the offer appears for the first
        // one only.
        _video.Active = isDead && Video != null;
        _giveUp.Active = isDead;
        // Without the video the button takes the whole width. It reads _video.Active, so it must
        // follow that line.
        _giveUp.Width = _video.Active ? 472 : CardsWidth;
        (_plate.Style, _caption.Text, _caption.Color) = isDead
            ? (_stakePlate, Texts.AtStake, new(0xFF9C96))
            : (Look.Plate, Texts.YoursSoFar, Look.Muted);
        // One button serves both cases: after a mine it repairs for gold, otherwise it leaves with
        // the rewards. Style, verb, action and price or note must change together.
        if (isDead)
        {
            (_next.Style, _next.Verb, _next.Run) = (MainButton.Gold, Texts.GoOn, Recover);
            _next.ShowPrice(Store.Currency.Hard, Cost, App.ActivityData.GetFullDeathCost(FormerDeaths));
        }
        else
        {
            (_next.Style, _next.Verb, _next.Run) = (isDone ? MainButton.Claim : _leaveStyle, isDone ? Texts.TakeItAll : Texts.Leave, Leave);
            // On the first floor nothing has been won, and Leave abandons the climb there, so
            // nothing is promised.
            _next.Note = state.level > 1 && !isDone ? Texts.AndKeepIt : "";
        }
        _show.Interactable = HasFound;
        _next.Interactable = !_isMoving;
        _next.Alpha = _isMoving ? 0.5f : 1;
    }

    private void ShowRewardDisplayWindow()
    {
        // The check also guarantees that the state and its rewards are not null in the next line.
        if (HasFound)
            RewardShowWindow.Open(_currentTowerState!.totalRewards!);
    }

    private void ShowGuide()
    {
        // Saved before the first hint appears, so the guide is not repeated even if the window
        // closes halfway.
        Preferences.Set(GuideKey, 1);
        // ChangeGuideIndex counts up first, so -1 leads to hint 0.
        _guideIndex = -1;
        ChangeGuideIndex();
    }

    /// <summary>Shows the next of two hints: on the cards, then on the way out. Any press closes each, and has its usual effect.</summary>
    private void ChangeGuideIndex()
    {
        _guideIndex++;
        // Index 0 and 1 are the hints; 2 hides the plate, and the text and place set below are
        // then not seen.
        _hintPlate.Active = _guideIndex < 2;
        _hint.Text = _guideIndex == 0 ? Texts.HintCards : Texts.HintLeave;
        // Either covers the chips completely, or fits between them and the exit.
        (_hintPlate.Position, _hintPlate.Size) = _guideIndex == 0
            ? (new Vector2(-38, -178), new Vector2(954, 108))
            : (new Vector2(-38, -284), new Vector2(720, 76));
    }

    /// <summary>A special floor above, with its rewards.</summary>
    private sealed class FloorNote : Panel
    {
        private readonly Label _title = new(Look.Strong with { Weight = 700 })
        {
            Anchor = Anchor.TopEdge, Margins = new(88, 14, 12, 0), Height = 36, Wraps = false,
        };
        private readonly Label _note;
        /// <summary>
        /// The width of 190 holds three pictures: 3 × 58 + 2 × 4 = 182.
        /// </summary>
        private readonly RowList<Image> _things;

        /// <summary>
        /// The note passed here stays only if Things is not set, as on the safe floor. Setting
        /// Things replaces it.
        /// </summary>
        public FloorNote(string icon, Color color, string note) : base(Look.Field with { Cut = Look.Cut })
        {
            Anchor = Anchor.TopLeft;
            Children =
            [
                new Image(Icons.Get(icon))
                {
                    Anchor = Anchor.Left, Position = new(20, 0), Size = new(50), Color = color, StopsPointer = false,
                },
                _title, _note = new Label(note, Look.Small)
                {
                    Anchor = Anchor.BottomEdge, Margins = new(88, 0, 12, 14), Height = 28, Wraps = false,
                },
                _things = new RowList<Image>(static () => new Image { Size = new(58), StopsPointer = false }, new HorizontalLayout
                {
                    Spacing = 4, Align = Anchor.Right, Stretch = false,
                }) { Anchor = Anchor.RightEdge, Margins = new(0, 0), Position = new(-16, 0), Width = 190 },
            ];
        }

        public string Title
        {
            set => _title.Text = value;
        }

        /// <summary>The floor's rewards; the first one is also named.</summary>
        public Players.Records.Email.Annex? Things
        {
            set
            {
                // Null gives an empty list and a blank note. Each picture takes 58 + 4 = 62, so
                // two of them give the texts a right margin of 24 + 124 = 148.
                List<BundleItem> things = [.. BundleItem.Of(value ?? new())];
                _note.Text = things.FirstOrDefault()?.Name ?? "";
                _things.Show(things, static (image, thing) => image.Picture = thing.Picture);
                // Both lines of text end before the pictures.
                var right = 24 + (things.Count * 62);
                (_title.Margins, _note.Margins) = (new(88, 14, right, 0), new(88, 0, right, 14));
            }
        }
    }

    /// <summary>A reward of the top floor, shown large.</summary>
    private sealed class TopPrize : Panel
    {
        /// <summary>
        /// Also the height of the row that holds the prizes.
        /// </summary>
        public const float Side = 268;

        private readonly Image _picture = new() { Position = new(0, 26), Size = new(150), StopsPointer = false };
        private readonly Label _name = new(Look.Strong with { Size = 27, Weight = 800, Color = Look.Gold })
        {
            Anchor = Anchor.BottomEdge, Margins = new(12, 0, 12, 20), Height = 42, Align = Anchor.Centre, Wraps = false,
        };

        public TopPrize() : base(Look.GoldPlate with { Shadow = 18 })
        {
            Size = new(300, Side);
            // The glow comes first in the list so that it lies behind the picture.
            Children = [new Image(Icons.Get("glow"))
            {
                Position = new(0, 26), Size = new(250), Color = Look.Gold.Fade(0.35f), StopsPointer = false,
            }, _picture, _name];
        }

        public void SetUp(BundleItem thing) => (_picture.Picture, _name.Text) = (thing.Picture, $"{thing.Name} ×{thing.Amount}");
    }

    /// <summary>A choice after hitting a mine, with its consequence.</summary>
    private sealed class WayOn : WaitButton
    {
        /// <summary>
        /// The base button gets an empty text because the two labels here replace it.
        /// </summary>
        public WayOn(ButtonStyle style, string title, string note, string? icon = null) : base("", style)
        {
            // With an icon the text starts at 92, which is 24 + 52 for the icon and a gap of 16;
            // without one it is centred.
            var (left, align) = icon == null ? (16, Anchor.Centre) : (92, Anchor.Left);
            Children =
            [
                new Image(icon == null ? null : Icons.Get(icon))
                {
                    Anchor = Anchor.Left, Position = new(24, 0), Size = new(52), Color = style.Text, StopsPointer = false,
                    Active = icon != null,
                },
                new Label(title, Look.Strong with { Size = 29, Weight = 800, Color = style.Text })
                {
                    Anchor = Anchor.TopEdge, Margins = new(left, 14, 16, 0), Height = 42, Align = align, Wraps = false,
                },
                new Label(note, Look.Small with { Size = 20, Weight = 500, Color = style.Text })
                {
                    Anchor = Anchor.BottomEdge, Margins = new(left, 0, 16, 16), Height = 28, Align = align, Wraps = false,
                },
            ];
        }
    }
}
