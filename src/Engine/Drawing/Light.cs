namespace Duskroll.Engine.Drawing;

/// <summary>The scene's only light, directional: shines along its object's forward direction.</summary>
public sealed class Light : Component
{
    public Color Color { get; set; } = new(1, 0.84f, 0.64f);

    public float Intensity { get; set; } = 1.7f;

    public bool CastsShadows { get; set; } = true;

    /// <summary>Distance from the camera up to which shadows are drawn, in metres.</summary>
    public float ShadowDistance { get; set; } = 60;

    protected override void OnEnabled() => Host.Get<Stage>().Add(this);

    protected override void OnDisabled() => Host.Get<Stage>().Remove(this);
}
