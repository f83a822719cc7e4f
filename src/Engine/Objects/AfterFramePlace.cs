namespace Duskroll.Engine.Objects;

/// <summary>Order of the after-frame steps, so that a follower updates after what it follows.</summary>
public enum AfterFramePlace { World, Cameras, Screen, Meshes }
