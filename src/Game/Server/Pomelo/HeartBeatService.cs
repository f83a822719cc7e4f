using System.Threading;

namespace Duskroll.Server.Pomelo;

/// <summary>Sends heartbeats, and raises a timeout when the peer is silent for too long. Uses a monotonic clock.</summary>
public sealed class HeartBeatService : IDisposable
{
    /// <summary>Number of heartbeat intervals after which a silent peer counts as lost.</summary>
    private const int MaxMissedBeats = 4;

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

    /// <summary>Call this for everything that the peer sends.</summary>
    public void ResetTimeout() => Volatile.Write(ref _lastTime, _time.GetTimestamp());

    /// <summary>While paused, heartbeats are still sent but the timeout is off.</summary>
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
        if (!_paused && silence > MaxMissedBeats * _interval)
            _timeout(silence);
        else
            _beat();
    }
}
