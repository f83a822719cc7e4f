namespace Duskroll.Core.Assets.Unused;

/// <summary>Marks an identifier that may name an asset which no bundle holds.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AssetIdIgnoreWarningsAttribute : Attribute;
