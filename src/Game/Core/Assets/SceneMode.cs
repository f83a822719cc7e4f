namespace Duskroll.Core.Assets;

/// <summary>Whether a loaded scene replaces the open ones or is added to them.</summary>
public enum SceneMode { Single, Additive }
