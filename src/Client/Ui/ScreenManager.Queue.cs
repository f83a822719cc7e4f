using Duskroll.Engine.Input;
using Duskroll.Players;

namespace Duskroll.Ui;

// The windows that wait until the player is back at the first screen. Those that bring something come by their priority, two at
// the most, and the others the next time that he is there; one that sells something only when there was none of them. None
// opens while the player moves or presses anything.
public sealed partial class ScreenManager
{
    private const float RestTime = 0.4f;

    /// <summary>Who comes home from another screen is on his way to the next one.</summary>
    private const float RestTimeAfterVisit = 2.5f;
    private const float OfferDelay = 1;
    private const int MostInARow = 2;

    private readonly SortedDictionary<WindowKey, WindowSchedule> _windows = [];
    private Vector2 _pointer;
    private float _restTime;
    private float _restNeeded = RestTime;
    private float _quietTime;
    private float _offerDelay = OfferDelay;
    private bool _hasOffered;
    private int _inARow;

    /// <summary>Something waits that would be gone tomorrow.</summary>
    private bool _isUrgent;
    private UIScreen? _poppedUp;

    public IReadOnlyDictionary<WindowKey, WindowSchedule> GetWindows() => _windows;

    /// <summary>Lets a window pop up as soon as the player is at the first screen. Only one can wait under each priority, and the
    /// delay runs from when it is the next. What would be gone tomorrow can't wait: it comes before all others, however many came
    /// already.</summary>
    public bool EnqueueWindow(Window window, WindowPriority priority, Action<UIScreen>? presented =
        null, float delay = 1, bool canWait = true)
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
        _windows.Add(key, new(presented, delay, canWait));
        NoteUrgent();
        return true;
    }

    /// <summary>Lets a window that sells something come up by itself. One does each time the player comes home, the others wait for the
    /// next time, also through a battle: so it is made and prepared only when its turn has come. Nothing is offered twice on one day, and
    /// what wasn't wanted ever more rarely; what it is called tells offers in the same window apart. Only one can wait under each
    /// priority.</summary>
    public bool EnqueueOffer<T>(WindowPriority priority, Action<T>? prepare = null, Func<bool>? isStillOn = null, string what = "")
        where T : Window, new() =>
        !IsOpen(typeof(T).Name) && EnqueueOffer(priority, new($"{typeof(T).Name}{what}", isStillOn, menus =>
        {
            var window = menus.Take<T>();
            prepare?.Invoke(window);
            return window;
        }));

    /// <summary>The same for a window that its owner has made; it is offered as long as that is there.</summary>
    public bool EnqueueOffer(Window window, WindowPriority priority, string what) =>
        !IsOnTop(window) && EnqueueOffer(priority, new($"{window.Name}{what}", () => window.Exists(), _ => window));

    private bool EnqueueOffer(WindowPriority priority, WaitingOffers.Offer offer) =>
        !_windows.Keys.Any(key => key.Priority == priority) && Host.Get<WaitingOffers>().Add(priority, offer);

    /// <summary>Something at home is worth seeing: for so many seconds nothing pops up over it.</summary>
    public void KeepQuiet(float seconds) => _quietTime = MathF.Max(_quietTime, seconds);

    /// <summary>The player has found it by himself.</summary>
    public void Dequeue(Window window)
    {
        foreach (var key in _windows.Keys.Where(key => key.Window == window).ToList())
            _windows.Remove(key);
        NoteUrgent();
    }

    private void NoteUrgent() => _isUrgent = _windows.Values.Any(static waiting => !waiting.CanWait);

    protected override void OnFrame()
    {
        if (_quietTime > 0 && Count == 1)
            _quietTime -= Clock.Delta;
        NoticeRest();
        var isOver = _windows.Count == 0 || (_inARow >= MostInARow && !_isUrgent);
        if (isOver)
            App.UserProfile?.MultiPacksTutorialBegin = true;
        var isOffering = isOver && !_hasOffered && !Host.Get<WaitingOffers>().IsEmpty;
        // Home is seen first.
        if ((isOver && !isOffering) || _quietTime > 0 || App.Instance.ChangingScene || App.ScreenOverlay.IsFading())
            return;
        if (!isOver)
            PopUpNext();
        else if (Count == 1 && (_offerDelay -= Clock.Delta) <= 0 && _restTime >= _restNeeded)
            Offer();
    }

    private void NoticeRest()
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
        NoteUrgent();
        if (!key.Window.Exists())
            return;
        Log.Info($"{key.Window.Name} pops up");
        _inARow++;
        _hasOffered = true;
        if (key.Window.Name == "MissionsWindow")
            ComeUp(key.Window, MissionScreen, putOff: WaitAgain);
        else
            ComeUp(key.Window, key.Window.Screen, schedule.Action, WaitAgain);

        void WaitAgain()
        {
            _windows.TryAdd(key, schedule);
            NoteUrgent();
        }
    }

    /// <summary>The player is back at the first screen: what waits has its turn, unless he only closed what came up there.</summary>
    private void ComeBackFrom(UIScreen left)
    {
        if (Count == 1 && left != _poppedUp)
            (_inARow, _restTime, _restNeeded) = (0, 0, RestTimeAfterVisit);
    }

    private void Offer()
    {
        _offerDelay = OfferDelay;
        if (Host.Get<WaitingOffers>().Take() is not { } offer)
            return;
        (_hasOffered, _inARow) = (true, MostInARow);
        Log.Info($"{offer.Name} is offered");
        var window = offer.Make(this);
        ComeUp(window, window.Screen);
    }

    /// <summary>Sorted by priority alone.</summary>
    public readonly record struct WindowKey(Window Window, WindowPriority Priority) : IComparable<WindowKey>
    {
        public int CompareTo(WindowKey other) => other.Priority - Priority;
    }

    public sealed class WindowSchedule(Action<UIScreen>? action, float delay, bool canWait)
    {
        public bool CanWait { get; } = canWait;

        public Action<UIScreen>? Action { get; } = action;

        /// <summary>Seconds until it may be shown.</summary>
        public float Delay { get; set; } = delay;
    }
}
