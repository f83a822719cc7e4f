using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>What every window has that fills the screen: the top bar, and a dark ground through which the garage still glows.</summary>
public sealed class ScreenFrame : Widget
{
    private static readonly PanelStyle _ground = new(new Color(0x15131A).Fade(0.72f), Look.Night.Fade(0.9f));

    private readonly Window _window;
    private readonly List<Window> _covered = [];
    private (bool IsThere, UIScreen? Top, int? Count) _state;

    public ScreenFrame(Window window, string title, params Widget[] purses)
    {
        _window = window;
        (Anchor, StopsPointer) = (Anchor.Fill, true);
        Components.Add(new Backdrop());
        Children = [Bar = new ScreenBar(window, title, purses)];
    }

    public ScreenBar Bar { get; }

    /// <summary>How the garage is darkened, from the top to the bottom.</summary>
    public PanelStyle Ground { get; init; } = _ground;

    /// <summary>Off where a scene stands behind the panels: it is neither dimmed nor out of focus then.</summary>
    public bool HasGround
    {
        get;
        set
        {
            field = Get<Backdrop>()!.Enabled = value;
            Repaint();
        }
    } = true;

    /// <summary>Hides the screens below also without a ground, for a scene of its own.</summary>
    public bool HidesBelow { get; init; }

    /// <summary>Its own ground is dark enough.</summary>
    protected override void OnEnabled()
    {
        if (HasGround)
            _window.CoversGround = false;
    }

    protected override void OnFrame() => Cover((HasGround || HidesBelow) && _window is { Appearing: false, Dismissing: false });

    protected override void OnDisabled() => Cover(false);

    protected override void Paint(Painter painter)
    {
        if (HasGround)
            painter.Panel(Rect.Inset(-4), Ground);
    }

    /// <summary>The garage glows through, the words and buttons of the screens below don't.</summary>
    private void Cover(bool isThere)
    {
        var menus = App.ScreenManager;
        var state = (isThere, menus?.Top, menus?.Count);
        if (state == _state)
            return;
        _state = state;
        foreach (var window in _covered.Where(static window => window.Exists()))
            window.Placement.Covers--;
        _covered.Clear();
        if (!isThere || menus == null)
            return;
        // One from below may have been opened again above.
        var above = menus.Screens.TakeWhile(screen => !screen.Windows.Contains(_window)).ToList();
        _covered.AddRange(menus.Screens.Skip(above.Count + 1).SelectMany(static screen => screen.Windows).Distinct()
            .Where(window => window != _window && window.Exists() && !above.Exists(screen => screen.Windows.Contains(window))));
        foreach (var window in _covered)
            window.Placement.Covers++;
    }
}
