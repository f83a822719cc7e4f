/*
 * Runs loading jobs on the .NET thread pool, at most MaxRunning at a time. Run queues a job and
 * StartWaiting fills the free places; a finished job gives its place back and calls StartWaiting
 * again, which keeps the queue moving. The lock guards the queue and both counters.
 */
using System.Threading;
using System.Threading.Tasks;

namespace Duskroll.Engine;

/// <summary>A host's thread pool for loading. <see cref="Priority"/> limits how many jobs run at once.</summary>
public sealed class Background
{
    private readonly Lock _lock = new();
    private readonly PriorityQueue<Action, (int, long)> _waiting = new();
    private LoadingPriority _priority = LoadingPriority.Normal;
    private int _running;
    private long _added;

    public LoadingPriority Priority
    {
        get => _priority;
        set
        {
            _priority = value;
            // A raised limit takes effect at once; a lowered one lets running jobs finish.
            StartWaiting();
        }
    }

    /// <summary>
    /// At least 1, because 2 / 4 processors is 0 and nothing would start.
    /// </summary>
    private int MaxRunning => Math.Max(1, Priority switch
    {
        LoadingPriority.Low => 1,
        LoadingPriority.BelowNormal => Environment.ProcessorCount / 4,
        LoadingPriority.Normal => Environment.ProcessorCount / 2,
        _ => Environment.ProcessorCount,
    });

    /// <summary>Queues a job; a higher <paramref name="order"/> starts first. The job must not throw.</summary>
    internal void Run(Action work, int order)
    {
        // The smallest key comes out first, hence the negated order; the counter keeps jobs of
        // equal order in sequence.
        lock (_lock)
            _waiting.Enqueue(work, (-order, ++_added));
        StartWaiting();
    }

    private void StartWaiting()
    {
        lock (_lock)
        {
            while (_running < MaxRunning && _waiting.TryDequeue(out var work, out _))
            {
                _running++;
                Task.Run(() =>
                {
                    work();
                    lock (_lock)
                        _running--;
                    StartWaiting();
                });
            }
        }
    }
}
