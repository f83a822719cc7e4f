namespace Duskroll.Engine.Animation;

/// <summary>A transition of an <see cref="Animator"/>, taken once all its conditions hold. <paramref name="From"/> null means from any
/// other state.</summary>
public sealed record AnimatorLink(string? From, string To)
{
    /// <summary>Bool parameters that must be set.</summary>
    public string[] When { get; init; } = [];

    /// <summary>Bool parameters that must not be set.</summary>
    public string[] Unless { get; init; } = [];

    /// <summary>The trigger that causes the transition and is consumed by it.</summary>
    public string? On { get; init; }

    /// <summary>Normalised time of the state before which the transition isn't taken; 1 is its end.</summary>
    public float After { get; init; }
}
