/*
 * Draws a letter on a page that drops onto a second, motionless sheet. Lay fills in the texts and
 * sets _passed to zero; OnFrame advances it up to LayTime, and Move turns it into the page's
 * offset, angle and opacity. The stamp has its own short animation, started by IsReceived and run
 * by OnFrame. IsReceived has to be set after Lay, because Lay hides the stamp.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Social.Mail.Windows;

/// <summary>The open letter, slightly rotated, on top of the previous one.</summary>
public sealed class LetterSheet : Widget
{
    private const float Turn = 1.2f;
    /// <summary>
    /// In seconds, like _passed, which is compared with it.
    /// </summary>
    private const float LayTime = 0.25f;
    /// <summary>
    /// Side margin shared by the letterhead, the title and the text, so that they line up.
    /// </summary>
    private const float Edge = 66;

    private static readonly Color _ink = new(0x2A2520);
    private static readonly Color _faded = new(0x8A7F6C);

    private readonly Widget _page;
    private readonly Label _titleText;
    private readonly Label _dateText;
    private readonly Label _contentText;
    private readonly ScrollView _scroll;
    private readonly Widget _stamp;
    /// <summary>
    /// Begins at the end of the drop, so nothing moves before the first call of Lay.
    /// </summary>
    private float _passed = LayTime;

    public LetterSheet()
    {
        Children =
        [
            new Image(new("mail/paper"))
            {
                // The sheet underneath lies outside _page, so Move leaves it in place; its smaller
                // angle keeps its edges visible beside the turned page.
                Anchor = Anchor.Fill, Margins = new(6, -2, -10, 8), Color = new(0.72f, 0.68f, 0.6f), KeepsShape = false, Angle = 0.5f,
                StopsPointer = false,
            },
            _page = new Widget
            {
                Anchor = Anchor.Fill, Angle = Turn, Children =
                [
                    new Image(new("mail/paper")) { Anchor = Anchor.Fill, KeepsShape = false, StopsPointer = false },
                    new Image(new("mail/letterhead"))
                    {
                        Anchor = Anchor.TopLeft, Position = new(Edge, -54), Size = new(92, 44), StopsPointer = false,
                    },
                    new Label("Duskroll", Look.Strong with { Weight = 800, Capitals = true, Spacing = 5, Color = _ink })
                    {
                        Anchor = Anchor.TopLeft, Position = new(Edge + 110, -60), Size = new(300, 36), Wraps = false,
                    },
                    _dateText = new Label(Look.Strong with { Size = 23, Color = _faded })
                    {
                        Anchor = Anchor.TopRight, Position = new(-Edge - 20, -60), Size = new(300, 36), Align = Anchor.Right, Wraps = false,
                    },
                    _titleText = new Label(Look.Heading with { Size = 44, Color = _ink })
                    {
                        // Titles and bodies come from the letter's data, so markup is off and such
                        // characters appear as plain text.
                        Anchor = Anchor.TopEdge, Margins = new(Edge, 146, Edge, 0), Height = 60, HasMarkup = false, Wraps = false,
                    },
                    _scroll = new ScrollView
                    {
                        Anchor = Anchor.Fill, Margins = new(Edge, 226, Edge, 40), HasBar = false, Content = new VerticalLayout
                        {
                            Spacing = 30, Children =
                            [
                                _contentText = new Label(Look.Body with { Size = 27, Weight = 500, Color = _ink })
                                {
                                    HasMarkup = false, Shrinks = false,
                                },
                                new VerticalLayout
                                {
                                    Spacing = 0, Children =
                                    [
                                        new Label(Texts.Wren, Look.Heading with { Size = 32, Color = _ink }) { Wraps = false },
                                        new Label(Texts.HeadOfWorkshop, Look.Strong with { Size = 21, Color = _faded }) { Wraps = false },
                                    ],
                                },
                            ],
                        },
                    },
                    _stamp = new Panel(new(Color.Clear) { Border = 6, BorderColor = new Color(0x9C3B2E).Fade(0.85f), Radius = 10 })
                    {
                        // A child of the page, so it slides, turns and fades in together with the
                        // letter.
                        Anchor = Anchor.BottomRight, Position = new(-90, 70), Size = new(330, 96), Angle = 9, StopsPointer = false,
                        Children =
                        [
                            new Label(
                                Texts.Received,
                                Look.Title with { Size = 42, Color = new Color(0x9C3B2E).Fade(0.85f), Align = TextAlign.Centre })
                            {
                                Anchor = Anchor.Fill, Wraps = false,
                            },
                        ],
                    },
                ],
            },
        ];
    }

    /// <summary>Shows a stamp when the attachments have been collected.</summary>
    public bool IsReceived
    {
        set
        {
            // The stamp pops only when it appears on a letter already at rest, as after
            // collecting. On a letter just laid _passed is still 0, so it comes in with the page
            // at normal size. Setting true again while it is visible doesn't restart the pop.
            if (value && !_stamp.Active && _passed >= LayTime)
                _stamp.Zoom = 1.5f;
            _stamp.Active = value;
        }
    }

    /// <summary>Shows a letter; it drops onto the previous one.</summary>
    public void Lay(Email.UserEmail letter)
    {
        _titleText.Text = letter.Title ?? "";
        _dateText.Text = MailDate.InFull(letter.startTime);
        // The body may carry its line breaks as a backslash followed by n, which become real ones
        // here. A missing nickname or body counts as empty text.
        _contentText.Text = $"{Texts.Dear.GetLocalized(App.UserProfile?.Nickname ?? "")}\n{(letter.Body ?? "").Replace(@"\n", "\n")}";
        // Discards the scroll position that the previous letter was left at.
        _scroll.ScrollPosition = new(0, 1);
        _stamp.Active = false;
        _passed = 0;
        // Applied at once, so the new text isn't seen at the resting place before the next frame
        // begins the drop.
        Move();
    }

    protected override void OnFrame()
    {
        // Stands before the early return below, since the pop runs after the drop has ended. At 5
        // per second the zoom gets from 1.5 to 1 in 0.1 seconds.
        if (_stamp.Zoom > 1)
            _stamp.Zoom = MathF.Max(1, _stamp.Zoom - (Clock.UnscaledDelta * 5));
        if (_passed >= LayTime)
            return;
        _passed += Clock.UnscaledDelta;
        Move();
    }

    private void Move()
    {
        // Share of the way still to go, squared so that the page slows down as it lands. Halfway,
        // at 0.125 seconds, it is 0.25: the offset is (65, 10), the angle 1.2 - 1.75 = -0.55 and
        // the opacity 0.75.
        var left = MathF.Pow(1 - Maths.Clamp01(_passed / LayTime), 2);
        (_page.Position, _page.Angle, _page.Alpha) = (new(260 * left, 40 * left), Turn - (7 * left), 1 - left);
    }
}
