namespace Duskroll.Engine;

/// Something of the engine that takes a while and that a routine can yield.
public abstract class Operation
{
    private Action? _completed;

    public bool IsDone { get; private set; }

    /// 0 to 1.
    public virtual float Progress => IsDone ? 1 : 0;

    /// Raised once at the end; at once when it has ended already.
    public event Action Completed
    {
        add
        {
            if (IsDone)
                value();
            else
                _completed += value;
        }
        remove => _completed -= value;
    }

    protected void Finish()
    {
        if (IsDone)
            return;
        IsDone = true;
        var completed = _completed;
        _completed = null;
        completed?.Invoke();
    }
}
