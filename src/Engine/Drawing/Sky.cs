namespace Duskroll.Engine.Drawing;

/// <summary>A scene's sky gradient, ambient light and distance haze.</summary>
public sealed class Sky : Component
{
    public Color Zenith { get; set; } = new(0x2A3448);

    /// <summary>Colour between <see cref="Horizon"/> and <see cref="Zenith"/>.</summary>
    public Color Dusk { get; set; } = new(0x6B4B50);

    public Color Horizon { get; set; } = new(0xD9844A);

    /// <summary>How fast the gradient changes upwards; higher for cameras that see only a little of the sky.</summary>
    public float Steepness { get; set; } = 1;

    /// <summary>Colour below the horizon, and of the ambient light from below.</summary>
    public Color Ground { get; set; } = new(0x2B2A28);

    /// <summary>Colour of the ambient light from above.</summary>
    public Color Ambient { get; set; } = new(0x66788F);

    public bool HasHaze { get; set; } = true;

    /// <summary>Distance in metres at which the haze covers two thirds of a surface's colour.</summary>
    public float HazeDistance { get; set; } = 220;

    protected override void OnEnabled() => Host.Get<Stage>().Add(this);

    protected override void OnDisabled() => Host.Get<Stage>().Remove(this);
}
