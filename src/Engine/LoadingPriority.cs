namespace Duskroll.Engine;

/// <summary>Share of the processor that background loading may use.</summary>
public enum LoadingPriority { Low, BelowNormal, Normal, High }
