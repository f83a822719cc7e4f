using Duskroll.Engine.Input;
using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Ui;

// Windows that open automatically on the first screen: one each time the player comes home from a battle or starts the game, and besides
// only those that can't wait. The others are queued again after the next battle. None opens while the player moves the pointer or presses
// anything.
public sealed partial class ScreenManager
{
    private const float RestTime = 0.4f;

    /// <summary>Seconds without input before a window opens, after a return from another screen: the player is probably about to open the
    /// next one.</summary>
    private const float RestTimeAfterVisit = 2.5f;
    private const float OfferDelay = 1;

    /// <summary>All offers take turns with the other windows under this name.</summary>
    private const string AnyOffer = "Offer";

    private readonly SortedDictionary<WindowKey, WindowSchedule> _windows = [];
    private Vector2 _pointer;
    private float _restTime;
    private float _restNeeded = RestTime;
    private float _quietTime;
    private float _offerDelay = OfferDelay;

    /// <summary>The window that opens next; null when none waits, or when they all can wait until the player comes home again.</summary>
    private WindowKey? _next;

    /// <summary>True when a window has opened automatically since the last battle, or since the start of the game.</summary>
    public bool HasPoppedUp
    {
        get => Host.Get<SinceBattle>().HasPoppedUp;
        set
        {
            Host.Get<SinceBattle>().HasPoppedUp = value;
            ChooseNext();
        }
    }

    /// <summary>True when a queued window is about to open. Offers don't count.</summary>
    public bool WillPopUp => _next != null;

    public IReadOnlyDictionary<WindowKey, WindowSchedule> GetWindows() => _windows;

    /// <summary>Queues a window until the player is on the first screen. Each priority has one place, and the delay in seconds starts when
    /// the window is next in line. With <paramref name="canWait"/> false it comes before all others, and also when one has opened already.
    /// It is dropped when <paramref name="isStillOn"/> returns false by then.</summary>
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
        ChooseNext();
        return true;
    }

    /// <summary>Queues an offer, which waits for its turn also through battles. The window is created only when it is shown. An offer is
    /// repeated on another day at the earliest, and then less and less often; <paramref name="what"/> distinguishes offers in the same
    /// window. Each priority has one place. With <paramref name="endsSoon"/> it comes before all windows that can wait.</summary>
    public bool EnqueueOffer<T>(
        WindowPriority priority, Action<T>? prepare = null, Func<bool>? isStillOn = null, string what = "", Action? shown = null,
        bool endsSoon = false)
        where T : Window, new()
    {
        return !IsOpen(typeof(T).Name) && EnqueueOffer(
            new(priority, $"{typeof(T).Name}{what}", Make, prepare == null ? typeof(T).Name : null, isStillOn, shown, endsSoon));

        T Make(ScreenManager menus)
        {
            var window = menus.Take<T>();
            prepare?.Invoke(window);
            return window;
        }
    }

    /// <summary>Queues an offer in an existing window, until that is destroyed.</summary>
    public bool EnqueueOffer(Window window, WindowPriority priority, string what) =>
        !IsOnTop(window)
        && EnqueueOffer(new(priority, $"{window.Name}{what}", _ => window, window.Name, () => window.Exists(), Shown: null));

    private bool EnqueueOffer(WaitingOffers.Offer offer) =>
        !_windows.Keys.Any(key => key.Priority == offer.Priority) && Host.Get<WaitingOffers>().Add(offer);

    /// <summary>Removes an offer from the queue and counts it as shown, because the player has opened it himself.</summary>
    public void DequeueOffer<T>(string what) where T : Window => Host.Get<WaitingOffers>().MarkShown($"{typeof(T).Name}{what}");

    /// <summary>Blocks automatic windows for some seconds, for example during an animation on the home screen.</summary>
    public void DelayPopUps(float seconds) => _quietTime = MathF.Max(_quietTime, seconds);

    /// <summary>Removes a window from the queue, because the player has opened it himself.</summary>
    public void Dequeue(Window window)
    {
        foreach (var key in _windows.Keys.Where(key => key.Window == window).ToList())
            _windows.Remove(key);
        ChooseNext();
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

    /// <summary>Windows that can't wait come first, then those that opened automatically the most days ago, so that nothing waits forever
    /// behind daily news, then those with the highest priority.</summary>
    private void ChooseNext() => _next = _windows.Where(waiting => !HasPoppedUp || !waiting.Value.CanWait)
        .OrderBy(static waiting => waiting.Value.CanWait).ThenBy(static waiting => GetLastDay(waiting.Key.Window.Name))
        .Select(static waiting => (WindowKey?)waiting.Key).FirstOrDefault();

    protected override void OnFrame()
    {
        if (_quietTime > 0 && Count == 1)
            _quietTime -= Clock.Delta;
        UpdateRestTime();
        if (!WillPopUp)
            App.UserProfile?.MultiPacksTutorialBegin = true;
        // Waits until the home screen is visible.
        if ((!WillPopUp && (HasPoppedUp || Host.Get<WaitingOffers>().IsEmpty))
            || _quietTime > 0 || App.Instance.ChangingScene || App.ScreenOverlay.IsFading())
            return;
        if (_next is { } key)
            PopUpNext(key);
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

    private void PopUpNext(WindowKey key)
    {
        var schedule = _windows[key];
        if (schedule.Delay > 0)
        {
            schedule.Delay -= Clock.Delta;
            return;
        }
        if (Count > 1 || _restTime < _restNeeded
            || (schedule.CanWait && (Host.Get<WaitingOffers>().IsAnyEndingSoon || GetLastDay(AnyOffer) < GetLastDay(key.Window.Name))
                && Offer()))
            return;
        _windows.Remove(key);
        ChooseNext();
        if (!key.Window.Exists() || schedule.IsStillOn?.Invoke() == false)
            return;
        Log.Info($"{key.Window.Name} pops up");
        if (key.Window.Name == "MissionsWindow")
            AutoOpen(key.Window, MissionScreen, key.Window.Name, null, WaitAgain);
        else
            AutoOpen(key.Window, key.Window.Screen, key.Window.Name, schedule.Action, WaitAgain);

        void WaitAgain()
        {
            _windows.TryAdd(key, schedule);
            ChooseNext();
        }
    }

    /// <summary>Opens the next offer; returns false when none is due.</summary>
    private bool Offer()
    {
        _offerDelay = OfferDelay;
        var offers = Host.Get<WaitingOffers>();
        if (offers.Take() is not { } offer)
            return false;
        Log.Info($"{offer.Name} is offered");
        var window = offer.Make(this);
        AutoOpen(window, window.Screen, AnyOffer, _ => WaitingOffers.MarkShown(offer), () => offers.Add(offer));
        return true;
    }

    /// <summary>Called when the player returns to the first screen. The next automatic window waits until he has had time to go
    /// on.</summary>
    private void ComeBack()
    {
        if (Count == 1)
            (_restTime, _restNeeded) = (0, RestTimeAfterVisit);
    }

    /// <summary>Returns the day on which a window last opened automatically for this player, by the device's calendar, or 0.</summary>
    private static int GetLastDay(string name) =>
        Host.Current.Get<Preferences>().GetInt(LastDayKey(name)) is var day && day <= WaitingOffers.Today ? day : 0;

    private static string LastDayKey(string name) => App.UserProfile?.KeyOf($"PoppedUp{name}") ?? name;

    /// <summary>State that lasts until the next battle, also when the menus are reloaded in another language.</summary>
    private sealed class SinceBattle : IPlayerState
    {
        public bool HasPoppedUp { get; set; }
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
