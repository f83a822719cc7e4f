using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Home;

/// The strip at the left edge of the home screen: missions, the legion, letters and the like.
public sealed class SideBarWindow : Window
{
    private readonly HomeParts _buttons = new(HomeEdge.Left);
    private Panel _strip = null!;

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(-80, 0));

    protected override void Build() => Children =
    [
        _strip = new Panel(Look.Plate)
        {
            Anchor = Anchor.TopLeft, Position = new(40, -140), Components = { new VerticalLayout { Padding = new(0, 9) } }, Children = _buttons.Widgets,
        },
    ];

    protected override void OnFrame() => _strip.Active = _buttons.Update() > 0;
}
