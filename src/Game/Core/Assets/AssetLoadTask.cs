using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// A task whose result is one asset; none when there was no such asset.
public abstract class AssetLoadTask : AsyncOperationTask<AssetLoad>
{
    protected AssetLoadTask()
    {
    }

    protected AssetLoadTask(AssetLoad operation) : base(operation)
    {
    }

    /// To be read once the task has ended.
    public object? Asset => GetAsset();

    protected abstract object? GetAsset();
}
