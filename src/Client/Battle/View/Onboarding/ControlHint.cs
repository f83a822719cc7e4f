/*
 * Builds the control hint for one onboarding step and animates it until the player has used the
 * control. The factories Drive, Aim and Fire choose a thumb gesture on a phone and keys or a mouse
 * elsewhere, and hand a builder to Make, which fills the widget's children. Each builder also
 * stores one child in _moving, which OnFrame makes pulse. After Use the pulse stops and the whole
 * hint fades, then destroys its own object, so a caller has nothing left to clean up.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Hint that shows the keys, the mouse movement or the touch gesture for the current step. Fades out after use, and jumps once
/// when the player doesn't react.</summary>
public sealed class ControlHint : Widget
{
    private const float KeySize = 104;
    private const float Gap = 12;
    private const float FadeTime = 0.5f;
    private const float SinkEvery = 1.2f;
    /// <summary>
    /// Seconds of real time without use before the single jump, measured by _shownFor.
    /// </summary>
    private const float LeapAfter = 8;
    private const float LeapTime = 0.5f;

    private static readonly PanelStyle _key = new(new Color(0x4A5E6C).Fade(0.96f), new Color(0x2E3C47).Fade(0.96f))
    {
        Cut = 14, Border = 2, BorderColor = new(0x5A7080), Shadow = 14, ShadowDrop = 5, ShadowAlpha = 0.6f,
    };
    private static readonly PanelStyle _lit = new(Look.AmberLight, Look.AmberDark)
    {
        Cut = 14, Shadow = 14, ShadowDrop = 5, ShadowAlpha = 0.6f,
    };
    private static readonly TextStyle _letter = Look.Strong with { Size = 42, Weight = 800, Color = Color.White };

    /// <summary>
    /// The child that pulses. Every builder has to set it, because OnFrame uses it without a null
    /// check.
    /// </summary>
    private Widget _moving = null!;
    private bool _isUsed;
    private float _shownFor;

    private ControlHint()
    {
    }

    /// <summary>Bright arrows beside the mouse, which are inactive at first.</summary>
    public Widget? Left { get; private set; }

    /// <summary>
    /// Set together with Left, and only by Aim with a mouse. In the other hints both stay null, and
    /// FirstBattle.PointTo then adds no direction signal.
    /// </summary>
    public Widget? Right { get; private set; }

    /// <summary>
    /// With keys, the size holds three keys and two gaps across (3 * 104 + 2 * 12 = 336) and two
    /// rows with one gap (220).
    /// </summary>
    public static ControlHint Drive() => Device.IsPhone ? Thumb(new(-620, 250)) : Make(new(-440, 316),
        new(3 * KeySize + (2 * Gap), (2 * KeySize) + Gap), hint =>
    [
        hint._moving = MakeKey(Key.W, 0, 1, isLit: true), MakeKey(Key.A, -1, 0), MakeKey(Key.S, 0, 0),
        MakeKey(Key.D, 1, 0),
    ]);

    /// <summary>
    /// The mouse has two pairs of arrows at the same places: a pale pair that is visible from the
    /// start, and an amber pair that starts inactive and is exposed through Left and Right.
    /// </summary>
    public static ControlHint Aim() => Device.IsPhone ? Thumb(new(420, 330)) : Make(new(-600, 280), new(300, 178), hint =>
    [
        hint._moving = new Panel(_key with { Cut = 0, Radius = 58, BorderColor = Look.Ink.Fade(0.85f), Border = 3 })
        {
            Size = new(124, 178), StopsPointer = false, Children =
            [
                new Panel(new PanelStyle(Look.Ink.Fade(0.6f))) { Size = new(118, 3), Position = new(0, 12), StopsPointer = false },
                new Panel(new PanelStyle(Look.Ink.Fade(0.6f))) { Size = new(3, 74), Position = new(0, 50), StopsPointer = false },
                new Panel(new PanelStyle(Look.Ink) { Radius = 9 }) { Size = new(18, 42), Position = new(0, 48), StopsPointer = false },
            ],
        },
        Arrow(-112, 180, Look.Ink.Fade(0.6f)), Arrow(112, 0, Look.Ink.Fade(0.6f)),
        hint.Left = Arrow(-112, 180, Look.Amber, active: false), hint.Right = Arrow(112, 0, Look.Amber, active: false),
    ]);

    public static ControlHint Fire() => Device.IsPhone ? Thumb(new(760, 190)) : Make(new(-560, 260), new(380, KeySize), hint =>
    [
        hint._moving = new Panel(_lit)
        {
            Size = new(380, KeySize), StopsPointer = false,
            Children = [new Label(Texts.KeyFire, _letter with { Color = Look.OnAmber }) { Wraps = false }],
        },
    ]);

    /// <summary>Hides the hint, since the player has used the control.</summary>
    public void Use() => _isUsed = true;

    protected override void OnFrame()
    {
        // Unscaled time keeps the pulse and the fade at their normal pace during slow motion.
        var step = Clock.UnscaledDelta;
        _shownFor += step;
        if (_isUsed)
        {
            // Takes half a second from full alpha. The return below skips the pulse, so the zoom
            // stays as it was when the fade began.
            Alpha -= step / FadeTime;
            if (Alpha <= 0)
                Object.Destroy();
            return;
        }
        // A short triangular dip at the start of each 1.2-second period: 0 at 0 s, 1 at 0.15 s, 0
        // again at 0.3 s, then still until the next period. The deepest point gives a zoom of
        // 0.92.
        var sink = MathF.Max(0, 1 - (MathF.Abs((_shownFor % SinkEvery) - 0.15f) / 0.15f));
        _moving.Zoom = 1 - (0.08f * sink);
        // A single reminder for inactive players.
        var leap = Maths.Clamp01((_shownFor - LeapAfter) / LeapTime);
        // The sine is 0 at both ends, so the jump starts and ends at normal size, with 1.25 at
        // 8.25 s. The clamp holds leap at 1 after 8.5 s, which keeps the jump from repeating.
        Zoom = 1 + (0.25f * MathF.Sin(leap * MathF.PI));
    }

    /// <summary>
    /// The hint has to exist before its children, since the builder writes _moving, Left and Right
    /// into it.
    /// </summary>
    private static ControlHint Make(Vector2 place, Vector2 size, Func<ControlHint, Widget[]> build)
    {
        var hint = new ControlHint { Anchor = Anchor.Bottom, Pivot = new(0.5f, 0.5f), Position = place, Size = size };
        hint.Children = build(hint);
        return hint;
    }

    /// <summary>
    /// Columns are 116 apart, a key plus a gap. The half row centres the two rows on the hint: row
    /// 1 lies at +58 and row 0 at -58.
    /// </summary>
    private static Panel MakeKey(Key key, int column, int row, bool isLit = false) => new(isLit ? _lit : _key)
    {
        Size = new(KeySize), Position = new(column * (KeySize + Gap), (row - 0.5f) * (KeySize + Gap)), StopsPointer = false,
        Children = [new KeyLabel(isLit ? _letter with { Color = Look.OnAmber } : _letter, key)],
    };

    private static Image Arrow(float x, float turn, Color color, bool active = true) => new(Icons.Get("next"))
    {
        Size = new(64), Position = new(x, 0), Angle = turn, Color = color, StopsPointer = false, Active = active,
    };

    /// <summary>Creates the hint for a touch gesture: a thumb that moves.</summary>
    private static ControlHint Thumb(Vector2 place) => Make(place, new(170), hint =>
    [
        new Panel(new PanelStyle(Color.Clear) { Radius = 85, Border = 5, BorderColor = Look.Amber })
        {
            Anchor = Anchor.Fill, StopsPointer = false,
        },
        hint._moving = new Panel(new PanelStyle(Look.AmberLight.Fade(0.8f)) { Radius = 48 }) { Size = new(96), StopsPointer = false },
    ]);
}
