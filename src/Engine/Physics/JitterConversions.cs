using Jitter2.LinearMath;

namespace Duskroll.Engine.Physics;

/// <summary>Between the game's vectors and those of the solver.</summary>
internal static class JitterConversions
{
    public static Vector3 ToVector(this in JVector v) => new(v.X, v.Y, v.Z);

    public static Quaternion ToQuaternion(this in JQuaternion q) => new(q.X, q.Y, q.Z, q.W);

    public static JVector ToJitter(this Vector3 v) => new(v.X, v.Y, v.Z);

    public static JQuaternion ToJitter(this Quaternion q) => new(q.X, q.Y, q.Z, q.W);
}
