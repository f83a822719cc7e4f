using Duskroll.Players;

namespace Duskroll.Ui;

// The windows that wait until the player is back at the first screen.
public sealed partial class ScreenManager
{
    private readonly SortedDictionary<WindowKey, WindowSchedule> _windows = [];
    private float _quietTime;

    public IReadOnlyDictionary<WindowKey, WindowSchedule> GetWindows() => _windows;

    /// Lets a window pop up as soon as the player is at the first screen. Only one can wait under each priority, and the
    /// delay runs from when it is the next.
    public bool EnqueueWindow(Window window, WindowPriority priority, Action<UIScreen>? presented = null, float delay = 1)
    {
        if (!window.Exists())
            return false;
        var key = new WindowKey(window, priority);
        if (_windows.ContainsKey(key))
        {
            Log.Info($"{window.Name} waits already");
            return false;
        }
        if (IsOnTop(window))
        {
            Log.Info($"{window.Name} is shown already");
            return false;
        }
        Log.Info($"{window.Name} will pop up");
        _windows.Add(key, new(presented, delay));
        return true;
    }

    /// Something at home is worth seeing: for so many seconds nothing pops up over it.
    public void KeepQuiet(float seconds) => _quietTime = MathF.Max(_quietTime, seconds);

    /// The player has found it by himself.
    public void Dequeue(Window window)
    {
        foreach (var key in _windows.Keys.Where(key => key.Window == window).ToList())
            _windows.Remove(key);
    }

    protected override void OnFrame()
    {
        if (_quietTime > 0 && Count == 1)
            _quietTime -= Clock.Delta;
        if (_windows.Count == 0)
        {
            App.UserProfile?.MultiPacksTutorialBegin = true;
            return;
        }
        // Home is seen first.
        if (_quietTime > 0 || App.Instance.ChangingScene || App.ScreenOverlay.IsFading())
            return;
        var (key, schedule) = _windows.First();
        if (schedule.Delay > 0)
        {
            schedule.Delay -= Clock.Delta;
            return;
        }
        if (Count > 1)
            return;
        _windows.Remove(key);
        if (!key.Window.Exists())
            return;
        Log.Info($"{key.Window.Name} pops up");
        if (key.Window.Name == "MissionsWindow")
            ShowScreen(MissionScreen ?? Take("MissionPopUp") as UIScreen);
        else if (key.Window.Screen is { } page)
        {
            ShowScreen(page);
            schedule.Action?.Invoke(page);
        }
        else if (AppendNewWindow(key.Window) is { } screen)
            schedule.Action?.Invoke(screen);
    }

    /// Sorted by priority alone.
    public readonly record struct WindowKey(Window Window, WindowPriority Priority) : IComparable<WindowKey>
    {
        public int CompareTo(WindowKey other) => other.Priority - Priority;
    }

    public sealed class WindowSchedule(Action<UIScreen>? action, float delay)
    {
        public Action<UIScreen>? Action { get; } = action;

        /// Seconds until it may be shown.
        public float Delay { get; set; } = delay;
    }
}
