namespace Duskroll.Engine.Animation;

/// <summary>A state of an <see cref="Animator"/>, with the clip that plays in it, if any.</summary>
public sealed record AnimatorState(string Name, AnimationClip? Clip = null)
{
    public float Speed { get; init; } = 1;

    /// <summary>Seconds per unit of normalised time.</summary>
    public float Length => Clip is { Length: > 0 } clip ? clip.Length : 1;
}
