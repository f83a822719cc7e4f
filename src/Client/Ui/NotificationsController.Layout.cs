/*
 * Builds the sliding panel and its animator. The panel holds three alternative formats, of which
 * ShowFirst activates the one that fits the notification. The other half of the class only sets
 * the Open parameter and asks which state the animator is in; the links do the rest. After the
 * first notification the animator alternates between shown and hiding and doesn't return to the
 * entry state.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

public sealed partial class NotificationsController
{
    /// <summary>Distance of the panel from the top of the screen, below the news at home.</summary>
    public const float Top = 214;

    private const string ShownState = "Shown";

    private Animator _animator = null!;
    private Label _messagePanel1 = null!;
    private Label _messagePanel2 = null!;
    private Label _messagePanel3 = null!;
    private Image _iconPanel1 = null!;
    private Image _iconPanel2 = null!;
    private Widget _panelFormat1 = null!;
    private Widget _panelFormat2 = null!;
    private Widget _panelFormat3 = null!;

    protected override void Build()
    {
        Widget panel;
        Children =
        [
            panel = new Widget
            {
                Anchor = Anchor.Top, Position = new(0, -Top), Alpha = 0, Children =
                [
                    _panelFormat1 = MakeFormat(_iconPanel1 = MakeIcon(), _messagePanel1 = new Label(Look.Strong)),
                    _panelFormat2 = MakeFormat(_messagePanel2 = new Label(Look.Strong), _iconPanel2 = MakeIcon()),
                    _panelFormat3 = MakeFormat(_messagePanel3 = new Label(Look.Strong)),
                ],
            },
        ];
        Components.Add(_animator = new Animator());
        // The state names are shared with OnFrame, which shows the next notification only once the
        // hiding clip has run to its end.
        _animator.States.AddRange(
        [
            new(EntryState),
            new(ShownState, new(ShownState) { { Curve.Ease(0, 1, 0.25f), Slide } }),
            new(HidingState, new(HidingState) { { Curve.Ease(1, 0, 0.25f), Slide } }),
        ]);
        // These follow a lasting parameter, not a trigger: the panel stays shown while Open is
        // true and hides once it is false.
        _animator.Links.AddRange(
        [
            new(EntryState, ShownState) { When = [OpenParameter] },
            new(ShownState, HidingState) { Unless = [OpenParameter] },
            new(HidingState, ShownState) { When = [OpenParameter] },
        ]);

        // Both clips use this, hiding with the curve reversed. At 0 the panel is transparent at y
        // -174, at 0.5 it is at -194, and at 1 it is opaque at -214. Shown is set here too, so it
        // follows the visible position.
        void Slide(float shown) => (Shown, panel.Alpha, panel.Position) = (shown, shown, new(0, -Top + (40 * (1 - shown))));
    }

    /// <summary>
    /// The order of the parts is their order on screen, which is the only difference between icon
    /// first and text first.
    /// </summary>
    private static Panel MakeFormat(params Widget[] parts) => new(Look.MarkedPlate)
    {
        Anchor = Anchor.Top,
        StopsPointer = false,
        Active = false,
        Children = parts,
        Components = { new HorizontalLayout { Padding = new(26, 18), Spacing = 16, Align = Anchor.Centre, Stretch = false } },
    };

    private static Image MakeIcon() => new() { Size = new(48, 48), StopsPointer = false };
}
