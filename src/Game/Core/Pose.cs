namespace Duskroll.Core;

/// A place in the world.
internal readonly record struct Pose(Vector3 Position, Quaternion Rotation);
