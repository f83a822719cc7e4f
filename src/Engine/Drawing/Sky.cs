namespace Duskroll.Engine.Drawing;

/// The sky of a scene, the cold light that falls from it, and the haze that far things fade into.
public sealed class Sky : Component
{
    public Color Zenith { get; set; } = new(0x2A3448);

    /// Between the two.
    public Color Dusk { get; set; } = new(0x6B4B50);

    public Color Horizon { get; set; } = new(0xD9844A);

    /// How fast the colours follow one another upwards; more for pictures that show only a little of the sky.
    public float Steepness { get; set; } = 1;

    /// Below the horizon, and the light that comes back from the ground.
    public Color Ground { get; set; } = new(0x2B2A28);

    /// The light of the sky from above.
    public Color Ambient { get; set; } = new(0x66788F);

    public bool HasHaze { get; set; } = true;

    /// Metres at which two thirds of a thing are lost in the haze.
    public float HazeDistance { get; set; } = 220;

    protected override void OnEnabled() => Host.Get<Stage>().Add(this);

    protected override void OnDisabled() => Host.Get<Stage>().Remove(this);
}
