/*
 * Creates the configuration on first use and replaces it once its time is over, either when
 * somebody reads Current or when the timer fires. Both ways lead through the getter, whose lock
 * guards the current document, the former one and the timer's restart.
 */
using System.Threading;
using Duskroll.Data;

namespace Duskroll.LocalServer.Configuration;

/// <summary>The current configuration. It is replaced when something in it has ended, even if nobody requests it. Thread-safe.</summary>
internal sealed class LiveConfiguration : IDisposable
{
    /// <summary>
    /// A .NET timer rejects waits beyond about 49 days, so longer ones are split.
    /// </summary>
    private static readonly TimeSpan _maxTimer = TimeSpan.FromDays(30);

    private readonly GameData _data;
    private readonly TimeProvider _time;
    private readonly Action _replaced;
    private readonly object _lock = new();
    private readonly ITimer _end;
    private ConfigurationDocument? _current;

    /// <summary><paramref name="replaced"/> is called after each replacement.</summary>
    public LiveConfiguration(GameData data, TimeProvider time, Action replaced)
    {
        (_data, _time, _replaced) = (data, time, replaced);
        _end = time.CreateTimer(_ => ReplaceAtEnd(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public ConfigurationDocument Current
    {
        get
        {
            lock (_lock)
            {
                var former = _current;
                _current = former?.At(Now) ?? new(_data, Now);
                if (_current == former)
                    return _current;
                Former = former;
                StartTimer(_current.Until - Now);
                // The first document replaces nothing, so it isn't reported. The callback runs
                // inside the lock, after Former is set.
                if (former != null)
                    _replaced();
                return _current;
            }
        }
    }

    /// <summary>The configuration before the current one.</summary>
    public ConfigurationDocument? Former { get; private set; }

    private DateTime Now => _time.GetUtcNow().UtcDateTime;

    public void Dispose() => _end.Dispose();

    private void ReplaceAtEnd()
    {
        // Reading Current already replaces an ended document. With 70 days left, the timer runs
        // for 30, 30 and 10 days.
        if (Current.Until - Now is var left && left > TimeSpan.Zero)
            StartTimer(left);
    }

    private void StartTimer(TimeSpan left) => _end.Change(left < _maxTimer ? left : _maxTimer, Timeout.InfiniteTimeSpan);
}
