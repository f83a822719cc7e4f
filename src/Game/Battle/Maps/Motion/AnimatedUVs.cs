using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps.Motion;

/// <summary>Scrolls a texture, for flowing water and belts.</summary>
public sealed class AnimatedUVs : Component
{
    private Vector2 _uvOffset;

    /// <summary>Speed per second, as a share of the texture's size.</summary>
    public Vector2 UvAnimationRate { get; init; } = new(1, 0);

    public string TextureName { get; init; } = "_MainTex";

    /// <summary>Index of the renderer's material.</summary>
    public int MaterialIndex { get; init; }

    protected override void OnAfterFrame()
    {
        _uvOffset += UvAnimationRate * Clock.Delta;
        if (Get<MeshRenderer>() is { Enabled: true } renderer)
            (MaterialIndex == 0 ? renderer.Material : renderer.FurtherMaterials[MaterialIndex - 1])?.SetOffset(TextureName, _uvOffset);
    }
}
