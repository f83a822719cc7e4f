/*
 * Builds the event window's widgets and fills them: a full-screen picture, a column of text and
 * buttons, and a row of cards along the bottom. Build assigns the widget fields, so it has to run
 * before anything else here. Choose then calls ShowPoster for a newly selected card, while Update
 * calls ShowNothing in each frame without an active banner. Unfold follows Update in OnFrame and
 * takes its progress from Stage, so the picture, the text's opacity and the raised card move
 * together.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Home;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

public sealed partial class ActivityPopUp
{
    /// <summary>
    /// Adopt gives each poster this size, and CardHeight also sets the height of the row: 176 + 14
    /// + 14 = 204.
    /// </summary>
    private const float CardWidth = 341;
    private const float CardHeight = 176;
    private const float CardGap = 10;
    private const float Rise = 14;
    /// <summary>
    /// Seconds for the whole opening. Unfold divides the frame time by it, so a frame of 0.05 s
    /// advances the progress by 0.2.
    /// </summary>
    private const float GrowTime = 0.25f;

    private Stage _stage = null!;
    private Widget _words = null!;
    private TimeChip _time = null!;
    private Label _title = null!;
    private Label _text = null!;
    private Image _icon = null!;
    private Label _value = null!;
    private Widget _steps = null!;
    private Button _main = null!;
    private Button _rules = null!;
    private ScrollView _cards = null!;
    private Countdown _quiet = null!;

    protected override void Build()
    {
        Children =
        [
            _stage = new Stage(),
            new ScreenFrame(this, Texts.Events, Purse.Fuel, Purse.Silver, Purse.Gold) { HasGround = false },
            _words = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    _time = new TimeChip { Anchor = Anchor.TopLeft, Position = new(80, -172), Words = Ui.Texts.TimeLeft },
                    _title = new Label(Look.Title with { Size = 96, Weight = 900, Spacing = 0, LineHeight = 1.03f, Shadow = new(0, 4) })
                    {
                        Anchor = Anchor.TopLeft, Position = new(76, -230), Size = new(900, 200), Align = Anchor.BottomLeft,
                    },
                    _text = new Label(Look.Body with { Size = 27, Shadow = new(0, 2) })
                    {
                        Anchor = Anchor.TopLeft, Position = new(80, -450), Size = new(640, 80),
                    },
                    _icon = new Image { Anchor = Anchor.TopLeft, Position = new(80, -552), Size = new(96), StopsPointer = false },
                    _value = new Label(Look.Value with { Size = 84, Weight = 900, Color = Look.AmberLight, Shadow = new(0, 4) })
                    {
                        Anchor = Anchor.TopLeft, Position = new(200, -548), Size = new(700, 104), Wraps = false,
                    },
                    _steps = new Widget { Anchor = Anchor.TopLeft, Position = new(30, -340), Size = new(1100, 330) },
                    _main = new Button(Texts.Go, Look.Main)
                    {
                        Anchor = Anchor.TopLeft, Position = new(80, -690), Size = new(370, 92), TakesEnter = true, Clicked = GoOn,
                    },
                    _rules = new Button(Texts.Rules, Look.Plain)
                    {
                        Anchor = Anchor.TopLeft, Position = new(466, -690), Size = new(150, 92), Clicked = ShowRules,
                    },
                ],
            },
            _quiet = new Countdown(Look.Heading with { Size = 44, Shadow = new(0, 4) })
            {
                Anchor = Anchor.Fill, Align = Anchor.Centre, Words = Texts.QuietToday,
            },
            _cards = new ScrollView
            {
                Anchor = Anchor.BottomEdge, Margins = new(40, 0, 0, 22), Height = CardHeight + Rise + 14, Horizontal = true,
                Vertical = false, HasBar = false,
                Content = _banners.On(
                    new HorizontalLayout { Padding = new(0, 0, 40, 0), Spacing = CardGap, Align = Anchor.BottomLeft, Stretch = false }),
            },
        ];
        // Overrides the text size that the button derives from its height.
        _main.Label!.Style = _main.Label.Style with { Size = 34, Spacing = 2 };
    }

    private void ShowPoster(Poster poster, bool isFirst)
    {
        // Null for a poster that isn't an EventBanner. It then gets its note as text, no icon or
        // value, no steps, the general button text and no rules.
        var banner = poster as EventBanner;
        (_title.Text, _text.Text) = (poster.Title, banner?.Words ?? poster.Note);
        (_icon.Picture, _value.Text) = banner?.Value ?? (null, "");
        _icon.Active = _icon.Picture != null;
        // Without an icon the value takes the icon's place at 80, in line with the text. With one
        // it starts at 200, which is 24 past the icon's right edge (80 + 96).
        _value.Position = _value.Position with { X = _icon.Active ? 200 : 80 };
        // The list is copied first, because destroying children may change the collection being
        // walked.
        foreach (var former in _steps.Object.Children.ToList())
            former.Destroy();
        // Steps and text exclude each other. This has to be settled before the title is styled,
        // because _text.Active decides its size there: 54 above steps, otherwise 96 for up to 16
        // characters and 72 from 17 on.
        if (banner?.MakeSteps() is { } steps)
        {
            _steps.Object.AddChild(steps.Object);
            _text.Active = false;
        }
        else
            _text.Active = true;
        // Long titles are smaller and have two lines. Above steps there is only room for one.
        (_title.Style, _title.Align) = (_title.Style with { Size = !_text.Active ? 54 : poster.Title.Length > 16 ? 72 : 96 }, _text.Active
            ? Anchor.BottomLeft
            : Anchor.TopLeft);
        _main.Text = banner?.Verb ?? Texts.Go;
        // Without a banner the length is null, and null > 0 is false, so the button is hidden.
        _rules.Active = banner?.Rules.Length > 0;
        _words.Active = true;
        // The stage locates the card before the row is told to scroll to it, so the picture grows
        // from where the card was when it was selected.
        _stage.Show(poster, isFirst);
        _cards.BringIntoView(poster);
    }

    private void ShowNothing()
    {
        // An active text column means that the quiet screen isn't set up yet. The countdown is
        // therefore worked out once per change, not in each frame, and again after Show has
        // reactivated the column.
        if (_words.Active)
        {
            // Counts down to the earliest start still ahead, leaving out event banners that aren't
            // for this player.
            _quiet.Until = _banners.Widgets.Where(static banner => banner is not EventBanner { IsForPlayer: false }).Cast<IHomePart>()
                .Select(static banner => banner.Start).Where(static start => start > App.ServerTime).Min();
        }
        _words.Active = false;
        _stage.Show(null, isFirst: true);
    }

    /// <summary>Animates the opening: first the picture grows, then the text fades in. The selected card is raised.</summary>
    private void Unfold()
    {
        // The step is a fraction of the whole opening, not a time.
        var grown = _stage.Unfold(Clock.UnscaledDelta / GrowTime);
        // The text stays invisible for the first two thirds: progress 2/3 gives 0, 5/6 gives 0.5
        // and 1 gives 1.
        _words.Alpha = Maths.Clamp01((grown * 3) - 2);
        // A newly selected card rises with the picture, while the former one drops to 0 at once.
        foreach (var widget in _banners.Widgets)
            widget.Position = widget.Position with { Y = widget == _chosen ? Rise * grown : 0 };
    }

    /// <summary>The selected event's picture, which grows out of its card.</summary>
    private sealed class Stage : Widget
    {
        private static readonly Picture _quiet = new("events/quiet") { PointsAhead = true };
        private static readonly Picture _shade = new("events/shade") { PointsAhead = true };
        private static readonly PanelStyle _ground = new(Look.Night.Fade(0), Look.Night);

        private Picture _former = _quiet;
        private Picture _picture = _quiet;
        /// <summary>
        /// Where the picture starts to grow. It keeps its old value when there is no poster, which
        /// doesn't show because ShowNothing skips the animation.
        /// </summary>
        private Rect _from;
        private float _grown = 1;

        public Stage() => Anchor = Anchor.Fill;

        public void Show(Poster? poster, bool isFirst)
        {
            var picture = poster?.Picture.AsGround() ?? _quiet;
            // A picture that already fills the stage needs no repaint. One that is still growing
            // starts over.
            if (picture == _picture && _grown >= 1)
                return;
            (_former, _picture, _grown) = (_picture, picture, isFirst ? 1 : 0);
            if (poster != null)
                _from = Placement.Locate(poster);
            Repaint();
        }

        /// <summary>Advances the animation and returns its progress, 0 to 1.</summary>
        public float Unfold(float step)
        {
            // At rest this returns before Repaint, so idle frames don't redraw the stage.
            if (_grown >= 1)
                return 1;
            _grown = MathF.Min(1, _grown + step);
            Repaint();
            return _grown;
        }

        protected override void Paint(Painter painter)
        {
            var whole = Rect.Inset(-4);
            // The former picture is only needed while the new one doesn't cover it yet.
            if (_grown < 1)
                painter.PictureInCut(whole, 0, _former, Color.White);
            // Fast at first, then slower: progress 0.5 already covers 0.75 of the way.
            var part = _grown * (2 - _grown);
            painter.PictureInCut(
                Rect.Between(Vector2.Lerp(_from.Min, whole.Min, part), Vector2.Lerp(_from.Max, whole.Max, part)), 0, _picture, Color.White);
            painter.PictureInCut(whole, 0, _shade, Color.White);
            painter.Panel(whole with { Height = 360 }, _ground);
        }
    }
}
