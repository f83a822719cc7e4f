using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Threading;

namespace Duskroll.Engine;

/// One run of the game: its scenes, clock, chance and single instances. Several hosts live side by side in one
/// process; each keeps to one thread, and other threads hand work over with <see cref="Post"/>.
public sealed class Host : IDisposable
{
    private const BindingFlags AsThrown = BindingFlags.DoNotWrapExceptions;

    [ThreadStatic]
    private static Host? _current;

    [ThreadStatic]
    private static int _entered;

    private readonly ConcurrentQueue<Action> _posted = new();
    private readonly ManualResetEventSlim _arrived = new();
    private readonly Dictionary<Type, object> _singles = [];
    private readonly Action[][] _hooks = [.. Enum.GetValues<FramePhase>().Select(_ => Array.Empty<Action>())];
    private readonly Host? _former = _current;
    private bool _disposed;

    /// Makes a host and, unless another one is at work, the current one of this thread.
    public Host(TimeProvider? time = null, ulong seed = 1)
    {
        Clock = new Clock(time ?? TimeProvider.System);
        Routines = new RoutineRunner(Clock);
        Random = new RandomSource(seed);
        Scenes = new Scenes(this);
        if (_entered == 0)
            _current = this;
    }

    /// The host that steps, or whose handler runs, on this thread.
    public static Host Current => _current ?? throw new InvalidOperationException("No host runs on this thread");

    public static bool IsAnyCurrent => _current != null;

    public Clock Clock { get; }

    public RandomSource Random { get; }

    public Scenes Scenes { get; }

    public bool Paused { get; private set; }

    public bool Focused { get; private set; } = true;

    /// The run ends: nothing new is to be made any more.
    public bool IsQuitting { get; private set; }

    /// Raised once, when the run is asked to end.
    public event Action? Quitting;

    /// Raised when the system is short of memory: what can be loaded again should go.
    public event Action? LowMemory;

    /// Raised for every line that this run writes to the log on its own thread.
    public event Action<Log.Level, string>? Logged;

    internal Steps Steps { get; } = new();

    internal RoutineRunner Routines { get; }

    /// This host's one instance of a class: the one that was put, else one made now, of (Host) or of nothing.
    public T Get<T>() where T : class
    {
        if (_singles.TryGetValue(typeof(T), out var single))
            return (T)single;
        if (typeof(T).IsAbstract)
            throw new InvalidOperationException($"This run has no {typeof(T).Name}");
        using var _ = Enter();
        var made = (T)(typeof(T).GetConstructor([typeof(Host)])?.Invoke(AsThrown, null, [this], null)
            ?? Activator.CreateInstance(typeof(T), BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | AsThrown, null, null, null)!);
        _singles[typeof(T)] = made;
        return made;
    }

    /// Sets the instance that <see cref="Get"/> answers, under the type it is asked for by.
    public void Put<T>(T instance) where T : class => _singles[typeof(T)] = instance;

    public bool Has<T>() where T : class => _singles.ContainsKey(typeof(T));

    /// The instance that was put or made, or none.
    public T? Find<T>() where T : class => _singles.TryGetValue(typeof(T), out var single) ? (T)single : null;

    /// Hands work over to this host's thread, from any thread; it runs at the start of the next frame.
    public void Post(Action work)
    {
        _posted.Enqueue(work);
        _arrived.Set();
    }

    /// Blocks until another thread hands something over, for a run that has nothing to do before that. False when
    /// nothing came within this real time.
    public bool WaitForWork(TimeSpan longest) => !_posted.IsEmpty || _arrived.Wait(longest);

    /// Runs something in every frame, in its phase, after what was hooked there before.
    public void Hook(FramePhase phase, Action run) => _hooks[(int)phase] = [.. _hooks[(int)phase], run];

    public void Unhook(FramePhase phase, Action run) => _hooks[(int)phase] = [.. _hooks[(int)phase].Where(h => h != run)];

    /// How numbers and dates are written in this run; the machine's way until somebody says otherwise.
    public CultureInfo? Culture
    {
        get;
        set
        {
            field = value;
            if (value != null && _current == this)
                CultureInfo.CurrentCulture = value;
        }
    }

    /// Makes this the thread's current host until the scope is disposed.
    public Scope Enter() => new(this);

    /// Runs one frame, unless paused.
    public void Step()
    {
        if (Paused)
            return;
        using var _ = Enter();
        Clock.BeginFrame();
        RunHooks(FramePhase.Input);
        _arrived.Reset();
        for (var left = _posted.Count; left > 0 && _posted.TryDequeue(out var work); left--)
            Guard("handed-over work", work);
        Scenes.Advance();
        while (Clock.BeginPhysicsStep())
        {
            Steps.RunStarts();
            Steps.RunPhysicsSteps();
            RunHooks(FramePhase.Physics);
            Routines.Resume(RoutinePlace.PhysicsStep);
            Clock.EndPhysicsStep();
        }
        Steps.RunStarts();
        Steps.RunFrames();
        Routines.RunCalls();
        Routines.Resume(RoutinePlace.Frame);
        RunHooks(FramePhase.Animation);
        Steps.RunAfterFrames();
        RunHooks(FramePhase.Layout);
        RunHooks(FramePhase.Drawing);
        Routines.Resume(RoutinePlace.EndOfFrame);
        Scenes.DestroyDue();
        Steps.RunDestructions();
    }

    /// The device suspends the run, or takes it up again. Merely losing the focus is no pause.
    public void SetPaused(bool paused)
    {
        if (Paused == paused)
            return;
        Paused = paused;
        Clock.SkipGap();
        using var _ = Enter();
        Scenes.Broadcast(paused ? ComponentStep.Paused : ComponentStep.Resumed);
    }

    public void SetFocused(bool focused)
    {
        if (Focused == focused)
            return;
        Focused = focused;
        using var _ = Enter();
        Scenes.Broadcast(focused ? ComponentStep.Focused : ComponentStep.Unfocused);
    }

    public void WarnOfLowMemory()
    {
        using var _ = Enter();
        LowMemory.Raise();
    }

    public void Quit()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        using var _ = Enter();
        Scenes.Broadcast(ComponentStep.Quitting);
        Quitting.Raise();
    }

    /// Destroys all scenes, then the single instances that can be disposed.
    public void Dispose()
    {
        using (Enter())
        {
            IsQuitting = true;
            Scenes.Dispose();
            Steps.RunDestructions();
            foreach (var single in _singles.Values.OfType<IDisposable>().Reverse().ToList())
                Guard("end of the run", single.Dispose);
            _singles.Clear();
        }
        _disposed = true;
        while (_current is { _disposed: true })
            _current = _current._former;
    }

    internal static void Report(Log.Level level, string text) => _current?.Logged?.Invoke(level, text);

    private void RunHooks(FramePhase phase)
    {
        foreach (var run in _hooks[(int)phase])
            Guard("frame", run);
    }

    private static void Guard(string what, Action run)
    {
        try
        {
            run();
        }
        catch (Exception e)
        {
            Log.Error($"Error in {what}", e);
        }
    }

    /// Restores the thread's former host when disposed.
    public readonly struct Scope : IDisposable
    {
        private readonly Host? _former;
        private readonly CultureInfo _formerCulture;

        internal Scope(Host host)
        {
            (_former, _formerCulture) = (_current, CultureInfo.CurrentCulture);
            _current = host;
            _entered++;
            if (host.Culture is { } culture && culture != _formerCulture)
                CultureInfo.CurrentCulture = culture;
        }

        public void Dispose()
        {
            _current = _former;
            _entered--;
            if (_formerCulture != null && CultureInfo.CurrentCulture != _formerCulture)
                CultureInfo.CurrentCulture = _former?.Culture ?? _formerCulture;
        }
    }
}
