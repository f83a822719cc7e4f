/*
 * Builds the widgets of the hostess window and moves them while it is open: Wren, her speech
 * bubble and two invisible buttons, on a canvas of their own. Build creates the tree and fills the
 * widget fields, so it has to run before the methods that use them. For a new message UpdateWindow
 * calls PlaceWren, which picks the side of the screen and the height of the bubble and leaves the
 * side in _isOnRight for MakeMotion. OnFrame does what depends on time: it keeps _there on the
 * highlighted control and animates arm and head.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tutorial.Windows;

public sealed partial class HostessWindow
{
    /// <summary>Above the spotlight.</summary>
    private const int CanvasOrder = 145;
    /// <summary>
    /// Seconds that _aim takes from 0 to 1 or back.
    /// </summary>
    private const float AimTime = 0.25f;
    private const float Way = 700;
    private const float WriteTime = 0.6f;

    /// <summary>Distance of the speech bubble from the top, and from the control that it avoids; an arrow fits in between.</summary>
    private const float BubbleTop = 180;
    private const float Gap = 120;

    private static readonly PanelStyle _speech = new(new(0x25313A), new(0x1A2229))
    {
        Cut = 24, Border = 2, BorderColor = Look.Line, TopLine = 5, TopLineColor = Look.Amber, Shadow = 40, ShadowDrop = 12,
        ShadowAlpha = 0.5f,
    };

    /// <summary>
    /// The lower margin of 90 keeps the text clear of the button, which reaches 18 + 60 = 78 units
    /// up.
    /// </summary>
    private readonly WrittenLabel _message = new(Look.Strong with { Size = 33, LineHeight = 1.36f })
    {
        Time = WriteTime, Anchor = Anchor.Fill, Margins = new(40, 80, 40, 90), Align = Anchor.TopLeft,
    };
    private readonly Dots _dots = new() { Anchor = Anchor.BottomLeft, Position = new(40, 38), Size = new(200, 12) };
    private readonly Wren _wren = new();
    private readonly ModelView _girl = new() { Size = new(2560, 1585), Pitch = 0, Yaw = 180, KeepsSides = false };
    private Widget _stage = null!;
    private Widget _all = null!;
    private Panel _panel = null!;
    private Tail _tail = null!;
    private Button _next = null!;
    private Button _there = null!;
    /// <summary>
    /// Set by PlaceWren and read by MakeMotion, so that Wren slides in from the side on which she
    /// stands.
    /// </summary>
    private bool _isOnRight;
    /// <summary>
    /// Progress of the arm from 0 (lowered) to 1 (raised), linear in time; OnFrame eases it.
    /// </summary>
    private float _aim;

    /// <summary>Has its own canvas, above the spotlight on the control.</summary>
    protected override void Build()
    {
        LeavesGroundFree = true;
        Children =
        [
            new Canvas
            {
                Anchor = Anchor.Fill, Order = CanvasOrder, Children =
                [
                    // A click anywhere works like the button.
                    new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                    {
                        // The negative margins extend the click area 400 units beyond the canvas
                        // on all sides.
                        Anchor = Anchor.Fill, Margins = new(-400), Shines = false, CanFocus = false, Clicked = NextMessage,
                    },
                    _there = new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                    {
                        // Inactive until OnFrame finds a visible button to cover. A click here
                        // ends the window through ChooseAbout instead of turning to the next
                        // message.
                        Shines = false, CanFocus = false, Active = false, Clicked = ChooseAbout,
                    },
                    // Keeps Wren and her speech bubble together at any aspect ratio.
                    _stage = new Widget
                    {
                        Size = Canvas.Reference,
                        Children = [_all = new Widget { Anchor = Anchor.Fill, Children = [_girl, _panel = MakeSpeech()] }],
                    },
                ],
            },
        ];
    }

    /// <summary>
    /// Also assigns _tail and _next. The panel lets the pointer through, so a click on the bubble
    /// reaches the large button behind it.
    /// </summary>
    private Panel MakeSpeech() => new(_speech)
    {
        Anchor = Anchor.TopLeft, Size = new(860, 310), StopsPointer = false, Children =
        [
            _tail = new Tail(),
            new HorizontalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(40, -32), Spacing = 12, Align = Anchor.Left,
                Stretch = false, Children =
                [
                    new Label(Texts.Wren, Look.Caption with { Size = 22, Weight = 800, Color = Look.AmberLight }),
                    new Label(Texts.WrenIs, Look.Small with { Size = 21 }),
                ],
            },
            _message, _dots,
            _next = new Button("", Look.Main)
            {
                Anchor = Anchor.BottomRight, Position = new(-30, 18), Size = new(190, 60), TakesEnter = true,
                Clicked = NextMessage,
            },
        ],
    };

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Sets the model once; enabling the window again keeps it.
        _girl.Model ??= _wren.Object;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The type test also excludes null, which Cover relies on. For a control that isn't a
        // button, a click just continues the messages.
        _there.Active = IsLast && About is Button && Spotlight.CanSee(About);
        if (_there.Active)
            Cover(About!);
        // Raises her arm when she refers to the control, and moves her head while she speaks.
        var aim = IsLast && About.Exists() ? 1 : 0;
        // Unscaled time keeps the gesture going while the game is paused. A frame of 0.05 s moves
        // _aim by 0.05 / 0.25 = 0.2.
        _aim = Maths.MoveTowards(_aim, aim, Clock.UnscaledDelta / AimTime);
        // Smoothstep, for a soft start and stop: 0.25 becomes 0.0625 * 2.5 = 0.156, and 0.5 stays
        // 0.5, which puts the arm at -49 degrees.
        var raised = _aim * _aim * (3 - (2 * _aim));
        _wren.Arm.LocalRotation = Maths.Euler(0, 0, Maths.Lerp(-64, -34, raised));
        // The nod of up to 2.5 degrees stops when the text is written. The slow sway between -5.5
        // and -2.5 degrees goes on.
        _wren.Head.LocalRotation = Maths.Euler(
            _message.IsWritten ? 0 : 2.5f * (float)Math.Sin(Clock.UnscaledTime * 9),
            14, -4 + (1.5f * (float)Math.Sin(Clock.UnscaledTime * 1.1)));
    }

    protected override Animator? MakeMotion() => WindowMotion.Make(this, part =>
    {
        // Moves _all inside _stage, so the slide doesn't disturb the anchor that PlaceWren gives
        // to _stage. Half way in, it is 350 units off and half transparent.
        _all.Alpha = part;
        _all.Position = new((_isOnRight ? Way : -Way) * (1 - part), 0);
    });

    /// <summary>Places Wren and the speech bubble so that they don't cover the control.</summary>
    private void PlaceWren()
    {
        var isAbout = About.Exists() && About.ActiveInScene;
        // A control left of the centre sends Wren to the right, and the other way round. Without a
        // control she stands on the left.
        _isOnRight = isAbout && Placement.Locate(About!).Centre.X < 0;
        var side = _isOnRight ? -1 : 1;
        _stage.Anchor = _isOnRight ? Anchor.BottomRight : Anchor.BottomLeft;
        var place = isAbout ? _stage.Placement.Locate(About!) : default;
        _girl.Position = new(side * -481, -364);
        // Mirrors the model on the left side, so that she faces the middle from either side.
        _girl.Object.LocalScale = new(-side, 1, 1);
        var (left, size) = (_isOnRight ? 460 : 600, _panel.Rect.Size);
        // The bubble at its usual height, in the coordinates of _stage, where Y points up and a
        // rectangle starts at its lower edge.
        var covers = new Rect(_stage.Rect.X + left, _stage.Rect.Top - BubbleTop - size.Y, size.X, size.Y).Overlaps(place);
        // Moves a covering bubble below the control. If the control's lower edge is 300 units
        // under the top of the stage, the bubble starts at 300 + 120 = 420, and the tail gets a
        // rise of 240.
        var top = covers ? _stage.Rect.Top - place.Y + Gap : BubbleTop;
        _panel.Position = new(left, -top);
        (_tail.Side, _tail.Rise) = (-side, top - BubbleTop);
    }

    private void Cover(Widget about)
    {
        // Located anew in each frame in which _there is active, since the control may move or
        // change its size.
        var place = Placement.Locate(about);
        (_there.Position, _there.Size) = (place.Centre, place.Size);
    }

    /// <summary>Page indicator of the messages.</summary>
    private sealed class Dots : Widget
    {
        private int _count;
        private int _current;

        public void Show(int count, int current)
        {
            (_count, _current) = (count, current);
            // The fields are plain, so a change has to request the painting itself.
            Repaint();
        }

        protected override void Paint(Painter painter)
        {
            // A single message gets no dots. Eight dots take 7 * 24 + 12 = 180 of the 200 units of
            // width.
            for (var i = 0; i < (_count > 1 ? _count : 0); i++)
                painter.Panel(new(Rect.X + (i * 24), Rect.Y, 12, 12), new(i == _current ? Look.Amber : Look.Line) { Radius = 6 });
        }
    }

    /// <summary>The tip of the speech bubble.</summary>
    private sealed class Tail : Widget
    {
        /// <summary>
        /// Limit that keeps the tail at the upper part of the bubble. A bubble that had to move
        /// down has a rise above 120, so it reaches this limit.
        /// </summary>
        private const float MaxRise = 70;

        public int Side { get; set => SetPainted(ref field, value); } = -1;

        /// <summary>Distance of the hostess's head above its usual height, in canvas units.</summary>
        public float Rise { get; set => SetPainted(ref field, value); }

        protected override Anchor FirstAnchor => Anchor.Fill;

        protected override void Paint(Painter painter)
        {
            var rise = MathF.Min(Rise, MaxRise);
            // Without a rise the tip is 116 units below the top edge. With the full 70, y is at
            // -81 and the tip at -11, so it points up to the head.
            var (edge, y) = (Side < 0 ? Rect.X : Rect.Right, Rect.Top - 116 + (rise / 2));
            ReadOnlySpan<Vector2> points =
                [new(edge - (2 * Side), y + 40), new(edge + (44 * Side), y + rise), new(edge - (2 * Side), y - 12)];
            painter.PictureIn(points, Rect, null, _speech.Top);
            // Draws the two outer sides. The third stays open, and the base lies 2 units inside
            // the edge, so that the fill hides the bubble's border there.
            painter.Line(points[0], points[1], 2, Look.Line);
            painter.Line(points[1], points[2], 2, Look.Line);
        }
    }
}
