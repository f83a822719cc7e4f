/*
 * Gives an asset load a typed result: subclasses supply Asset, and the untyped GetAsset returns
 * the same value, so that both views of a task agree.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Loads one asset of a known type.</summary>
public abstract class AssetLoadTask<TAsset> : AssetLoadTask where TAsset : class
{
    protected AssetLoadTask()
    {
    }

    protected AssetLoadTask(AssetLoad operation) : base(operation)
    {
    }

    public new abstract TAsset? Asset { get; }

    public static explicit operator TAsset?(AssetLoadTask<TAsset> task) => task.Asset;

    protected override object? GetAsset() => Asset;
}
