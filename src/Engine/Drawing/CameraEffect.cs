namespace Duskroll.Engine.Drawing;

/// <summary>Changes the finished picture of the camera on the same object while enabled.</summary>
public abstract class CameraEffect : Component
{
    /// <summary>0 for no effect.</summary>
    public float Strength { get; set; }
}
