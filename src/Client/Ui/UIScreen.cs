using Duskroll.Engine.Drawing;

namespace Duskroll.Ui;

/// Windows that open and close together. The screen manager keeps screens on a stack.
public class UIScreen : Component
{
    private const float RemainTime = 1;

    private int _windowCount;
    private Camera? _currentCam;
    private int? _hash;
    private DelayedCall? _end;

    /// It covers the whole view: the main camera rests while it is open.
    public bool FullScreen { get; set; }

    /// The back key may leave it.
    public bool AllowEscape { get; set; } = true;

    public List<Window> Windows { get; set; } = [];

    /// It lies over the screen below instead of taking its place.
    public bool IsAppended { get; set; }

    public bool DestroyOnDismiss { get; set; }

    /// A further panel that is there while the screen is.
    public SceneObject? ClanWar { get; set; }

    public Action? WillShow { get; set; }

    public Action? WillDismiss { get; set; }

    public virtual void Show()
    {
        _end?.Cancel();
        _windowCount = Windows.Count;
        foreach (var window in Windows.ToArray())
        {
            window.EventOnOpenTransitionFinished -= Opened;
            window.EventOnOpenTransitionFinished += Opened;
            window.Show();
            window.MoveToFront();
        }
        WillShow?.Invoke();
        ClanWar?.Active = true;
    }

    public virtual void Dismiss()
    {
        foreach (var window in Windows.ToArray())
        {
            window.EventOnOpenTransitionFinished -= Opened;
            window.Dismiss();
        }
        if (DestroyOnDismiss && !Destroyed)
            _end = After(RemainTime, Object.Destroy);
        WillDismiss?.Invoke();
        if (FullScreen && _currentCam.Exists())
            _currentCam.Enabled = true;
        _currentCam = null;
        ClanWar?.Active = false;
    }

    public void Append(Window window)
    {
        DestroyOnDismiss = IsAppended = true;
        Windows.Add(window);
    }

    public bool IsActive() => Windows.Exists(w => w.Active);

    public bool IsDimissing() => Windows.Exists(w => w.Dismissing);

    /// Two screens of the same name with the same windows are the same to the stack.
    public override bool Equals(object? other) =>
        other is UIScreen { Destroyed: false } screen && !Destroyed && screen.GetHashCode() == GetHashCode()
        && screen.Windows.ToHashSet().SetEquals(Windows);

    public override int GetHashCode() => _hash ??= Name.GetHashCode();

    private void Opened(Window window)
    {
        window.EventOnOpenTransitionFinished -= Opened;
        if (--_windowCount != 0 || !FullScreen || Camera.Main is not { } camera)
            return;
        _currentCam = camera;
        camera.Enabled = false;
    }
}
