using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Keeps a window open for its first seconds: no cross and no back key. However it goes, both are there again after
/// that.</summary>
public sealed class HeldWindow(float seconds) : Component
{
    private CloseButton? _close;
    private bool _isHeld;

    public static void Hold(Window window, float seconds = 5) =>
        window.Object.AddChild(new SceneObject("Held").Add(new HeldWindow(seconds)).Object);

    protected override void OnEnabled()
    {
        _close = Object.Parent!.GetBelow<CloseButton>();
        _isHeld = true;
        _close?.Active = false;
        App.ScreenManager?.HoldBack(this, true);
        After(seconds, Release);
    }

    protected override void OnDisabled() => Release();

    private void Release()
    {
        if (!_isHeld)
            return;
        _isHeld = false;
        if (_close.Exists())
            _close.Active = true;
        App.ScreenManager?.HoldBack(this, false);
        Object.Destroy();
    }
}
