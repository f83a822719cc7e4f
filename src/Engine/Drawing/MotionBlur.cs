namespace Duskroll.Engine.Drawing;

/// The picture keeps this share of the one before it.
public sealed class MotionBlur : CameraEffect;
