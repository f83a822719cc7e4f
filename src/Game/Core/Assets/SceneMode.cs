namespace Duskroll.Core.Assets;

/// <summary>Whether a scene takes the place of those that are open, or joins them.</summary>
public enum SceneMode { Single, Additive }
