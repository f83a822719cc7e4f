namespace Duskroll.Core.Unused.Pools;

/// <summary>A place in the world.</summary>
internal readonly record struct Pose(Vector3 Position, Quaternion Rotation);
