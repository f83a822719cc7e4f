namespace Duskroll.Engine.Values;

/// <summary>Geometry in the game's left-handed space (x right, y up, z forward) with angles in degrees.
/// Interpolation factors are clamped to 0..1 unless a name says otherwise.</summary>
public static class Maths
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    public static float Clamp01(float x) => x > 0 ? x < 1 ? x : 1 : 0;

    /// <summary>Whether two numbers are equal up to rounding errors.</summary>
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);

    public static float Lerp(float a, float b, float t) => a + ((b - a) * Clamp01(t));

    public static Vector2 Lerp(Vector2 a, Vector2 b, float t) => a + ((b - a) * Clamp01(t));

    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + ((b - a) * Clamp01(t));

    /// <summary>Position of x between a and b, clamped to 0..1; 0 when a equals b.</summary>
    public static float InverseLerp(float a, float b, float x) => a == b ? 0 : Clamp01((x - a) / (b - a));

    /// <summary>Wraps x into 0..length.</summary>
    public static float Repeat(float x, float length) => Math.Clamp(x - (MathF.Floor(x / length) * length), 0, length);

    /// <summary>Shortest signed difference between two angles, -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var delta = Repeat(to - from, 360);
        return delta > 180 ? delta - 360 : delta;
    }

    public static float LerpAngle(float a, float b, float t) => a + (DeltaAngle(a, b) * Clamp01(t));

    public static float MoveTowards(float from, float to, float most) =>
        MathF.Abs(to - from) <= most ? to : from + (MathF.Sign(to - from) * most);

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float most)
    {
        var way = to - from;
        var length = way.Length();
        return length <= most || length == 0 ? to : from + (way / length * most);
    }

    /// <summary>Critically damped spring towards a goal. The caller keeps <paramref name="velocity"/> between calls.</summary>
    public static float SmoothDamp(float from, float to, ref float velocity, float time, float delta, float most = float.PositiveInfinity)
    {
        if (delta <= 0)
            return from;
        time = MathF.Max(0.0001f, time);
        var omega = 2 / time;
        var x = omega * delta;
        var decay = 1 / (1 + x + (0.48f * x * x) + (0.235f * x * x * x));
        var change = Math.Clamp(from - to, -most * time, most * time);
        var goal = from - change;
        var temp = (velocity + (omega * change)) * delta;
        velocity = (velocity - (omega * temp)) * decay;
        var result = goal + ((change + temp) * decay);
        if (to - from > 0 == result > to)
        {
            result = to;
            velocity = 0;
        }
        return result;
    }

    /// <summary>Rotation from Euler angles, applied as roll (z), pitch (x, positive looks down), yaw (y, positive turns right).</summary>
    public static Quaternion Euler(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * ToRadians, x * ToRadians, z * ToRadians);

    public static Quaternion Euler(Vector3 angles) => Euler(angles.X, angles.Y, angles.Z);

    /// <summary>Euler angles of a rotation, each 0 to 360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        var sinPitch = 2 * ((q.W * q.X) - (q.Y * q.Z));
        // Gimbal lock: looking straight up or down, yaw and roll are the same rotation, which is returned as yaw.
        var angles = MathF.Abs(sinPitch) > 0.99999f
            ? new Vector3(MathF.CopySign(MathF.PI / 2, sinPitch), YawAtPole(q), 0)
            : new Vector3(
                MathF.Asin(sinPitch),
                MathF.Atan2(2 * ((q.W * q.Y) + (q.X * q.Z)), 1 - (2 * ((q.X * q.X) + (q.Y * q.Y)))),
                MathF.Atan2(2 * ((q.W * q.Z) + (q.X * q.Y)), 1 - (2 * ((q.X * q.X) + (q.Z * q.Z)))));
        return new Vector3(Wrap(angles.X), Wrap(angles.Y), Wrap(angles.Z));

        static float Wrap(float radians)
        {
            var degrees = radians * ToDegrees;
            return degrees < 0 ? degrees + 360 : degrees;
        }

        static float YawAtPole(Quaternion q)
        {
            var right = Vector3.Transform(Vector3.UnitX, q);
            return MathF.Atan2(-right.Z, right.X);
        }
    }

    /// <summary>Rotation that turns +z to the direction, with +y as close to up as possible; identity for a zero vector.</summary>
    public static Quaternion LookRotation(Vector3 direction, Vector3? up = null)
    {
        if (direction.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var z = Vector3.Normalize(direction);
        var x = Vector3.Cross(up ?? Vector3.UnitY, z);
        if (x.LengthSquared() < 1e-10f)
            x = Vector3.Cross(MathF.Abs(z.Y) > 0.9f ? -Vector3.UnitZ * MathF.Sign(z.Y) : Vector3.UnitY, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }

    public static Quaternion Slerp(Quaternion a, Quaternion b, float t) => Quaternion.Slerp(a, b, Clamp01(t));

    /// <summary>Normalised linear interpolation along the shorter arc.</summary>
    public static Quaternion Nlerp(Quaternion a, Quaternion b, float t) => Quaternion.Lerp(a, b, Clamp01(t));

    public static float Angle(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(a, b)))) * ToDegrees;

    public static float Angle(Vector3 a, Vector3 b)
    {
        var length = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return length < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / length, -1, 1)) * ToDegrees;
    }

    /// <summary>Removes the part of a vector along the normal.</summary>
    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal)
    {
        var square = normal.LengthSquared();
        return square < 1e-15f ? vector : vector - (normal * (Vector3.Dot(vector, normal) / square));
    }

    public static Vector3 Rotate(this Quaternion rotation, Vector3 vector) => Vector3.Transform(vector, rotation);

    public static bool IsFinite(this Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);
}
