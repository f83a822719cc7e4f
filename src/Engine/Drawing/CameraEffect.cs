namespace Duskroll.Engine.Drawing;

/// Changes the finished picture of the camera on the same object while enabled.
public abstract class CameraEffect : Component
{
    /// 0 for no effect.
    public float Strength { get; set; }
}
