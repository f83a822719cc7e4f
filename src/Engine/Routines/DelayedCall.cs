namespace Duskroll.Engine.Routines;

/// <summary>A one-time or repeating timer on game time. Ends when it is cancelled or its owner is destroyed.</summary>
public sealed class DelayedCall : TimerQueue<DelayedCall>.IEntry
{
    private readonly Action _action;
    private readonly float? _interval;

    internal DelayedCall(Component owner, Action action, float? interval)
    {
        Owner = owner;
        _action = action;
        _interval = interval;
    }

    public bool IsOver { get; private set; }

    internal Component Owner { get; }

    internal double Due { get; set; }

    int TimerQueue<DelayedCall>.IEntry.Slot { get; set; }

    public void Cancel()
    {
        if (IsOver)
            return;
        IsOver = true;
        Owner.Host.Routines.Forget(this);
    }

    /// <summary>Invokes the action; returns true if the call repeats.</summary>
    internal bool Run(double now)
    {
        if (IsOver)
            return false;
        // After a gap of several intervals the call isn't made up for each of them.
        if (_interval is { } interval)
            Due = Math.Max(Due + interval, now - interval);
        else
            Cancel();
        try
        {
            _action();
        }
        catch (Exception e)
        {
            Log.Error($"Error in a delayed call of {Owner}", e);
        }
        return !IsOver;
    }
}
