/*
 * Gives each FallingDiamond a path of three nodes: out to a random place in the circle, a wait
 * there, and the flight to FinalTarget. The diamonds then move by themselves and call Collected at
 * the end of their path.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.Entry;

/// <summary>Particle effect: diamonds burst into a circle and then fly to their target one after the other. Starts when it becomes
/// active.</summary>
public sealed class DiamondSpreadManager : Widget
{
    private const int Count = 9;
    private const float Radius = 150;
    private const float TimeToGetToCircle = 0.45f;
    private const float DelayAtCircle = 0.1f;
    private const float TimeToFinalPosition = 0.5f;

    private readonly FallingDiamond[] _diamonds = [.. Enumerable.Range(0, Count).Select(static _ => new FallingDiamond())];

    public DiamondSpreadManager() => (Active, Children) = (false, _diamonds);

    public Vector2 CircleCenter { get; init; }

    public Vector2 FinalTarget { get; init; }

    /// <summary>Called for each diamond that arrives.</summary>
    public Action? Collected { get; init; }

    protected override void OnCreated()
    {
        var offset = 0f;
        foreach (var diamond in _diamonds)
        {
            // The square root spreads the places evenly over the area: a random 0.25 gives
            // distance 75, and the circle of half the radius holds a quarter of the area.
            var (angle, distance) = (Host.Random.Range(0, MathF.Tau), Radius * MathF.Sqrt(Host.Random.Range(0f, 1)));
            var place = CircleCenter + (new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * distance);
            diamond.DiamondEndRoute += Collected;
            diamond.Init(
                CircleCenter, new(place, TimeToGetToCircle), new(place, (2 * offset) + DelayAtCircle),
                new(FinalTarget, TimeToFinalPosition));
            // Grows by 0.0033 to 0.0633, never backwards, so each diamond waits longer than the
            // one before.
            offset += Host.Random.Range(-0.03f, 0.03f) + 0.0333f;
        }
    }
}
