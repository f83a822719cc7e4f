using Duskroll.Core.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Sim;

/// <summary>Properties of a map that the battle's views need. Found by its tag, the class name.</summary>
public sealed class MapInfo : Component
{
    public Picture? MinimapImage { get; init; }

    /// <summary>Colour beyond the edge of the minimap's picture.</summary>
    public Color Ground { get; init; } = new(0x5A6038);

    /// <summary>Tint of the tanks' paint, for contrast with this map's ground.</summary>
    public Color Paintwork { get; init; } = Color.White;

    /// <summary>Background of the battle's results.</summary>
    public Picture? BlurredImage { get; init; }

    /// <summary>Size in metres, x by z, centred on the origin.</summary>
    public Vector2 MapSize { get; init; } = new(200, 200);

    /// <summary>Material of the tracks' skid marks; created on first use.</summary>
    public Material SkidMaterial => field ??= MakeTrail();

    /// <summary>Maximum number of items at a time, without loot.</summary>
    public int MaxItems { get; init; }

    /// <summary>Centre of the conquest area, x and z.</summary>
    public Vector2 ConquestPosition { get; init; }

    public float ConquestRadius { get; init; } = 12;

    public SceneObject? FlagBaseA { get; init; }

    public SceneObject? FlagBaseB { get; init; }

    protected override void OnCreated() => Object.Tag = nameof(MapInfo);

    private static Material MakeTrail()
    {
        var trail = new Material(Shader.Overlay, "Skid marks") { Color = Color.White.Fade(0.45f) };
        trail.SetTexture("_MainTex", PaintTextures.Current.Of(new Picture("effects/tread")));
        return trail;
    }
}
