namespace Duskroll.Core.Tasks;

/// <summary>A task that is completed by code with a result.</summary>
public class ActionTask<T> : Task<T>
{
    public void Complete(T result)
    {
        Result = result;
        Finish(true);
    }

    [Unused]
    public new void Throw(Exception error) => base.Throw(error);
}
