namespace Duskroll.Engine.Drawing;

/// <summary>A surface shader and the default values of its parameters.</summary>
public sealed class Shader
{
    private readonly Dictionary<string, Vector4> _defaults;

    private Shader(string name, Pass pass, Dictionary<string, Vector4> defaults) => (Name, Order, _defaults) = (name, pass, defaults);

    /// <summary>Render pass: opaque surfaces first, then decals on them, then transparent ones.</summary>
    public enum Pass { Solid, Overlay, Transparent }

    /// <summary>Lit and shadowed, for tanks, buildings and ground. "_PatternMap" is blended over "_MainMap" by "_PatternLerp", as bright
    /// as the colour below it times "_PatternLight"; "_DecalMap" over both. "_Grain" adds noise in world scale; "_Haze" is the share of the
    /// haze that is applied.</summary>
    public static Shader Solid { get; } = new("Solid", Pass.Solid, new()
    {
        ["_Color"] = Vector4.One,
        ["_MainMap"] = default,
        ["_PatternMap"] = default,
        ["_PatternLerp"] = default,
        ["_PatternLight"] = new(0.65f),
        ["_DecalMap"] = default,
        ["_RimIntensity"] = new(0.35f),
        ["_RimHardness"] = new(3),
        ["_Gloss"] = default,
        ["_Grain"] = default,
        ["_Glow"] = default,
        ["_Haze"] = Vector4.One,
    });

    /// <summary>Cloaking: refracts the background and shimmers. "_Charge" falls from 1, fully visible, to 0, cloaked.</summary>
    public static Shader Cloak { get; } = new("Cloak", Pass.Transparent, new()
    {
        ["_Color"] = Vector4.One,
        ["_CloakTex"] = default,
        ["_Retract"] = new(0.1f),
        ["_Base"] = new(0.12f),
        ["_Charge"] = Vector4.One,
        ["_MoveSpeed"] = new(0.2f),
        ["_MainMap"] = default,
        ["_PatternMap"] = default,
        ["_PatternLerp"] = default,
        ["_PatternLight"] = new(0.65f),
        ["_DecalMap"] = default,
        ["_RimIntensity"] = new(0.35f),
        ["_RimHardness"] = new(3),
    });

    /// <summary>Energy shield: transparent in the middle (at least "_AlphaMin" opaque), bright at its rim.</summary>
    public static Shader Bubble { get; } = new("Bubble", Pass.Transparent, new()
    {
        ["_Color"] = Vector4.One,
        ["_MainTex"] = default,
        ["_AlphaMin"] = default,
        ["_RimHardness"] = new(2),
    });

    /// <summary>Unlit with alpha blending: smoke, markings, water.</summary>
    public static Shader Clear { get; } = new("Clear", Pass.Transparent, new() { ["_Color"] = Vector4.One, ["_MainTex"] = default });

    /// <summary>Unlit with additive blending: fire, tracers, sparks.</summary>
    public static Shader Glow { get; } = new("Glow", Pass.Transparent, new() { ["_Color"] = Vector4.One, ["_MainTex"] = default });

    /// <summary>Drawn onto other surfaces: skid marks, shadows, spots of light, dirt.</summary>
    public static Shader Overlay { get; } = new("Overlay", Pass.Overlay, new() { ["_Color"] = Vector4.One, ["_MainTex"] = default });

    public string Name { get; }

    public Pass Order { get; }

    public IReadOnlyDictionary<string, Vector4> Defaults => _defaults;

    public bool Has(string property) => _defaults.ContainsKey(property);

    public override string ToString() => Name;
}
