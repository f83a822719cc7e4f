namespace Duskroll.Ui.Unused;

/// <summary>Copies selected axes of another object's position and rotation.</summary>
public sealed class FollowTransform : Component
{
    public required SceneObject Source { get; set; }

    public Vector3Mask PositionMask { get; set; }

    public Vector3Mask RotationMask { get; set; }

    protected override void OnAfterFrame()
    {
        if (!Source.Exists())
            return;
        if (PositionMask.HasAny)
            Object.Position = PositionMask.Mix(Source.Position, Object.Position);
        if (RotationMask.HasAny)
            Object.Angles = RotationMask.Mix(Source.Angles, Object.Angles);
    }

    public readonly record struct Vector3Mask(bool X, bool Y, bool Z)
    {
        public bool HasAny => X || Y || Z;

        /// <summary>Takes the masked axes from the first vector, and the others from the second.</summary>
        public Vector3 Mix(Vector3 masked, Vector3 other) =>
            new(X ? masked.X : other.X, Y ? masked.Y : other.Y, Z ? masked.Z : other.Z);
    }
}
