namespace Duskroll.Core.Tasks;

/// <summary>A task that other code ends by hand, typically from a callback.</summary>
public class ActionTask : Task
{
    [Unused]
    public void Complete() => Finish(true);

    public new void Throw(Exception error) => base.Throw(error);
}
