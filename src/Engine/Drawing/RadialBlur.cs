namespace Duskroll.Engine.Drawing;

/// <summary>Blurs the picture outwards from its centre.</summary>
[Unused]
public sealed class RadialBlur : CameraEffect;
