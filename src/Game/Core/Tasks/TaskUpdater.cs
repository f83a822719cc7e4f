namespace Duskroll.Core.Tasks;

/// <summary>Advances the tasks that poll something, once a frame. It keeps none of them alive.</summary>
public sealed class TaskUpdater : AutoCreateManager<TaskUpdater>
{
    private readonly List<WeakReference<IUpdatableTask>> _invokeList = [];

    public static void Register(IUpdatableTask task) => Instance?._invokeList.Add(new(task));

    /// <summary>In the order of registration; a task that is registered meanwhile has its turn in the same pass.</summary>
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
                Log.Error($"Error in {task.GetType().Name}", e);
            }
        }
        _invokeList.RemoveRange(kept, _invokeList.Count - kept);
    }
}
