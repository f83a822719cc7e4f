/*
 * Measures each pause by the local clock and calls TimedOut if it lasted more than TimeOut
 * seconds.
 */
namespace Duskroll.Core.Unused;

/// <summary>Calls back when the game resumes after a long pause.</summary>
public sealed class TimeoutHandler : Component
{
    /// <summary>
    /// MaxValue means not paused: resuming then gives a negative span, which doesn't exceed a
    /// TimeOut of 0 or more.
    /// </summary>
    private DateTime _pausedTime = DateTime.MaxValue;

    public Action? TimedOut { get; set; }

    public float TimeOut { get; set; } = 5;

    protected override void OnPaused() => _pausedTime = Clock.LocalNow;

    protected override void OnResumed()
    {
        var pause = Clock.LocalNow - _pausedTime;
        _pausedTime = DateTime.MaxValue;
        if (pause.TotalSeconds > TimeOut)
            TimedOut?.Invoke();
    }
}
