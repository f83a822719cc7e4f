/*
 * Follows a web request until it succeeds, fails or stalls, as the base of typed downloads. The
 * constructor either ends the task at once or registers it for updates; each update then compares
 * the progress with the last reading, tells the callbacks about a change and checks the timeout.
 * Derived classes supply the status code and the exceptions.
 */
using Duskroll.Engine.Web;

namespace Duskroll.Core.Assets;

/// <summary>A download that reports its progress, and fails when there is no progress for too long.</summary>
public abstract class DownloadTask<TSelf> : Task, IUpdatableTask where TSelf : DownloadTask<TSelf>
{
    private const int TimedOut = 408;

    private readonly List<Action<TSelf>> _onProgress = [];
    /// <summary>
    /// Lies outside the range of 0 to 1, so that even a first reading of 0 counts as a change and
    /// starts the timeout's clock.
    /// </summary>
    private float _lastProgress = -1;
    private double _lastProgressTime = -1;
    private float _timeout = 61;

    private protected DownloadTask(WebRequest request, bool isCached)
    {
        (Request, IsCached) = (request, isCached);
        // A finished request ends the task inside this constructor, so ErrorOf can run before the
        // body of a derived constructor has.
        if (request.IsDone)
            End();
        else
            TaskUpdater.Register(this);
    }

    /// <summary>True when the requested bundle was in the cache already.</summary>
    public bool IsCached { get; }

    /// <summary>0 to 1.</summary>
    public virtual float Progress => Maths.Clamp01(_lastProgress);

    public ulong DownloadedBytes => (ulong)Request.DownloadedBytes;

    /// <summary>The HTTP status code; 408 after a timeout.</summary>
    public abstract long StatusCode { get; }

    /// <summary>Maximum time without progress, in seconds: 1 to 300.</summary>
    [Unused]
    public float Timeout
    {
        get => _timeout;
        set => _timeout = Math.Clamp(value, 1, 300);
    }

    protected WebRequest Request { get; }

    private protected bool HasTimedOut { get; private set; }

    [Unused]
    public TSelf OnProgress(Action<TSelf> callback)
    {
        _onProgress.Add(callback);
        return (TSelf)this;
    }

    public void Update()
    {
        if (IsFinished)
            return;
        if (Request.IsDone)
        {
            // Callbacks run before the task ends, so they still see the last measured progress;
            // Finish sets it to 1 only afterwards.
            TellProgress();
            End();
            return;
        }
        var (progress, now) = (ReadProgress(), Host.Current.Clock.SinceStart.TotalSeconds);
        // Only a change restarts the clock. With a timeout of 61 and the last change at second 10,
        // the task fails at the first update after second 71.
        if (!Maths.Approximately(progress, _lastProgress))
        {
            (_lastProgress, _lastProgressTime) = (progress, now);
            TellProgress();
        }
        else if (_lastProgressTime >= 0 && now - _lastProgressTime > _timeout)
        {
            // Set before the error is raised, so that a derived class can already tell a timeout
            // from other failures.
            HasTimedOut = true;
            Throw(ErrorOf(TimedOut, $"Timeout {TimedOut}"));
        }
    }

    protected override void Finish(bool ranToCompletion)
    {
        // Success shows full progress even if the last reading was lower. Any other end aborts the
        // request, so it doesn't go on without its task.
        if (ranToCompletion)
            _lastProgress = 1;
        else
            Request.Abort();
        base.Finish(ranToCompletion);
    }

    protected override void Dispose(bool disposing)
    {
        _onProgress.Clear();
        if (disposing)
            Request.Dispose();
        base.Dispose(disposing);
    }

    private protected virtual float ReadProgress() => Request.Progress;

    private protected abstract Exception ErrorOf(int statusCode, string message);

    /// <summary>Creates the exception of a failed request.</summary>
    private protected abstract Exception ErrorOf(WebRequest request);

    private void TellProgress()
    {
        // The copy lets a callback add another one, or dispose the task, which clears the list,
        // without breaking the loop.
        foreach (var callback in _onProgress.ToArray())
            callback((TSelf)this);
    }

    private void End()
    {
        if (Request.IsSuccess)
            Finish(true);
        else
            Throw(ErrorOf(Request));
    }
}
