using Duskroll.Engine.Input;
using Duskroll.Players;

namespace Duskroll.Ui;

// Windows that open automatically on the first screen. Announcements come first, by priority and at most two per visit; an offer follows
// only when there was no announcement. None opens while the player moves the pointer or presses anything.
public sealed partial class ScreenManager
{
    private const float RestTime = 0.4f;

    /// <summary>Seconds without input before a window opens, after a return from another screen: the player is probably about to open the
    /// next one.</summary>
    private const float RestTimeAfterVisit = 2.5f;
    private const float OfferDelay = 1;
    private const int MaxInARow = 2;

    private readonly SortedDictionary<WindowKey, WindowSchedule> _windows = [];
    private Vector2 _pointer;
    private float _restTime;
    private float _restNeeded = RestTime;
    private float _quietTime;
    private float _offerDelay = OfferDelay;
    private bool _hasOffered;
    private int _inARow;

    /// <summary>True when a window is queued that can't wait until tomorrow.</summary>
    private bool _isUrgent;

    /// <summary>True when the player has left the first screen himself, not through an automatic window.</summary>
    private bool _isOwnVisit;

    public IReadOnlyDictionary<WindowKey, WindowSchedule> GetWindows() => _windows;

    /// <summary>Queues a window until the player is on the first screen. Each priority has one place, and the delay in seconds starts when
    /// the window is next in line. With <paramref name="canWait"/> false it comes before all others and ignores the limit per visit. It is
    /// dropped when <paramref name="isStillOn"/> returns false by then.</summary>
    public bool EnqueueWindow(
        Window window, WindowPriority priority, Action<UIScreen>? presented = null, float delay = 1, bool canWait = true,
        Func<bool>? isStillOn = null)
    {
        if (!window.Exists())
            return false;
        var key = new WindowKey(window, priority);
        if (_windows.ContainsKey(key))
        {
            Log.Info($"{window.Name} is queued already");
            return false;
        }
        if (IsOnTop(window))
        {
            Log.Info($"{window.Name} is shown already");
            return false;
        }
        Log.Info($"{window.Name} is queued");
        _windows.Add(key, new(presented, delay, canWait, isStillOn));
        UpdateUrgent();
        return true;
    }

    /// <summary>Queues an offer; one is shown per return to the first screen, and the queue survives battles. The window is created only
    /// when it is shown. An offer is repeated on another day at the earliest, and then less and less often; <paramref name="what"/>
    /// distinguishes offers in the same window. Each priority has one place.</summary>
    public bool EnqueueOffer<T>(WindowPriority priority, Action<T>? prepare = null, Func<bool>? isStillOn = null, string what = "")
        where T : Window, new() =>
        !IsOpen(typeof(T).Name) && EnqueueOffer(priority, new($"{typeof(T).Name}{what}", isStillOn, menus =>
        {
            var window = menus.Take<T>();
            prepare?.Invoke(window);
            return window;
        }, prepare == null ? typeof(T).Name : null));

    /// <summary>Queues an offer in an existing window, until that is destroyed.</summary>
    public bool EnqueueOffer(Window window, WindowPriority priority, string what) =>
        !IsOnTop(window) && EnqueueOffer(priority, new($"{window.Name}{what}", () => window.Exists(), _ => window, window.Name));

    private bool EnqueueOffer(WindowPriority priority, WaitingOffers.Offer offer) =>
        !_windows.Keys.Any(key => key.Priority == priority) && Host.Get<WaitingOffers>().Add(priority, offer);

    /// <summary>Removes an offer from the queue and counts it as shown, because the player has opened it himself.</summary>
    public void DequeueOffer<T>(string what) where T : Window => Host.Get<WaitingOffers>().MarkShown($"{typeof(T).Name}{what}");

    /// <summary>Blocks automatic windows for some seconds, for example during an animation on the home screen.</summary>
    public void DelayPopUps(float seconds) => _quietTime = MathF.Max(_quietTime, seconds);

    /// <summary>Removes a window from the queue, because the player has opened it himself.</summary>
    public void Dequeue(Window window)
    {
        foreach (var key in _windows.Keys.Where(key => key.Window == window).ToList())
            _windows.Remove(key);
        UpdateUrgent();
    }

    /// <summary>Removes a screen's windows from the queues and counts them as shown, because the player has opened them himself.</summary>
    private void DequeueShown(UIScreen screen)
    {
        foreach (var window in screen.Windows)
            Host.Get<WaitingOffers>().MarkOpened(window.Name);
        foreach (var (key, schedule) in _windows.Where(waiting => screen.Windows.Contains(waiting.Key.Window)).ToList())
        {
            Dequeue(key.Window);
            schedule.Action?.Invoke(screen);
        }
    }

    private void UpdateUrgent() => _isUrgent = _windows.Values.Any(static waiting => !waiting.CanWait);

    protected override void OnFrame()
    {
        if (_quietTime > 0 && Count == 1)
            _quietTime -= Clock.Delta;
        UpdateRestTime();
        var isOver = _windows.Count == 0 || (_inARow >= MaxInARow && !_isUrgent);
        if (isOver)
            App.UserProfile?.MultiPacksTutorialBegin = true;
        var isOffering = isOver && !_hasOffered && !Host.Get<WaitingOffers>().IsEmpty;
        // Waits until the home screen is visible.
        if ((isOver && !isOffering) || _quietTime > 0 || App.Instance.ChangingScene || App.ScreenOverlay.IsFading())
            return;
        if (!isOver)
            PopUpNext();
        else if (Count == 1 && (_offerDelay -= Clock.Delta) <= 0 && _restTime >= _restNeeded)
            Offer();
    }

    private void UpdateRestTime()
    {
        var devices = Host.Get<Devices>();
        var isBusy = devices.MousePosition != _pointer || devices.IsHeld(MouseButton.Left) || devices.Touches.Count > 0
            || devices.IsAnythingPressed;
        _pointer = devices.MousePosition;
        _restTime = isBusy ? 0 : _restTime + Clock.UnscaledDelta;
    }

    private void PopUpNext()
    {
        var (key, schedule) = _windows.FirstOrDefault(static waiting => !waiting.Value.CanWait) is { Value: not null } urgent
            ? urgent
            : _windows.First();
        if (schedule.Delay > 0)
        {
            schedule.Delay -= Clock.Delta;
            return;
        }
        if (Count > 1 || _restTime < _restNeeded)
            return;
        _windows.Remove(key);
        UpdateUrgent();
        if (!key.Window.Exists() || schedule.IsStillOn?.Invoke() == false)
            return;
        Log.Info($"{key.Window.Name} pops up");
        _inARow++;
        _hasOffered = true;
        if (key.Window.Name == "MissionsWindow")
            AutoOpen(key.Window, MissionScreen, putOff: WaitAgain);
        else
            AutoOpen(key.Window, key.Window.Screen, schedule.Action, WaitAgain);

        void WaitAgain()
        {
            _windows.TryAdd(key, schedule);
            UpdateUrgent();
        }
    }

    /// <summary>Called when the player returns to the first screen. The next automatic window waits until he has had time to go on, and the
    /// limit per visit begins anew unless an automatic window had led him away.</summary>
    private void ComeBack()
    {
        if (Count > 1)
            return;
        (_restTime, _restNeeded) = (0, RestTimeAfterVisit);
        if (_isOwnVisit)
            _inARow = 0;
    }

    private void Offer()
    {
        _offerDelay = OfferDelay;
        if (Host.Get<WaitingOffers>().Take() is not { } offer)
            return;
        (_hasOffered, _inARow) = (true, MaxInARow);
        Log.Info($"{offer.Name} is offered");
        var window = offer.Make(this);
        AutoOpen(window, window.Screen);
    }

    /// <summary>Sorted by priority only.</summary>
    public readonly record struct WindowKey(Window Window, WindowPriority Priority) : IComparable<WindowKey>
    {
        public int CompareTo(WindowKey other) => other.Priority - Priority;
    }

    public sealed class WindowSchedule(Action<UIScreen>? action, float delay, bool canWait, Func<bool>? isStillOn)
    {
        public bool CanWait { get; } = canWait;

        public Action<UIScreen>? Action { get; } = action;

        public Func<bool>? IsStillOn { get; } = isStillOn;

        /// <summary>Remaining seconds until it may be shown.</summary>
        public float Delay { get; set; } = delay;
    }
}
