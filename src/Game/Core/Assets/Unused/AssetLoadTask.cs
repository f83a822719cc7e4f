using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Loads one asset. The result is null when there is none.</summary>
public abstract class AssetLoadTask : AsyncOperationTask<AssetLoad>
{
    protected AssetLoadTask()
    {
    }

    protected AssetLoadTask(AssetLoad operation) : base(operation)
    {
    }

    /// <summary>Null until the task has finished.</summary>
    public object? Asset => GetAsset();

    protected abstract object? GetAsset();
}
