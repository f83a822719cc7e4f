namespace Duskroll.Engine.Animation;

/// <summary>A way from one state of an <see cref="Animator"/> to another, taken once all its conditions hold; from no state means
/// from any other.</summary>
public sealed record AnimatorLink(string? From, string To)
{
    /// <summary>Names of bool parameters that must be set.</summary>
    public string[] When { get; init; } = [];

    /// <summary>Names of bool parameters that must not be set.</summary>
    public string[] Unless { get; init; } = [];

    /// <summary>The trigger that sets it off and is used up by it.</summary>
    public string? On { get; init; }

    /// <summary>The state's normalised time from which on it can be taken; 1 for its end.</summary>
    public float After { get; init; }
}
