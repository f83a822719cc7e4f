namespace Duskroll.Engine.Drawing;

/// <summary>A way to draw a surface, and the named values that it reads.</summary>
public sealed class Shader
{
    private readonly Dictionary<string, Vector4> _defaults;

    private Shader(string name, Pass pass, Dictionary<string, Vector4> defaults) => (Name, Order, _defaults) = (name, pass, defaults);

    /// <summary>When a surface is drawn: solid things first, then what lies on them, then what can be seen through.</summary>
    public enum Pass { Solid, Overlay, Transparent }

    /// <summary>Lit and shadowed: tanks, buildings, ground. A second map, the pattern, is laid over the first by its strength, and
    /// a decal over both; "_Grain" roughens the colour in the world's scale, "_Haze" tells how much of the haze lies over it.</summary>
    public static Shader Solid { get; } = new("Solid", Pass.Solid, new()
    {
        ["_Color"] = Vector4.One,
        ["_MainMap"] = default,
        ["_PatternMap"] = default,
        ["_PatternLerp"] = default,
        ["_DecalMap"] = default,
        ["_RimIntensity"] = new(0.35f),
        ["_RimHardness"] = new(3),
        ["_Gloss"] = default,
        ["_Grain"] = default,
        ["_Glow"] = default,
        ["_Haze"] = Vector4.One,
    });

    /// <summary>Bends what is behind it and shimmers: a surface that hides itself as "_Charge" falls from 1 to 0.</summary>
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
        ["_DecalMap"] = default,
        ["_RimIntensity"] = new(0.35f),
        ["_RimHardness"] = new(3),
    });

    /// <summary>A shell of energy: clear in its middle, never clearer than "_AlphaMin", bright at its rim.</summary>
    public static Shader Bubble { get; } = new("Bubble", Pass.Transparent, new()
    {
        ["_Color"] = Vector4.One,
        ["_MainTex"] = default,
        ["_AlphaMin"] = default,
        ["_RimHardness"] = new(2),
    });

    /// <summary>Unlit and see-through: smoke, markings, water.</summary>
    public static Shader Clear { get; } = new("Clear", Pass.Transparent, new() { ["_Color"] = Vector4.One, ["_MainTex"] = default });

    /// <summary>Unlit, adds its light to what is behind: fire, tracers, sparks.</summary>
    public static Shader Glow { get; } = new("Glow", Pass.Transparent, new() { ["_Color"] = Vector4.One, ["_MainTex"] = default });

    /// <summary>Lies on other surfaces: skid marks, shadows, light spots, dirt.</summary>
    public static Shader Overlay { get; } = new("Overlay", Pass.Overlay, new() { ["_Color"] = Vector4.One, ["_MainTex"] = default });

    public string Name { get; }

    public Pass Order { get; }

    public IReadOnlyDictionary<string, Vector4> Defaults => _defaults;

    public bool Has(string property) => _defaults.ContainsKey(property);

    public override string ToString() => Name;
}
