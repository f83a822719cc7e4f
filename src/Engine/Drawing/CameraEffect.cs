namespace Duskroll.Engine.Drawing;

/// <summary>A post-processing effect for the camera on the same object.</summary>
public abstract class CameraEffect : Component
{
    /// <summary>0 for no effect.</summary>
    public float Strength { get; set; }
}
