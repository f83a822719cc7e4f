using Duskroll.Engine.Drawing;

namespace Duskroll.Ui;

/// <summary>A group of windows that open and close together. The screen manager keeps the screens on a stack.</summary>
public class UIScreen : Component
{
    private const float RemainTime = 1;

    private int _windowCount;
    private Camera? _currentCam;
    private int? _hash;
    private DelayedCall? _end;

    /// <summary>Whether it covers the whole view, so that the main camera can be disabled.</summary>
    public bool FullScreen { get; set; }

    /// <summary>Whether the back key closes it.</summary>
    public bool AllowEscape { get; set; } = true;

    public List<Window> Windows { get; set; } = [];

    /// <summary>Whether it lies over the screen below instead of replacing it.</summary>
    public bool IsAppended { get; set; }

    public bool DestroyOnDismiss { get; set; }

    /// <summary>An additional panel that is active while the screen is open.</summary>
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

    [Unused]
    public bool IsActive() => Windows.Exists(w => w.Active);

    public bool IsDimissing() => Windows.Exists(static w => w is { Destroyed: false, Dismissing: true });

    /// <summary>Screens with the same name and the same windows are equal.</summary>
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
