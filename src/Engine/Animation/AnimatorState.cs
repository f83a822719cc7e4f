namespace Duskroll.Engine.Animation;

/// One state of an <see cref="Animator"/>: a clip that plays while it lasts, or none.
public sealed record AnimatorState(string Name, AnimationClip? Clip = null)
{
    public float Speed { get; init; } = 1;

    /// Seconds that count as 1 of its normalised time.
    public float Length => Clip is { Length: > 0 } clip ? clip.Length : 1;
}
