/*
 * Builds the banner and the animator that moves it. DisplayNext in the other half of the class
 * fills in text and icon, activates the container and sets one trigger; the links below turn that
 * trigger into a slide or a shake. Both clips write the position of the container, so its resting
 * place of -140 has to agree in all of them.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

public sealed partial class GenericMessage
{
    private readonly Picture _iconWarning = Icons.Get("warning");
    private readonly Picture _iconError = Icons.Get("error");
    private Animator _containerAnimator = null!;
    private Widget _container = null!;
    private Label _message = null!;
    private Image _messageIcon = null!;

    protected override void Build()
    {
        Children =
        [
            _container = new Panel(Look.MarkedPlate with { Shadow = 24, ShadowDrop = 6 })
            {
                // Inactive until the first message. DisplayNext also reads this flag to tell a
                // repeated message, which shakes, from one that has to slide in.
                Anchor = Anchor.Top, Position = new(0, -140), StopsPointer = false, Active = false,
                Components = { new HorizontalLayout { Padding = new(32, 20), Spacing = 18, Align = Anchor.Centre, Stretch = false } },
                Children =
                [
                    _messageIcon = new Image { Size = new(44, 44), StopsPointer = false },
                    _message = new Label(Look.Strong),
                ],
            },
        ];
        Components.Add(_containerAnimator = new Animator());
        // "In" fades from 0 to 1 while y goes from -100 to -140; halfway it is at -120. "Again"
        // swings x by up to 14 and must end at 0, or the banner would stay off centre.
        _containerAnimator.States.AddRange(
        [
            new("Out"),
            new(
                "Again",
                new("Again")
                {
                    { Curve.Smooth(
                        (0, 0), (0.05f, 14), (0.12f, -12), (0.2f, 8), (0.28f, -4), (0.34f, 0)), x => _container.Position = new(x, -140) },
                }),
            new(
                "In",
                new("In") { { Curve.Ease(0, 1, 0.2f), x => (_container.Alpha, _container.Position) = (x, new(0, -100 - (40 * x))) } }),
        ]);
        // The links from a state to itself restart its clip, for a new message during "In" or
        // another repeat during "Again". "Out" has no link for TriggerAgain, so a hidden banner
        // can only come back through "In".
        _containerAnimator.Links.AddRange(
        [
            new("Out", "In") { On = TriggerContainerIn },
            new("In", "In") { On = TriggerContainerIn },
            new("In", "Out") { On = TriggerContainerOut },
            new("In", "Again") { On = TriggerAgain },
            new("Again", "Again") { On = TriggerAgain },
            new("Again", "In") { On = TriggerContainerIn },
            new("Again", "Out") { On = TriggerContainerOut },
        ]);
    }
}
