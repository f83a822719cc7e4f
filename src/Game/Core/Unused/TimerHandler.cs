/*
 * Counts down in physics steps and calls Timer once at the end, until Restart arms it again.
 */
namespace Duskroll.Core.Unused;

/// <summary>A countdown in physics time. It starts when the component is enabled or restarted.</summary>
public sealed class TimerHandler : Component
{
    private float _currentTime;
    private bool _finished = true;

    public Action? Timer { get; set; }

    /// <summary>
    /// Read by Restart only, so a change doesn't affect a running countdown.
    /// </summary>
    public float Time { get; set; }

    public void Restart()
    {
        _currentTime = Time;
        _finished = false;
    }

    public void Stop()
    {
        _currentTime = 0;
        _finished = true;
    }

    protected override void OnEnabled() => Restart();

    protected override void OnPhysicsStep()
    {
        if (_finished)
            return;
        _currentTime -= Clock.Delta;
        if (_currentTime > 0)
            return;
        // Comes before the callback, so that a Restart from there stays in force.
        Stop();
        Timer?.Invoke();
    }
}
