namespace Duskroll.Core.Assets;

/// <summary>A task over an operation of the engine. It never faults: an operation that failed shows only in its result.</summary>
public abstract class AsyncOperationTask<TOperation> : Task, IUpdatableTask where TOperation : Operation
{
    private TOperation _operation = null!;

    /// <summary>The derived class supplies the operation.</summary>
    protected AsyncOperationTask()
    {
    }

    protected AsyncOperationTask(TOperation operation) => Operation = operation;

    /// <summary>Whether a loaded scene may take its place.</summary>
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
