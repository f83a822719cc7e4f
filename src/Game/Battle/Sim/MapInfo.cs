using Duskroll.Core.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Sim;

/// <summary>What the views of a battle need to know of its map. It is found by its object's tag, its own class name.</summary>
public sealed class MapInfo : Component
{
    public Picture? MinimapImage { get; init; }

    /// <summary>What lies beyond the picture's edge.</summary>
    public Color Ground { get; init; } = new(0x5A6038);

    /// <summary>What the tanks' paint is tinted with, so that they stand out from this ground.</summary>
    public Color Paintwork { get; init; } = Color.White;

    /// <summary>The ground behind the battle's results.</summary>
    public Picture? BlurredImage { get; init; }

    /// <summary>In metres, x by z; the map's middle is the world's.</summary>
    public Vector2 MapSize { get; init; } = new(200, 200);

    /// <summary>What tracks leave on this map's ground. It isn't painted where nobody looks.</summary>
    public Material SkidMaterial => field ??= MakeTrail();

    /// <summary>So many items lie about at once, loot not counted.</summary>
    public int MostItems { get; init; }

    /// <summary>The middle of the conquest area, x and z.</summary>
    public Vector2 ConquestPosition { get; init; }

    public float ConquestRadius { get; init; } = 12;

    /// <summary>Where the teams keep their flags.</summary>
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
