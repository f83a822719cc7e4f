using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>A task whose result is one asset; none when there was no such asset.</summary>
public abstract class AssetLoadTask : AsyncOperationTask<AssetLoad>
{
    protected AssetLoadTask()
    {
    }

    protected AssetLoadTask(AssetLoad operation) : base(operation)
    {
    }

    /// <summary>To be read once the task has ended.</summary>
    public object? Asset => GetAsset();

    protected abstract object? GetAsset();
}
