namespace Duskroll.Engine;

/// A call that is made later on game time, once or again and again, until it is cancelled or its owner destroyed.
public sealed class DelayedCall
{
    private readonly Action _action;
    private readonly float _interval;
    private double _due;

    internal DelayedCall(Component owner, Action action, double due, float interval)
    {
        Owner = owner;
        _action = action;
        _due = due;
        _interval = interval;
    }

    public bool IsOver { get; private set; }

    internal Component Owner { get; }

    public void Cancel() => IsOver = true;

    internal void Run(double now)
    {
        if (!IsOver && Owner.Destroyed)
            IsOver = true;
        if (IsOver || now < _due - 1e-6)
            return;
        if (_interval > 0)
            _due = Math.Max(_due + _interval, now - _interval);
        else
            IsOver = true;
        try
        {
            _action();
        }
        catch (Exception e)
        {
            Log.Error($"Error in a delayed call of {Owner}", e);
        }
    }
}
