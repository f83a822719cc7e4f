namespace Duskroll.Engine.Models;

/// Turns its object about its own z axis, on and on.
public sealed class Turning(float degreesInSecond) : Component
{
    protected override void OnFrame() => Object.LocalRotation = Maths.Euler(0, 0, (float)(Clock.Time * degreesInSecond % 360));
}
