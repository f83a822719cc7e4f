namespace Duskroll.Engine.Animation;

/// A way from one state of an <see cref="Animator"/> to another, taken once all its conditions hold; from no state means
/// from any other.
public sealed record AnimatorLink(string? From, string To)
{
    /// Names of bool parameters that must be set.
    public string[] When { get; init; } = [];

    /// Names of bool parameters that must not be set.
    public string[] Unless { get; init; } = [];

    /// The trigger that sets it off and is used up by it.
    public string? On { get; init; }

    /// The state's normalised time from which on it can be taken; 1 for its end.
    public float After { get; init; }
}
