using Duskroll.Battle.Sim.Pickups;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Pickups;

/// An item as players see it: it floats and turns, in a column of light that stands over what hides it.
public sealed class PickupLook : ItemLook
{
    private const float LightHeight = 15;
    private const float DegreesInSecond = 75;

    /// What floats.
    public required SceneObject Model { get; init; }

    public required Ribbon Light { get; init; }

    protected override void OnFrame()
    {
        if (!HighlightEffect.Active)
            return;
        var time = (float)Clock.Time;
        Model.LocalPosition = new Vector3(0, 0.5f + (0.22f * MathF.Sin(time * 2.6f)), 0);
        Model.LocalRotation = Maths.Euler(0, time * DegreesInSecond, 0);
        if (Light.Count == 0)
            Light.SetPoints([Object.Position + new Vector3(0, LightHeight, 0), Object.Position + new Vector3(0, 5, 0), Object.Position]);
    }
}
