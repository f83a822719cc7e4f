namespace Duskroll.Engine;

/// <summary>Something of the engine that takes a while and that a routine can yield.</summary>
public abstract class Operation
{
    private Action? _completed;

    public bool IsDone { get; private set; }

    /// <summary>0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    /// <summary>Operations that wait for a thread are begun in this order, the highest first.</summary>
    public int Priority { get; set; }

    /// <summary>Raised once at the end; at once when it has ended already.</summary>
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

    /// <summary>Does the work on another thread, then what it answers on the host's, and ends.</summary>
    protected void RunApart(Func<Action> work)
    {
        var host = Host.Current;
        host.Get<Background>().Run(() =>
        {
            Action? end = null;
            try
            {
                end = work();
            }
            catch (Exception e)
            {
                Log.Error($"Error in {GetType().Name}", e);
            }
            host.Post(() =>
            {
                try
                {
                    end?.Invoke();
                }
                finally
                {
                    Finish();
                }
            });
        }, Priority);
    }

    protected void Finish()
    {
        if (IsDone)
            return;
        IsDone = true;
        var completed = _completed;
        _completed = null;
        completed.Raise();
    }
}
