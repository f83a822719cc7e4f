using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Decides what the player sees in the menus: a stack of screens, the rules for going back, and the windows that wait to
/// pop up. It fills the menus' canvas; the windows lie on it.</summary>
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

    /// <summary>Told of the screen that becomes current, before it is shown.</summary>
    public Action<UIScreen>? ShowScreenEvent { get; set; }

    /// <summary>Told of the screen that stops being current, before it is dismissed.</summary>
    public Action<UIScreen>? HideScreenEvent { get; set; }

    public Action? ShowPopUpEvent { get; set; }

    public Action? HidePopUpEvent { get; set; }

    /// <summary>False while somebody forbids going back.</summary>
    public bool CanDismissExternal => _holders.Count == 0;

    public UIScreen? Top => _screens.Top;

    public int Count => _screens.Count;

    /// <summary>The open screens, the current one first.</summary>
    public IReadOnlyList<UIScreen> Screens => _screens.Screens;

    private bool CanGoBack => CanDismissExternal && !(_dismissingScreen.Exists() && _dismissingScreen.IsDimissing());

    /// <summary>Somebody forbids going back, until he allows it again. Each of them counts.</summary>
    public void HoldBack(object holder, bool isHeld)
    {
        if (isHeld)
            _holders.Add(holder);
        else
            _holders.Remove(holder);
    }

    /// <summary>Makes a screen the current one. What lay over the former one goes, and so does the former one itself.</summary>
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
            ComeBackFrom(previous);
            HideScreenEvent.Raise(previous);
            previous.Dismiss();
        }
        ShowScreenEvent.Raise(screen);
        BringToFront(screen);
        screen.Show();
        foreach (var closed in gone)
            KeepShared(closed);
    }

    public void AppendWindow(Window? window) => AppendNewWindow(window);

    /// <summary>Shows a window over the current screen, as a screen of its own; none when there is nothing to lie over.</summary>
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

    /// <summary>Leaves the current screen; never the last one.</summary>
    public void Back()
    {
        if (Count < 2)
            return;
        var top = Top!;
        if (!Pop(top) || top.IsAppended || Top is not { } below)
            return;
        below.Show();
        ComeBackFrom(top);
        ShowScreenEvent.Raise(below);
    }

    /// <summary>What still closes keeps nobody from leaving who has done what he was there for. A press of the back key waits for
    /// it.</summary>
    public void ForgetClosing() => _dismissingScreen = null;

    /// <summary>Takes a screen away, wherever it is on the stack. While another one closes, nothing happens.</summary>
    public bool Pop(UIScreen screen)
    {
        if (!CanGoBack || !_screens.Remove(screen))
            return false;
        Close(screen);
        return true;
    }

    /// <summary>The back key: leaves the current screen if it allows that, and asks at the last one whether to quit.</summary>
    public void Escape()
    {
        if (Count == 1 && CanGoBack)
            AskToQuit();
        else if (Count > 1 && Top!.AllowEscape && Top.Windows is [var window] && window.Get<PopUpBuilder>() is { } popUp)
            popUp.Dismiss();
        else if (Count > 1 && Top!.AllowEscape)
            Back();
    }

    /// <summary>Forgets the screen below the current one.</summary>
    public void RemovePreviewScreen()
    {
        if (Count > 1)
            _screens.RemoveAt(1);
    }

    /// <summary>Takes a screen that has closed by itself off the stack, and tells nobody: what lies below was never left.</summary>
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
        // Unlike going back, this does not wait for a screen that closes: what was pressed has been done, and must not be
        // there to be pressed again.
        if (Count > 1 && CanDismissExternal && popUp.Get<Window>() is { } window && IsOnTop(window))
            Close(_screens.Pop()!);
        HidePopUpEvent.Raise();
    }

    protected override void OnCreated()
    {
        PopUp.Displayers.Add(this);
        Object.Add(new GarageAudio());
    }

    protected override void OnDestroyed() => PopUp.Displayers.Remove(this);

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

    /// <summary>A window of a closed screen stays when one that can still be seen has it too.</summary>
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

    /// <summary>What was made or opened later lies over what was there.</summary>
    private static void BringToFront(UIScreen screen)
    {
        foreach (var window in screen.Windows)
            window.Object.SiblingIndex = int.MaxValue;
    }
}
