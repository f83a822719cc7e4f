namespace Duskroll.Engine.Drawing;

/// <summary>When a renderer fades in front of a camera: never, between the camera and its subject, or also close to the camera. Only the
/// part that is in the way fades.</summary>
public enum OcclusionFade { None, Between, Close }
