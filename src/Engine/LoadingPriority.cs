namespace Duskroll.Engine;

/// <summary>How much of the machine loading may take from the frame.</summary>
public enum LoadingPriority { Low, BelowNormal, Normal, High }
