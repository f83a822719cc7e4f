namespace Duskroll.Engine.Drawing;

/// The picture is out of focus.
public sealed class Blur : CameraEffect;
