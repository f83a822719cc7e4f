using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Garage;

namespace Duskroll.Battle.View;

/// <summary>Manages the materials of a tank model: paint, decal, cloak and the burnt look of a wreck.</summary>
public sealed partial class TankVisualCustoms : Component
{
    private const string PatternMap = "_PatternMap";
    private const string IgnorePatternTag = "IgnorePattern";
    private const string LampTag = "Lamp";

    private readonly Material?[] _currentMaterials = new Material?[(int)VisualPart.Count];
    private VisualMode _mode;

    /// <summary>Indexes into the arrays of materials.</summary>
    public enum VisualPart
    {
        Body = 0,
        Track = 1,
        /// <summary>Parts that patterns don't cover.</summary>
        Ignorer = 2,
        Count = 3,
    }

    /// <summary>Renderers that use these materials.</summary>
    public Renderer[] Renderers { get; init; } = [];

    /// <summary>Placement of each pattern on this model.</summary>
    public IReadOnlyList<Pattern> Patterns { get; init; } = [];

    public MeshRenderer? BodyRenderMesh { get; init; }

    /// <summary>Parent for effects on the hull.</summary>
    public SceneObject? EffectParent { get; init; }

    /// <summary>Materials of the model, one for each <see cref="VisualPart"/>; they are copied for each tank.</summary>
    public Material?[] BaseMaterials { get; init; } = new Material?[(int)VisualPart.Count];

    public VisualMode Mode => _mode;

    public Material? BaseBodyMaterial => BaseMaterials[(int)VisualPart.Body];

    /// <summary>Current material of a part.</summary>
    public Material? GetMaterial(VisualPart part) => _currentMaterials[(int)part];

    public static bool IsTrackRenderer(Renderer renderer) => renderer.Name.Contains("track", StringComparison.OrdinalIgnoreCase);

    public static bool IsPatternIgnorerRenderer(Renderer renderer) =>
        renderer.Object.Tag == IgnorePatternTag && !IsTrackRenderer(renderer);

    public static bool IsBodyRenderer(Renderer renderer) =>
        renderer.Object.Tag is not (IgnorePatternTag or LampTag) && !IsTrackRenderer(renderer)
            && renderer.Material?.Has(PatternMap) == true;

    public void ApplyMaterials(ReadOnlySpan<Material?> materials)
    {
        for (var part = 0; part < Math.Min(materials.Length, (int)VisualPart.Count); part++)
        {
            if (materials[part] is { } material)
                ApplyMaterial((VisualPart)part, material);
        }
    }

    /// <summary>Applies the materials of the current mode; returns true when the mode has changed.</summary>
    public bool TryToChangeMaterial()
    {
        var before = _mode;
        _mode = _isCloaked ? VisualMode.Cloak : VisualMode.Base;
        ApplyMaterials(_isCloaked ? _cloakMaterials : BaseMaterials);
        return _mode != before;
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < BaseMaterials.Length; i++)
            BaseMaterials[i] = BaseMaterials[i]?.Copy();
        BaseMaterials.AsSpan(0, Math.Min(BaseMaterials.Length, _currentMaterials.Length)).CopyTo(_currentMaterials);
    }

    protected override void OnFrame()
    {
        if (TryToChangeMaterial())
            HideCloakedObjects(_mode == VisualMode.Base);
        if (_mode == VisualMode.Cloak)
            MoveCloak();
    }

    protected override void OnDisabled() => ResetMaterial();

    private void ApplyMaterial(VisualPart part, Material material)
    {
        _currentMaterials[(int)part] = material;
        foreach (var renderer in Renderers)
        {
            var takes = part switch
            {
                VisualPart.Body => IsBodyRenderer(renderer),
                VisualPart.Track => IsTrackRenderer(renderer),
                _ => IsPatternIgnorerRenderer(renderer),
            };
            if (takes)
                renderer.Material = material;
        }
    }

    /// <summary>Texture placement of a pattern on a model, and its opacity.</summary>
    public readonly record struct ShaderModifiers(Vector2 Tiling, Vector2 Offset, float Fade);

    public sealed record Pattern(TankPatternDataId PatternData, UniqueId PatternDataId, ShaderModifiers Modifiers);
}
