namespace Duskroll.Core.Tasks;

/// <summary>Updates polling tasks each frame. Holds weak references to them.</summary>
public sealed class TaskUpdater : AutoCreateManager<TaskUpdater>
{
    private readonly List<WeakReference<IUpdatableTask>> _invokeList = [];

    public static void Register(IUpdatableTask task) => Instance?._invokeList.Add(new(task));

    /// <summary>Updates in order of registration, including tasks that are registered during the update.</summary>
    protected override void OnFrame()
    {
        var kept = 0;
        for (var i = 0; i < _invokeList.Count; i++)
        {
            if (!_invokeList[i].TryGetTarget(out var task) || task.IsDisposed)
                continue;
            _invokeList[kept++] = _invokeList[i];
            try
            {
                task.Update();
            }
            catch (Exception e)
            {
                Log.Error($"Updating a {task.GetType().Name} failed", e);
            }
        }
        _invokeList.RemoveRange(kept, _invokeList.Count - kept);
    }
}
