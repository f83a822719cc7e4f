using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Frame of full-screen windows: the top bar and a dark, blurred background.</summary>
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

    /// <summary>Style of the background gradient.</summary>
    public PanelStyle Ground { get; init; } = _ground;

    /// <summary>Whether the scene behind is darkened and blurred.</summary>
    public bool HasGround
    {
        get;
        set
        {
            field = Get<Backdrop>()!.Enabled = value;
            Repaint();
        }
    } = true;

    /// <summary>Whether the screens below are hidden even without a background.</summary>
    public bool HidesBelow { get; init; }

    /// <summary>The frame's background replaces the usual dimming.</summary>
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

    /// <summary>Hides the screens below, while the 3D scene stays visible.</summary>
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
        // A screen from below may have been opened again above this one.
        var above = menus.Screens.TakeWhile(screen => !screen.Windows.Contains(_window)).ToList();
        _covered.AddRange(menus.Screens.Skip(above.Count + 1).SelectMany(static screen => screen.Windows).Distinct()
            .Where(window => window != _window && window.Exists() && !above.Exists(screen => screen.Windows.Contains(window))));
        foreach (var window in _covered)
            window.Placement.Covers++;
    }
}
