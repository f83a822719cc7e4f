namespace Duskroll.Engine;

/// How much of the machine loading may take from the frame.
public enum LoadingPriority { Low, BelowNormal, Normal, High }
