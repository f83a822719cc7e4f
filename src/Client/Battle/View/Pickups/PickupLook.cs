using Duskroll.Battle.Sim.Pickups;

namespace Duskroll.Battle.View.Pickups;

/// <summary>Visuals of an item to collect: its model hovers and rotates.</summary>
public sealed class PickupLook : ItemLook
{
    private const float DegreesInSecond = 75;

    /// <summary>The part that hovers.</summary>
    public required SceneObject Model { get; init; }

    protected override void OnFrame()
    {
        if (!HighlightEffect.Active)
            return;
        var time = Clock.Time;
        Model.LocalPosition = new Vector3(0, 0.5f + (0.22f * (float)Math.Sin(time * 2.6)), 0);
        Model.LocalRotation = Maths.Euler(0, (float)(time * DegreesInSecond % 360), 0);
    }
}
