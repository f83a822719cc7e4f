/*
 * Sets one object's vertical scale in each frame from a curve over the distance between this
 * component's own object and the camera.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Unused;

/// <summary>Scales an object's height by its distance to the camera.</summary>
public sealed class SizeByDistance(SceneObject objectToScale, Curve scalingCurve) : Component
{
    private Camera? _main;

    /// <summary>
    /// Looked up once, so a later change of main camera isn't followed.
    /// </summary>
    protected override void OnStart() => _main = Camera.Main;

    protected override void OnFrame()
    {
        if (!_main.Exists() || objectToScale.Destroyed)
            return;
        var distance = Vector3.Distance(Object.Position, _main.Object.Position);
        // The curve's value replaces the height scale rather than multiplying it.
        objectToScale.LocalScale = objectToScale.LocalScale with { Y = scalingCurve.At(distance) };
    }
}
