using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// What every window has that fills the screen: the top bar, and a dark ground through which the garage still glows.
public sealed class ScreenFrame : Widget
{
    private static readonly PanelStyle _ground = new(new Color(0x15131A).Fade(0.72f), Look.Night.Fade(0.9f));

    public ScreenFrame(Window window, string title, params Widget[] purses)
    {
        (Anchor, StopsPointer) = (Anchor.Fill, true);
        Components.Add(new Backdrop());
        Children = [Bar = new TopBar(window, title, purses)];
    }

    public TopBar Bar { get; }

    /// Off where a scene stands behind the panels: it is neither dimmed nor out of focus then.
    public bool HasGround
    {
        get;
        set
        {
            field = Get<Backdrop>()!.Enabled = value;
            Repaint();
        }
    } = true;

    protected override void Paint(Painter painter)
    {
        if (HasGround)
            painter.Panel(Rect.Inset(-4), _ground);
    }
}
