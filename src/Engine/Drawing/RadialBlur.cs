namespace Duskroll.Engine.Drawing;

/// <summary>The picture is drawn outwards from its middle.</summary>
[Unused]
public sealed class RadialBlur : CameraEffect;
