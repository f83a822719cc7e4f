/*
 * Hold attaches a temporary child object to the window. Enabling it starts the hold, and Release
 * ends it after the given seconds or as soon as the child is disabled.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Prevents a window from being closed for some seconds: hides the close button and blocks the back key.</summary>
public sealed class HeldWindow(float seconds) : Component
{
    private CloseButton? _close;
    private bool _isHeld;

    /// <summary>
    /// The separate child lets Release destroy the hold without destroying the window.
    /// </summary>
    public static void Hold(Window window, float seconds = 5) =>
        window.Object.AddChild(new SceneObject("Held").Add(new HeldWindow(seconds)).Object);

    protected override void OnEnabled()
    {
        _close = Object.Parent!.GetBelow<CloseButton>();
        _isHeld = true;
        _close?.Active = false;
        App.ScreenManager?.SetBackBlocked(this, true);
        After(seconds, Release);
    }

    protected override void OnDisabled() => Release();

    private void Release()
    {
        if (!_isHeld)
            return;
        // Cleared before Destroy, so that a second call, from the timer or from OnDisabled, does
        // nothing.
        _isHeld = false;
        if (_close.Exists())
            _close.Active = true;
        App.ScreenManager?.SetBackBlocked(this, false);
        Object.Destroy();
    }
}
