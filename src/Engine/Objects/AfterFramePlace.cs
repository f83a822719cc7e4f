namespace Duskroll.Engine.Objects;

/// The order of the after-frame steps: what follows something comes after it.
public enum AfterFramePlace { World, Cameras, Screen, Meshes }
