namespace Duskroll.Engine.Objects;

/// <summary>The order of the after-frame steps: what follows something comes after it.</summary>
public enum AfterFramePlace { World, Cameras, Screen, Meshes }
