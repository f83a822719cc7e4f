namespace Duskroll.Core.Assets;

/// Marks an identifier that may name an asset which no bundle holds.
[AttributeUsage(AttributeTargets.Field)]
public sealed class AssetIdIgnoreWarningsAttribute : Attribute;
