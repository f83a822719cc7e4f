namespace Duskroll.Core.Tasks;

/// A task that other code ends by hand with a result.
public class ActionTask<T> : Task<T>
{
    public void Complete(T result)
    {
        Result = result;
        Finish(true);
    }

    public new void Throw(Exception error) => base.Throw(error);
}
