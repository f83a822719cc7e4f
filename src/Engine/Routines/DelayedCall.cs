namespace Duskroll.Engine.Routines;

/// <summary>A call that is made later on game time, once or again and again, until it is cancelled or its owner destroyed.</summary>
public sealed class DelayedCall : Timetable<DelayedCall>.IEntry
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

    int Timetable<DelayedCall>.IEntry.Slot { get; set; }

    public void Cancel()
    {
        if (IsOver)
            return;
        IsOver = true;
        Owner.Host.Routines.Forget(this);
    }

    /// <summary>Makes the call; answers whether another one follows.</summary>
    internal bool Run(double now)
    {
        if (IsOver)
            return false;
        // Behind by more than one interval, it does not try to catch up.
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
