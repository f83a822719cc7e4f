using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Manages the menus' screens as a stack, the back navigation, and the windows that open automatically.</summary>
public sealed partial class ScreenManager : Widget, IPopUpDisplayer, IMenus
{
    private readonly ScreenStack _screens = new();
    private readonly HashSet<object> _holders = [];
    private UIScreen? _dismissingScreen;

    public ScreenManager()
    {
        Anchor = Anchor.Fill;
        Object.Tag = nameof(ScreenManager);
        Components.Add(new EscapeHandler { EscapePressed = Escape });
    }

    /// <summary>Called before a screen becomes the current one.</summary>
    public Action<UIScreen>? ShowScreenEvent { get; set; }

    /// <summary>Called before the current screen is dismissed.</summary>
    public Action<UIScreen>? HideScreenEvent { get; set; }

    public Action? ShowPopUpEvent { get; set; }

    public Action? HidePopUpEvent { get; set; }

    /// <summary>False while any holder blocks the back navigation.</summary>
    public bool CanDismissExternal => _holders.Count == 0;

    public UIScreen? Top => _screens.Top;

    public int Count => _screens.Count;

    /// <summary>The open screens, the current one first.</summary>
    public IReadOnlyList<UIScreen> Screens => _screens.Screens;

    private bool CanGoBack => CanDismissExternal && !(_dismissingScreen.Exists() && _dismissingScreen.IsDimissing());

    /// <summary>Blocks the back navigation until the same holder releases it.</summary>
    public void SetBackBlocked(object holder, bool isBlocked)
    {
        if (isBlocked)
            _holders.Add(holder);
        else
            _holders.Remove(holder);
    }

    /// <summary>Makes a screen the current one, and closes the former one with everything above it.</summary>
    public void ShowScreen(UIScreen? screen)
    {
        if (!screen.Exists())
            return;
        var previous = Top;
        List<UIScreen> gone = [];
        if (!screen.IsAppended)
        {
            while (previous is { IsAppended: true })
            {
                gone.Add(previous);
                _screens.Pop()!.Dismiss();
                previous = Top;
            }
        }
        _screens.PopInStack(screen, popped =>
        {
            gone.Add(popped);
            popped.Dismiss();
        });
        _screens.Push(screen);
        if (previous != null && !screen.IsAppended)
        {
            ComeBack();
            HideScreenEvent.Raise(previous);
            previous.Dismiss();
        }
        ShowScreenEvent.Raise(screen);
        BringToFront(screen);
        screen.Show();
        foreach (var closed in gone)
            KeepShared(closed);
        DequeueShown(screen);
    }

    public void AppendWindow(Window? window) => AppendNewWindow(window);

    /// <summary>Shows a window over the current screen, as a screen of its own; returns null when no screen is open.</summary>
    public UIScreen? AppendNewWindow(Window? window)
    {
        if (Count == 0 || !window.Exists())
            return null;
        if (window.Object.Parent == null)
            Object.AddChild(window.Object);
        window.CoversGround = !window.LeavesGroundFree;
        var item = new SceneObject($"AppendedScreen{window.Name}");
        Object.AddChild(item);
        var screen = item.Add(new UIScreen { AllowEscape = window.AllowEscape });
        screen.Append(window);
        ShowScreen(screen);
        return screen;
    }

    /// <summary>Shows a screen over the current one.</summary>
    public void AppendScreen(UIScreen? screen)
    {
        if (Count == 0 || !screen.Exists())
            return;
        screen.IsAppended = true;
        ShowScreen(screen);
    }

    /// <summary>Closes the current screen, unless it is the last one.</summary>
    public void Back()
    {
        if (Count < 2)
            return;
        var top = Top!;
        // Closing may have opened a window above the screen below.
        if (!Pop(top) || top.IsAppended || Screens.FirstOrDefault(static screen => !screen.IsAppended) is not { } below)
            return;
        below.Show();
        App.GarageAudio?.PlayBackWithoutAnimation();
        ComeBack();
        ShowScreenEvent.Raise(below);
    }

    /// <summary>Allows going back although another screen is still closing. The back key waits for that instead.</summary>
    public void IgnoreClosing() => _dismissingScreen = null;

    /// <summary>Closes a screen anywhere on the stack; returns false while going back is blocked or another screen is closing.</summary>
    public bool Pop(UIScreen screen)
    {
        if (!CanGoBack || !_screens.Remove(screen))
            return false;
        Close(screen);
        return true;
    }

    /// <summary>Handles the back key: closes the current screen if that allows it, and asks whether to quit on the last one.</summary>
    public void Escape()
    {
        if (Count == 1 && CanGoBack && !IsCovered())
            AskToQuit();
        else if (Count > 1 && Top!.AllowEscape && Top.Windows is [var window] && window.Get<PopUpBuilder>() is { } popUp)
            popUp.Dismiss();
        else if (Count > 1 && Top!.AllowEscape)
            Back();
    }

    /// <summary>Removes the screen below the current one from the stack.</summary>
    public void RemovePreviewScreen()
    {
        if (Count > 1)
            _screens.RemoveAt(1);
    }

    /// <summary>Removes a screen that has closed by itself, without raising events.</summary>
    public void Forget(UIScreen screen) => _screens.Remove(screen);

    public bool IsOnTop(Window window) => Top?.Windows.Contains(window) == true;

    void IPopUpDisplayer.ShowPopUp(SceneObject popUp)
    {
        Object.AddChild(popUp);
        AppendNewWindow(popUp.Get<Window>());
        ShowPopUpEvent.Raise();
    }

    void IPopUpDisplayer.HidePopUp(SceneObject popUp)
    {
        // Unlike going back, this is never blocked: the popup's action is done, and must not be triggered twice.
        if (Count > 1 && popUp.Get<Window>() is { } window && IsOnTop(window))
            Close(_screens.Pop()!);
        HidePopUpEvent.Raise();
    }

    protected override void OnCreated()
    {
        PopUp.Displayers.Add(this);
        Object.Add(new GarageAudio());
    }

    protected override void OnDestroyed()
    {
        PopUp.Displayers.Remove(this);
        if (App.State != App.AppState.Menus)
            Host.Remove<SinceBattle>();
    }

    /// <summary>True while another picture covers the menus, such as the start screen.</summary>
    private bool IsCovered()
    {
        var display = Host.Get<Display>();
        return display.GetTop(new Vector2(display.Width, display.Height) / 2) is { } top && !top.IsWithin(Object);
    }

    private static void AskToQuit() => PopUp.Build()
        .WithChoice(Texts.LeaveTitle, Texts.LeaveMessage, Texts.Stay, Texts.Leave, static () => App.Quit(fadeOut: true))
        .Show();

    private void Close(UIScreen screen)
    {
        _dismissingScreen = screen;
        HideScreenEvent.Raise(screen);
        screen.Dismiss();
        if (screen.IsAppended)
            KeepShared(screen);
    }

    /// <summary>Keeps windows of a closed screen open when a visible screen contains them as well.</summary>
    private void KeepShared(UIScreen closed)
    {
        foreach (var screen in Screens.ToArray())
        {
            foreach (var window in closed.Windows)
            {
                if (window.Exists() && screen.Windows.Contains(window) && (window.Dismissing || !window.ActiveInScene))
                    window.Show();
            }
            if (!screen.IsAppended)
                return;
        }
    }

    /// <summary>Moves a screen's windows above all others.</summary>
    private static void BringToFront(UIScreen screen)
    {
        foreach (var window in screen.Windows)
            window.Object.SiblingIndex = int.MaxValue;
    }
}
