namespace Duskroll.Engine.Animation;

/// <summary>One state of an <see cref="Animator"/>: a clip that plays while it lasts, or none.</summary>
public sealed record AnimatorState(string Name, AnimationClip? Clip = null)
{
    public float Speed { get; init; } = 1;

    /// <summary>Seconds that count as 1 of its normalised time.</summary>
    public float Length => Clip is { Length: > 0 } clip ? clip.Length : 1;
}
