/*
 * Builds the stage on which crates open: background, rays, crate, card grid, gain counters and a
 * panel for special prizes. Build makes the tree and sends Escape and the continue button to GoOn;
 * the opening routines then switch the parts on, and ClearStage and Forget switch them off.
 * MakeSpecialPanel also creates _specialMotion, whose clips AnimateCards' helpers play by name.
 * Each Gain waits hidden until Leap sends it from the crate to its own place, which it then moves
 * to frame by frame.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

public sealed partial class ChestOpeningView
{
    /// <summary>
    /// The share of the height above the edge between the two background panels. They meet at 1 -
    /// 0.7 = 0.3 from the bottom, where neither has an outer margin.
    /// </summary>
    private const float Horizon = 0.7f;

    private static readonly TextStyle _headline =
        Look.Title with { Size = 50, Weight = 900, Spacing = 6, Color = Look.Gold, Align = TextAlign.Centre, Shadow = new(0, 4) };

    /// <summary>
    /// ArrangeStage changes the height for each crate and announces the number of cards before they
    /// arrive.
    /// </summary>
    private readonly CardGrid _cardGrid = new()
    {
        Anchor = Anchor.Top, Position = new(0, -124), Size = new(1720, 440), StartsInMiddle = true, LongestRow = MaxCardsInRow,
    };
    /// <summary>
    /// Also the starting point for the flying cards and the gain counters.
    /// </summary>
    private readonly ChestOpener _chestOpener = new() { Anchor = Anchor.Bottom, Position = new(0, 62), Size = new(330, 300) };
    private readonly Rays _rays = new() { Position = new(0, -240), Size = new(4400) };
    private readonly Gain _soft = new("silver-heap", Texts.Silver)
    {
        Anchor = Anchor.BottomLeft, Position = new(250, 140), Size = new(420, 150),
    };
    private readonly Gain _hard = new("gold", Texts.Gold) { Anchor = Anchor.BottomRight, Position = new(-390, 140), Size = new(230, 130) };
    private readonly Gain _energy = new("fuel", Texts.Fuel)
    {
        Anchor = Anchor.BottomRight, Position = new(-130, 140), Size = new(240, 130),
    };
    private readonly FlashFeedback _flash = new() { Color = new(0xFFF1CF), Time = 0.45f };
    /// <summary>
    /// Takes turns with _specialPicture: a prize that has ShowOn uses the model, others the
    /// picture.
    /// </summary>
    private readonly ModelView _specialModel = new() { Size = new(900, 460), Spin = 24 };
    private readonly Image _specialPicture = new() { Size = new(360), StopsPointer = false };
    private AnimationPlayer _specialMotion = null!;
    private Label _title = null!;
    private Label _number = null!;
    private Label _newItemText = null!;
    private Label _specialName = null!;
    private Widget _specialPanel = null!;
    private Button _clickCloseTitle = null!;

    /// <summary>
    /// Forget hides and AnimateCards launches what is listed here; a new counter must be added both
    /// here and to the children in Build.
    /// </summary>
    private IEnumerable<Gain> Gains => [_soft, _hard, _energy];

    protected override void Build()
    {
        // The window's own escape is off, so that Escape goes through GoOn and its _canGoOn check,
        // like a click.
        AllowEscape = false;
        Components.Add(new EscapeHandler { EscapePressed = GoOn });
        Children =
        [
            new Panel(new PanelStyle(new(0x10161D), new(0x2B2531)))
            {
                Anchor = new(new(0, 1 - Horizon), Vector2.One), Margins = new(-300, -300, -300, 0), StopsPointer = false,
            },
            new Panel(new PanelStyle(new(0x1B1C21), new(0x0B0E11)))
            {
                Anchor = new(Vector2.Zero, new(1, 1 - Horizon)), Margins = new(-300, 0, -300, -300), StopsPointer = false,
            },
            _rays,
            _chestOpener,
            _soft, _hard, _energy,
            _title = new Label(_headline) { Anchor = Anchor.Top, Position = new(0, -38), Wraps = false },
            _number = new Label(Look.Caption with { Size = 20, Align = TextAlign.Centre })
            {
                Anchor = Anchor.Top, Position = new(0, -78), Wraps = false,
            },
            _cardGrid,
            _specialPanel = MakeSpecialPanel(),
            _clickCloseTitle = new Button(_clear)
            {
                Anchor = Anchor.Bottom, Position = new(0, 2), Size = new(500, 56), Clicked = GoOn, TakesEnter = true,
                Children = [new Label(Texts.TouchToGoOn, Look.Small) { Anchor = Anchor.Fill, Align = Anchor.Centre }],
            },
            _flash,
        ];
    }

    /// <summary>
    /// Has no visible background, so the continue button looks like plain text.
    /// </summary>
    private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Muted);

    /// <summary>
    /// The panel is returned active. Forget, which ShowChestView calls before it appends the
    /// window, hides it through ClearStage.
    /// </summary>
    private Widget MakeSpecialPanel()
    {
        var stage = new Widget { Anchor = Anchor.Fill };
        stage.Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.86f))) { Anchor = Anchor.Fill, Margins = new(-300), StopsPointer = false },
            new Rays { Position = new(0, 20), Size = new(4000) },
            new Image(Icons.Get("glow"))
            {
                Position = new(0, 20), Size = new(1100, 700), KeepsShape = false, Color = Look.Amber.Fade(0.35f), StopsPointer = false,
            },
            _newItemText = new Label(_headline with { Size = 64 }) { Position = new(0, 330), Wraps = false },
            _specialModel, _specialPicture,
            _specialName = new Label(Look.Title with { Size = 46, Align = TextAlign.Centre }) { Position = new(0, -290), Wraps = false },
        ];
        // "Come" grows the prize from 0.3 to 1.08 in 0.22 s and settles at 1 by 0.34 s. It zooms
        // both the model and the picture, so it needn't know which is shown. The clip names must
        // match the Play calls.
        stage.Components.Add(_specialMotion = new AnimationPlayer
        {
            Clips =
            {
                new("Come")
                {
                    { Curve.Smooth((0, 0.3f), (0.22f, 1.08f), (0.34f, 1)), zoom => _specialModel.Zoom = _specialPicture.Zoom = zoom },
                    { Curve.Ease(0, 1, 0.2f), alpha => stage.Alpha = alpha },
                },
                new("FadeOut") { { Curve.Ease(1, 0, 0.6f), alpha => stage.Alpha = alpha } },
            },
        });
        return stage;
    }

    /// <summary>Shows which of several crates is open, and makes room for that line.</summary>
    private void ShowCount()
    {
        // The list shrinks as crates are closed, so it must be up to date before this call: with 3
        // crates and 2 left, the number is 3 - 2 + 1 = 2.
        _number.Text = _count > 1 ? Texts.OneOf.GetLocalized($"{_count - _rewardsReceiveds.Count + 1}", $"{_count}") : "";
        // Raises the title by 22 to fit the number below it.
        _title.Position = new(0, _count > 1 ? -16 : -38);
    }

    /// <summary>Counter for silver, gold or fuel, which moves out of the crate to its place.</summary>
    private sealed class Gain : Widget
    {
        private const float LeapTime = 0.4f;

        private readonly Counter _counter;
        private readonly Image _icon;
        private readonly Label _word;
        /// <summary>
        /// The offset from the resting place to the crate, in local coordinates.
        /// </summary>
        private Vector2 _from;
        private Vector2 _place;
        /// <summary>
        /// A value of LeapTime or more means at rest, so a new counter doesn't move.
        /// </summary>
        private float _passed = LeapTime;

        public Gain(string icon, string word)
        {
            Active = false;
            Children =
            [
                _icon = new Image(Icons.Get(icon)) { Anchor = Anchor.Left, StopsPointer = false },
                _counter = new Counter(Look.Value with { Weight = 800, Shadow = new(0, 3) })
                {
                    Anchor = Anchor.Fill, Align = Anchor.Left, Wraps = false, Format = static amount => $"+{amount:N0}",
                },
                _word = new Label(word, Look.Small) { Anchor = Anchor.BottomEdge, Height = 30, Wraps = false },
            ];
        }

        /// <summary>
        /// Set by ShowRewards before Leap; with 0 the counter isn't launched.
        /// </summary>
        public int Amount { get; set; }

        /// <summary>Starts the animation. A counter that is already visible stays.</summary>
        public void Leap(Widget source)
        {
            // A second launch in mid-flight would also store a passing position as the resting
            // place.
            if (Amount == 0 || Active)
                return;
            (_place, _passed, Alpha, Active) = (Position, 0, 0, true);
            // Measured while the counter is still at its place, before OnFrame moves it.
            _from = Placement.ToLocal(source.Placement.GetBounds().Centre) - Rect.Centre;
            _counter.Value = Amount;
            _counter.CountUp();
        }

        protected override void OnFrame()
        {
            if (_passed >= LeapTime)
                return;
            _passed += Clock.UnscaledDelta;
            // Falls from 1 to 0. Squaring it slows the arrival: after 0.2 s a quarter of the
            // distance is left and the alpha is 0.5. The clamp makes the last frame end exactly at
            // the place.
            var way = 1 - Maths.Clamp01(_passed / LeapTime);
            (Position, Alpha) = (_place + (_from * way * way), 1 - way);
        }

        protected override void OnDisabled()
        {
            // Puts a counter that is hidden in mid-flight back in its place; otherwise the next
            // Leap would take the halfway position for the resting one.
            if (_passed < LeapTime)
                (Position, _passed) = (_place, LeapTime);
        }

        protected override void OnResized()
        {
            // Sizes follow the height: 150 gives an icon of 108, text of size 72 and a counter
            // that starts at 126, clear of the icon.
            var side = Height * 0.72f;
            (_icon.Size, _icon.Position) = (new(side), new(0, 12));
            // Assigns a changed copy of the style, which keeps the weight and shadow from the
            // constructor.
            _counter.Style = _counter.Style with { Size = Height * 0.48f };
            (_counter.Margins, _word.Margins) = (new(side + 18, 0, 0, 24), new(side + 20, 0, 0, 0));
        }
    }
}
