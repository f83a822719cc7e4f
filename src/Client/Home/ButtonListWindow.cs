/*
 * Fills the bottom edge of the home screen with the parts registered for it, caps each button with
 * snow and updates the parts every frame.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>The buttons along the bottom edge of the home screen.</summary>
public sealed class ButtonListWindow : Window
{
    private readonly HomeParts _sections = new(HomeEdge.Bottom);

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(0, -80));

    protected override void Build()
    {
        Children = [_sections.On(new HorizontalLayout { Anchor = Anchor.BottomLeft, Position = new(40, 40), Spacing = 12 })];
        // The search walks the object tree, so the buttons must already be attached through
        // Children.
        foreach (var section in Object.GetAllBelow<HomeButton>())
        {
            var snow = new SnowCap();
            section.Object.AddChild(snow.Object);
            // Behind the buttons.
            snow.Object.SiblingIndex = 0;
        }
    }

    protected override void OnFrame() => _sections.Update();
}
