namespace Duskroll.Engine;

/// <summary>An asynchronous engine operation that a coroutine can yield.</summary>
public abstract class Operation
{
    private Action? _completed;

    public bool IsDone { get; private set; }

    /// <summary>0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    /// <summary>Queued operations with a higher priority start first.</summary>
    public int Priority { get; set; }

    /// <summary>Raised once when the operation ends; a handler added later is called immediately.</summary>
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

    /// <summary>Runs the work on a background thread, then the action that it returns on the host's thread, and finishes.</summary>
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
