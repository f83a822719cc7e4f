namespace Duskroll.Engine.Drawing;

/// <summary>A vertical beam of light that marks its object from afar, above obstacles.</summary>
public sealed class LightColumn : Component
{
    private static readonly Material _beam = new(Shader.Glow, "Beam");

    private readonly RibbonRenderer _light = new() { IsTrail = false, Material = _beam };
    private Vector3 _foot = new(float.NaN);

    public float Height { get; init; } = 15;

    public float Width { get; init; } = 1.2f;

    public Color Color
    {
        get => _light.Color;
        set => (_light.Color, _light.EndColor) = (value, value.Fade(0));
    }

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    protected override void Build()
    {
        (_light.Width, _light.EndWidth) = (Width, Width * 0.6f);
        Object.AddChild(_light.Object);
    }

    protected override void OnAfterFrame()
    {
        var foot = Object.Position with { Y = 0 };
        if (foot == _foot)
            return;
        _foot = foot;
        // The ribbon's newest point is its start, where it is widest and brightest.
        _light.SetPoints([foot + new Vector3(0, Height, 0), foot + new Vector3(0, Height / 3, 0), foot]);
    }
}
