using System.Threading;

namespace Duskroll.Server.Pomelo;

/// <summary>Shows the other side of a connection that this one lives, and notices when nothing comes from there any more. Both are
/// measured by a clock that nobody can turn.</summary>
public sealed class HeartBeatService : IDisposable
{
    /// <summary>How many intervals the other side may be silent.</summary>
    private const int Patience = 4;

    private readonly TimeProvider _time;
    private readonly TimeSpan _interval;
    private readonly Action _beat;
    private readonly Action<TimeSpan> _timeout;
    private readonly ITimer _timer;
    private long _lastTime;
    private volatile bool _paused;

    public HeartBeatService(TimeProvider time, TimeSpan interval, Action beat, Action<TimeSpan> timeout)
    {
        (_time, _interval, _beat, _timeout) = (time, interval, beat, timeout);
        ResetTimeout();
        _timer = time.CreateTimer(_ => Tick(), null, interval, interval);
    }

    /// <summary>Something came from the other side.</summary>
    public void ResetTimeout() => Volatile.Write(ref _lastTime, _time.GetTimestamp());

    /// <summary>During a pause it goes on beating, and silence doesn't count.</summary>
    public void Pause(bool paused)
    {
        if (!paused)
            ResetTimeout();
        _paused = paused;
    }

    public void Dispose() => _timer.Dispose();

    private void Tick()
    {
        var silence = _time.GetElapsedTime(Volatile.Read(ref _lastTime));
        if (!_paused && silence > Patience * _interval)
            _timeout(silence);
        else
            _beat();
    }
}
