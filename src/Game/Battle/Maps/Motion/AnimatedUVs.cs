using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps.Motion;

/// Lets a texture glide over the surface of its object: water flows, belts run.
public sealed class AnimatedUVs : Component
{
    private Vector2 _uvOffset;

    /// The texture's own widths and heights a second.
    public Vector2 UvAnimationRate { get; init; } = new(1, 0);

    public string TextureName { get; init; } = "_MainTex";

    /// 0 for the first material of the renderer.
    public int MaterialIndex { get; init; }

    protected override void OnAfterFrame()
    {
        _uvOffset += UvAnimationRate * Clock.Delta;
        if (Get<MeshRenderer>() is { Enabled: true } renderer)
            (MaterialIndex == 0 ? renderer.Material : renderer.FurtherMaterials[MaterialIndex - 1])?.SetOffset(TextureName, _uvOffset);
    }
}
