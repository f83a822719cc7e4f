using Duskroll.Engine.Animation;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>Animation of a tank that drives to its place, stops and nods.</summary>
internal static class Arrival
{
    public const float Time = 0.5f;

    private const float Length = 4;

    private static readonly Curve _way = Curve.Smooth((0, -Length), (0.32f, 0), (Time, 0));
    private static readonly Curve _nod = Curve.Smooth((0, 0), (0.24f, 0), (0.33f, 1.6f), (0.43f, -0.5f), (Time, 0));

    /// <summary>Sets the tank's pose <paramref name="time"/> seconds after the start.</summary>
    public static void Place(TankModel tank, Vector3 place, Vector3 ahead, float time)
    {
        var (way, nod) = time < Time ? (_way.At(time), _nod.At(time)) : (0, 0);
        tank.Object.LocalPosition = place + (ahead * way);
        tank.Rocker.LocalAngles = new(nod, 0, 0);
        foreach (var (wheel, radius) in tank.Wheels)
            wheel.LocalAngles = new(way / radius * Maths.ToDegrees, 0, 0);
    }
}
