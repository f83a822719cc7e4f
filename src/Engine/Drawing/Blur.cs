namespace Duskroll.Engine.Drawing;

/// <summary>Blurs the whole picture.</summary>
public sealed class Blur : CameraEffect;
