namespace Duskroll.Core.Assets;

/// Whether a scene takes the place of those that are open, or joins them.
public enum SceneMode { Single, Additive }
