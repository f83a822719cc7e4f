namespace Duskroll.Core.Assets.Unused;

/// <summary>Marks an asset id whose asset may be missing from all bundles.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AssetIdIgnoreWarningsAttribute : Attribute;
