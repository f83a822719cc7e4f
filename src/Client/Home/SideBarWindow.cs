/*
 * Runs a strip of home buttons that an arrow folds and unfolds. Fold changes and saves the target
 * state, while OnFrame moves _open towards it and derives the strip's height, clipping and
 * visibility from that value. The buttons are updated in each frame too, since their number sets
 * the full height and their news lights the arrow's badge.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>The collapsible strip of buttons on the left of the home screen. Collapsed, its arrow has a badge for all news inside. The
/// state is saved.</summary>
public sealed class SideBarWindow : Window
{
    private const string FoldedKey = "HomeStripFolded";
    private const float FoldTime = 0.2f;
    private const float ButtonHeight = 94;
    private const float Edge = 9;

    private readonly HomeParts _buttons = new(HomeEdge.Left);
    private Panel _strip = null!;
    private Button _arrow = null!;
    private Image _sign = null!;
    private AlertBadge _alert = null!;
    /// <summary>
    /// Progress of the animation, from 0 for folded to 1 for open. It trails IsFolded, which
    /// switches at once.
    /// </summary>
    private float _open;

    public bool IsFolded { get; private set; }

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(-80, 0));

    protected override void Build()
    {
        Children =
        [
            new VerticalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(40, -140), Width = 92, Spacing = 12, Children =
                [
                    _strip = _buttons.On(new Panel(Look.Plate)
                    {
                        Components = { new VerticalLayout { Padding = new(0, Edge), Align = Anchor.BottomLeft } },
                        Children = [new SnowCap()],
                    }),
                    _arrow = new Button(Look.Tile)
                    {
                        Height = 54, Clicked = () => Fold(!IsFolded), Children =
                        [
                            _sign = new Image(Icons.Get("next")) { Size = new(34), StopsPointer = false },
                            _alert = new AlertBadge(),
                        ],
                    },
                ],
            },
        ];
        // Comes after the tree is built, because Fold turns the arrow's sign. It also writes the
        // value it has just read back as 0 or 1.
        Fold(Preferences.GetInt(FoldedKey) != 0);
        // Set directly, so the saved state appears without an animation.
        _open = IsFolded ? 0 : 1;
    }

    protected override void OnFrame()
    {
        var count = _buttons.Update();
        _open = Maths.MoveTowards(_open, IsFolded ? 0 : 1, Clock.UnscaledDelta / FoldTime);
        _arrow.Active = count > 0;
        // Stays active while it folds and goes only when _open reaches 0.
        _strip.Active = count > 0 && _open > 0;
        // Badges reach beyond the strip, so it clips only while it is animated or collapsed.
        _strip.Masks = _open < 1;
        // The factor _open * (2 - _open) starts fast and slows towards the open end. Three buttons
        // give a full height of 3 * 94 + 2 * 9 = 300, and halfway the factor is 0.75, so 225.
        _strip.Height = ((count * ButtonHeight) + (2 * Edge)) * _open * (2 - _open);
        // News counts for the arrow only while folded; unfolded, the buttons are in view
        // themselves.
        var isNew = IsFolded && _buttons.News > 0;
        if (_alert.IsOn != isNew)
            _alert.IsOn = isNew;
    }

    public void Unfold() => Fold(false);

    private void Fold(bool isFolded)
    {
        IsFolded = isFolded;
        _sign.Angle = isFolded ? -90 : 90;
        // Saved on each call, so unfolding through Unfold is remembered just like a click on the
        // arrow.
        Preferences.Set(FoldedKey, isFolded ? 1 : 0);
    }
}
