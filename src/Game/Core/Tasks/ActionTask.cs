namespace Duskroll.Core.Tasks;

/// <summary>A task that is completed by code, usually in a callback.</summary>
public class ActionTask : Task
{
    [Unused]
    public void Complete() => Finish(true);

    public new void Throw(Exception error) => base.Throw(error);
}
