/*
 * Builds the picture of an energy bar: a plate with name and symbols above two stacked gauges,
 * power-up icons to the left, and two floating texts. MakeVisual creates the widgets and keeps
 * them in fields for the rest of the class to update. The floating texts start at scale 0 and show
 * only while their animation from Rise runs. Disabling the visual calls the handlers that stop
 * these animations.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

public sealed partial class EnergyBar
{
    /// <summary>
    /// Both the size of the visual and NameOverhang use this width, so the damage number keeps its
    /// distance from the name when it changes.
    /// </summary>
    private const float BarWidth = 190;

    private static readonly Color _gain = Look.Good;
    private static readonly TextStyle _letters = new(24, 700, Look.Ink);
    private static readonly TextStyle _numbers = new(36, 900, Look.Ink) { Outline = 3, OutlineColor = Look.Night.Fade(0.8f) };

    /// <summary>Background for names, to be readable on light walls and over other names.</summary>
    private static readonly PanelStyle _plate = new(Look.Night.Fade(0.6f)) { Radius = 4 };
    private static readonly PanelStyle _groove = new(Look.Groove.Fade(0.85f)) { Radius = 3 };
    /// <summary>
    /// The main gauge lies exactly over the effect gauge, so its groove is clear; a filled one
    /// would cover the gauge behind it.
    /// </summary>
    private static readonly PanelStyle _noGroove = new(Color.Clear);

    /// <summary>
    /// Created with the bar and placed by MakeVisual in a row that ends 6 units left of it. The row
    /// has no more places than this array.
    /// </summary>
    private readonly PowerUpCardEnergyBarIcon[] _powerUps = [new(), new(), new()];
    /// <summary>
    /// Its width follows from its contents and decides where damage numbers start: at 250 it
    /// extends 30 beyond the bar of 190 on each side, so they start at 14 + 30 = 44.
    /// </summary>
    private Panel _namePlate = null!;
    private Gauge _slider = null!;
    private Gauge _sliderEffect = null!;
    private Label _userNick = null!;
    private Label _userClan = null!;
    private Image _flag = null!;
    private Image _skill = null!;
    private Image _revengeIcon = null!;
    private Label _damageText = null!;
    private Label _criticalText = null!;
    /// <summary>
    /// Start position and size are read anew at each step, so a changed name width or _damageSize
    /// also affects a number that is already rising. With a _damageSize of 2, the scale peaks at
    /// 2.5 and settles at 2.
    /// </summary>
    private AnimationPlayer _damageAnimator = null!;
    private AnimationPlayer _criticalAnimator = null!;

    /// <summary>Width by which a long name extends beyond the bar on each side.</summary>
    private float NameOverhang => MathF.Max(0, (_namePlate.Width - BarWidth) / 2);

    protected override Widget MakeVisual()
    {
        var off = new EnergyBarVisual();
        // Both animations need their own handler here, or a text could be left half risen when the
        // visual is disabled.
        off.EventDisabled += StopAnimator;
        off.EventDisabled += StopCriticalAnimator;
        // The plate starts at 16, which leaves 3 units above the gauges with their height of 13.
        return new Widget
        {
            Pivot = new(0.5f, 0), Size = new(BarWidth, 60), Components = { off },
            Children =
            [
                _namePlate = new Panel(_plate)
                {
                    Anchor = Anchor.Bottom, Position = new(0, 16), StopsPointer = false,
                    Components = { new HorizontalLayout { Padding = new(9, 2), Spacing = 7, Align = Anchor.Centre, Stretch = false } },
                    Children =
                    [
                        _revengeIcon = new Image(Icons.Get("revenge")) { Size = new(30), StopsPointer = false, Active = false },
                        _flag = new Image { Size = new(30, 20), StopsPointer = false, Active = false },
                        _userClan = new Label(_letters with { Color = Look.Gold }) { HasMarkup = false, Wraps = false, Active = false },
                        _userNick = new Label(_letters) { HasMarkup = false, Wraps = false },
                        _skill = new Image { Size = new(26), StopsPointer = false, Active = false },
                    ],
                },
                _sliderEffect = new Gauge { Anchor = Anchor.BottomEdge, Height = 13, Color = Look.Ink, Groove = _groove, Value = 1 },
                _slider = new Gauge { Anchor = Anchor.BottomEdge, Height = 13, Color = Look.Ink, Groove = _noGroove, Value = 1 },
                new HorizontalLayout
                {
                    Anchor = Anchor.BottomLeft, Pivot = new(1, 0), Position = new(-6, -20), Spacing = 4, Align = Anchor.Right,
                    Stretch = false, Children = _powerUps,
                },
                _damageText = new Label(_numbers) { Anchor = Anchor.Right, Pivot = new(0, 0.5f), Scale = 0 },
                _criticalText = new Label(Texts.Critical, _numbers with { Size = 26, Color = Look.Amber })
                {
                    // Scale 0 hides the text until its animation plays; the last key of the scale
                    // curve brings it back to 0.
                    Anchor = Anchor.Top, Pivot = new(0.5f, 0), Scale = 0,
                },
                _damageAnimator = Rise(_damageText, () => new(14 + NameOverhang, -16), () => _damageSize),
                _criticalAnimator = Rise(_criticalText, static () => new(0, 8), () => 1),
            ],
        };
    }

    /// <summary>Animation of a floating number: appears, rises and disappears.</summary>
    private static AnimationPlayer Rise(Label text, Func<Vector2> from, Func<float> size) => new()
    {
        Clips =
        {
            new("Rise")
            {
                { Curve.Smooth((0, 0.4f), (0.1f, 1.25f), (0.2f, 1), (1.2f, 1), (1.21f, 0)), scale => text.Scale = scale * size() },
                { Curve.Smooth((0, 0), (1.2f, 46)), way => text.Position = from() + new Vector2(0, way) },
                { Curve.Linear((0, 1), (0.8f, 1), (1.2f, 0)), alpha => text.Alpha = alpha },
            },
        },
    };
}
