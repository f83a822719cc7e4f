using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View;

/// <summary>What a cloaked tank looks like, and how long it takes to disappear.</summary>
public sealed class TankCloakSettings
{
    [Unused]
    public Color Color { get; init; } = Color.White;

    /// <summary>Its shader and values are copied to each tank.</summary>
    public Material Material { get; init; } = MakeShimmer();

    /// <summary>Seconds.</summary>
    public float TransitionTime { get; init; } = 1;

    private static Material MakeShimmer()
    {
        var shimmer = new Material(Shader.Cloak, "Cloak") { Color = new Color(0x9FD8E8) };
        shimmer.SetTexture("_CloakTex", Textures.Grain);
        return shimmer;
    }
}
