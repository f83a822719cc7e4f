using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Threading;
using Duskroll.Engine.Storage;

namespace Duskroll.Engine;

/// <summary>One running instance of the game: scenes, clock, random numbers and singletons. Several hosts can run in one process. Each
/// belongs to one thread; other threads use <see cref="Post"/>.</summary>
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

    /// <summary>Creates a host and makes it the thread's current one, unless another is running a step.</summary>
    public Host(TimeProvider? time = null, ulong seed = 1)
    {
        Clock = new Clock(time ?? TimeProvider.System);
        Routines = new RoutineRunner(Clock);
        Random = new RandomSource(seed);
        Scenes = new Scenes(this);
        if (_entered == 0)
            _current = this;
    }

    /// <summary>The host whose step or handler runs on this thread.</summary>
    public static Host Current => _current ?? throw new InvalidOperationException("No host runs on this thread");

    public static bool IsAnyCurrent => _current != null;

    public Clock Clock { get; }

    public RandomSource Random { get; }

    public Scenes Scenes { get; }

    public bool Paused { get; private set; }

    public bool Focused { get; private set; } = true;

    /// <summary>Whether the run goes on while its window is minimised, without being drawn. Otherwise it pauses.</summary>
    public bool RunsMinimised { get; set; }

    /// <summary>True once the run has been asked to end; nothing new should be started.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Raised when the system is low on memory: caches should be released.</summary>
    public event Action? LowMemory;

    /// <summary>Raised for each log line that this host writes on its own thread.</summary>
    public event Action<Log.Level, string>? Logged;

    internal Steps Steps { get; } = new();

    internal RoutineRunner Routines { get; }

    /// <summary>This host's singleton of a class. Created on first use, by a constructor that takes the host or nothing, unless one was set
    /// with <see cref="Put"/>.</summary>
    public T Get<T>() where T : class
    {
        if (_singles.TryGetValue(typeof(T), out var single))
            return (T)single;
        if (typeof(T).IsAbstract)
            throw new InvalidOperationException($"This run has no {typeof(T).Name}");
        using var _ = Enter();
        var made = (T)(typeof(T).GetConstructor([typeof(Host)])?.Invoke(AsThrown, null, [this], null)
            ?? Activator.CreateInstance(
                typeof(T), BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | AsThrown, null, null, null)!);
        _singles[typeof(T)] = made;
        return made;
    }

    /// <summary>Sets the singleton that <see cref="Get"/> returns for this type.</summary>
    public void Put<T>(T instance) where T : class => _singles[typeof(T)] = instance;

    public bool Has<T>() where T : class => _singles.ContainsKey(typeof(T));

    /// <summary>The singleton if there is one already, otherwise null.</summary>
    public T? Find<T>() where T : class => _singles.TryGetValue(typeof(T), out var single) ? (T)single : null;

    /// <summary>Removes all singletons that implement an interface. <see cref="Get"/> then creates new ones.</summary>
    public void Remove<T>() where T : class
    {
        foreach (var type in _singles.Where(static single => single.Value is T).Select(static single => single.Key).ToList())
            _singles.Remove(type);
    }

    /// <summary>Queues work for the host's thread; it runs at the start of the next frame. Thread-safe.</summary>
    public void Post(Action work)
    {
        _posted.Enqueue(work);
        _arrived.Set();
    }

    /// <summary>Blocks until another thread posts work. Returns false on timeout, which is real time.</summary>
    [ForTests]
    public bool WaitForWork(TimeSpan longest) => !_posted.IsEmpty || _arrived.Wait(longest);

    /// <summary>Runs a callback in a phase of every frame, after those that were added before.</summary>
    public void Hook(FramePhase phase, Action run) => _hooks[(int)phase] = [.. _hooks[(int)phase], run];

    public void Unhook(FramePhase phase, Action run) => _hooks[(int)phase] = [.. _hooks[(int)phase].Where(h => h != run)];

    /// <summary>Culture for numbers and dates in this run; null uses the system's.</summary>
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

    /// <summary>Makes this the thread's current host until the returned scope is disposed.</summary>
    public Scope Enter() => new(this);

    /// <summary>Runs one frame, unless paused.</summary>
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
        Steps.RunInputs();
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
        Find<Preferences>()?.SaveChanges();
    }

    /// <summary>Suspends or resumes the run. Losing the focus doesn't pause it.</summary>
    public void SetPaused(bool paused)
    {
        if (Paused == paused)
            return;
        Paused = paused;
        Clock.SkipGap();
        using var _ = Enter();
        Scenes.Broadcast(paused ? ComponentStep.Paused : ComponentStep.Resumed);
        Find<Preferences>()?.SaveChanges();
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
    }

    /// <summary>Destroys all scenes, then disposes the singletons.</summary>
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

    /// <summary>Restores the thread's previous host when disposed.</summary>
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
