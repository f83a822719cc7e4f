/*
 * Pairs a position with a rotation as an immutable value.
 */
namespace Duskroll.Core.Unused.Pools;

internal readonly record struct Pose(Vector3 Position, Quaternion Rotation);
