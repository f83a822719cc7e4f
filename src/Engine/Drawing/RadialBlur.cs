namespace Duskroll.Engine.Drawing;

/// The picture is drawn outwards from its middle.
public sealed class RadialBlur : CameraEffect;
