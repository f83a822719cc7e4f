/*
 * Copies vectors and quaternions component by component, in the same X, Y, Z, W order and without
 * normalising, so a round trip gives equal values.
 */
using Jitter2.LinearMath;

namespace Duskroll.Engine.Physics;

/// <summary>Converts vectors between the game and the physics solver.</summary>
internal static class JitterConversions
{
    public static Vector3 ToVector(this in JVector v) => new(v.X, v.Y, v.Z);

    public static Quaternion ToQuaternion(this in JQuaternion q) => new(q.X, q.Y, q.Z, q.W);

    public static JVector ToJitter(this Vector3 v) => new(v.X, v.Y, v.Z);

    public static JQuaternion ToJitter(this Quaternion q) => new(q.X, q.Y, q.Z, q.W);
}
