namespace Duskroll.Engine.Drawing;

/// <summary>Blends the previous frame into each one; the strength is the previous frame's share.</summary>
public sealed class MotionBlur : CameraEffect;
