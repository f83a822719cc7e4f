/*
 * Stacks the event carousel above a grid of tiles and updates the contents of both in each frame.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>The column on the right of the home screen: a banner carousel above tiles.</summary>
public sealed class RightSideHomeWindow : Window
{
    private readonly HomeParts _tiles = new(HomeEdge.Right);
    private ScrollViewGuideWindow _events = null!;

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(80, 0));

    protected override void Build() => Children =
    [
        new VerticalLayout
        {
            // The width is that of two tiles and their gap, 2 * 165 + 11 = 341, and equals the
            // carousel's card width.
            Anchor = Anchor.TopRight, Position = new(-40, -140), Width = 341, Spacing = 20, Children =
            [
                _events = new ScrollViewGuideWindow(),
                _tiles.On(new GridLayout { Columns = 2, CellSize = new(165, 108), Spacing = new(11, 10), Align = Anchor.TopLeft }),
            ],
        },
    ];

    protected override void OnFrame()
    {
        // Called from here and not by the carousel itself, so a hidden carousel is still updated
        // and returns when a banner appears.
        _events.Active = _events.Update() > 0;
        _tiles.Update();
    }
}
