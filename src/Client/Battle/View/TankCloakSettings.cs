using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View;

/// <summary>Material and transition time of the cloak.</summary>
public sealed class TankCloakSettings
{
    [Unused]
    public Color Color { get; init; } = Color.White;

    /// <summary>Shader and values that are copied to the materials of each tank.</summary>
    public Material Material { get; init; } = MakeShimmer();

    /// <summary>Duration in seconds of appearing and disappearing.</summary>
    public float TransitionTime { get; init; } = 1;

    private static Material MakeShimmer()
    {
        var shimmer = new Material(Shader.Cloak, "Cloak") { Color = new Color(0x9FD8E8) };
        shimmer.SetTexture("_CloakTex", Textures.Grain);
        return shimmer;
    }
}
