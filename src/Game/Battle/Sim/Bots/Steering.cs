namespace Duskroll.Battle.Sim.Bots;

/// <summary>Steering for AI and scripted tanks.</summary>
internal static class Steering
{
    /// <summary>Movement input that drives a tank to a point, relative to the turret's aim.</summary>
    public static Vector2 StickTo(SceneObject tank, float turretYaw, Vector3 point)
    {
        var ahead = Level(tank.Forward);
        var way = Level(point - tank.Position);
        return AIController.Rotate2D(Vector2.UnitY, (AngleFrom(ahead, way) - AngleFrom(ahead, Towards(turretYaw))) * Maths.ToRadians);
    }

    public static Vector2 Towards(float yaw)
    {
        var (sin, cos) = MathF.SinCos(yaw * Maths.ToRadians);
        return new Vector2(sin, cos);
    }

    /// <summary>Yaw of a direction, from 0 to 360 degrees.</summary>
    public static float YawOf(Vector3 way)
    {
        var yaw = MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;
        return yaw < 0 ? yaw + 360 : yaw;
    }

    public static Vector2 Level(Vector3 vector) => new(vector.X, vector.Z);

    /// <summary>Signed angle between two directions in degrees, positive to the left.</summary>
    private static float AngleFrom(Vector2 ahead, Vector2 way)
    {
        var lengths = MathF.Sqrt(ahead.LengthSquared() * way.LengthSquared());
        if (lengths < 1e-15f)
            return 0;
        var angle = MathF.Acos(Math.Clamp(Vector2.Dot(ahead, way) / lengths, -1, 1)) * Maths.ToDegrees;
        return (way.Y * ahead.X) - (way.X * ahead.Y) >= 0 ? angle : -angle;
    }
}
