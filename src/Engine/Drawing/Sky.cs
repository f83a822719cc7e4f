namespace Duskroll.Engine.Drawing;

/// <summary>The sky of a scene, the cold light that falls from it, and the haze that far things fade into.</summary>
public sealed class Sky : Component
{
    public Color Zenith { get; set; } = new(0x2A3448);

    /// <summary>Between the two.</summary>
    public Color Dusk { get; set; } = new(0x6B4B50);

    public Color Horizon { get; set; } = new(0xD9844A);

    /// <summary>How fast the colours follow one another upwards; more for pictures that show only a little of the sky.</summary>
    public float Steepness { get; set; } = 1;

    /// <summary>Below the horizon, and the light that comes back from the ground.</summary>
    public Color Ground { get; set; } = new(0x2B2A28);

    /// <summary>The light of the sky from above.</summary>
    public Color Ambient { get; set; } = new(0x66788F);

    public bool HasHaze { get; set; } = true;

    /// <summary>Metres at which two thirds of a thing are lost in the haze.</summary>
    public float HazeDistance { get; set; } = 220;

    protected override void OnEnabled() => Host.Get<Stage>().Add(this);

    protected override void OnDisabled() => Host.Get<Stage>().Remove(this);
}
