namespace Duskroll.Engine.Drawing;

/// <summary>The picture is drawn outwards from its middle.</summary>
public sealed class RadialBlur : CameraEffect;
