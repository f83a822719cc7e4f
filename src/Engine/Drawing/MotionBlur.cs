namespace Duskroll.Engine.Drawing;

/// <summary>The picture keeps this share of the one before it.</summary>
public sealed class MotionBlur : CameraEffect;
