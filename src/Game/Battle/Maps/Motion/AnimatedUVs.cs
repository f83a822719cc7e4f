using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps.Motion;

/// <summary>Lets a texture glide over the surface of its object: water flows, belts run.</summary>
public sealed class AnimatedUVs : Component
{
    private Vector2 _uvOffset;

    /// <summary>The texture's own widths and heights a second.</summary>
    public Vector2 UvAnimationRate { get; init; } = new(1, 0);

    public string TextureName { get; init; } = "_MainTex";

    /// <summary>0 for the first material of the renderer.</summary>
    public int MaterialIndex { get; init; }

    protected override void OnAfterFrame()
    {
        _uvOffset += UvAnimationRate * Clock.Delta;
        if (Get<MeshRenderer>() is { Enabled: true } renderer)
            (MaterialIndex == 0 ? renderer.Material : renderer.FurtherMaterials[MaterialIndex - 1])?.SetOffset(TextureName, _uvOffset);
    }
}
