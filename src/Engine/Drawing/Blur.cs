namespace Duskroll.Engine.Drawing;

/// <summary>The picture is out of focus.</summary>
public sealed class Blur : CameraEffect;
