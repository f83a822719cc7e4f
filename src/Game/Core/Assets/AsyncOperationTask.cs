namespace Duskroll.Core.Assets;

/// <summary>Wraps an engine operation as a task. It never faults: a failed operation has a result that says so.</summary>
public abstract class AsyncOperationTask<TOperation> : Task, IUpdatableTask where TOperation : Operation
{
    private TOperation _operation = null!;

    /// <summary>Derived classes then set <see cref="Operation"/> themselves.</summary>
    protected AsyncOperationTask()
    {
    }

    protected AsyncOperationTask(TOperation operation) => Operation = operation;

    /// <summary>Whether a loaded scene may be activated.</summary>
    public virtual bool AllowSceneActivation
    {
        get => _operation is not SceneLoad scene || scene.AllowActivation;
        set
        {
            if (_operation is SceneLoad scene)
                scene.AllowActivation = value;
        }
    }

    public virtual int Priority
    {
        get => _operation.Priority;
        set => _operation.Priority = value;
    }

    public virtual float Progress => _operation.Progress;

    protected TOperation Operation
    {
        get => _operation;
        set
        {
            _operation = value;
            if (value.IsDone)
                Finish(true);
            else
                TaskUpdater.Register(this);
        }
    }

    public virtual void Update()
    {
        if (!IsFinished && _operation.IsDone)
            Finish(true);
    }
}
