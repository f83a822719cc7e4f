using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Garage;

namespace Duskroll.Battle.View;

/// <summary>Owns the materials of one tank model: the player's paint and decal, the cloak, and the burnt look of a wreck.</summary>
public sealed partial class TankVisualCustoms : Component
{
    private const string PatternMap = "_PatternMap";
    private const string IgnorePatternTag = "IgnorePattern";

    private readonly Material?[] _currentMaterials = new Material?[(int)VisualPart.Count];
    private VisualMode _mode;

    /// <summary>Names the places of the arrays of materials.</summary>
    public enum VisualPart
    {
        Body = 0,
        Track = 1,
        /// <summary>What no pattern covers.</summary>
        Ignorer = 2,
        Count = 3,
    }

    /// <summary>The renderers that take these materials.</summary>
    public Renderer[] Renderers { get; init; } = [];

    /// <summary>How each pattern lies on this model.</summary>
    public IReadOnlyList<Pattern> Patterns { get; init; } = [];

    public MeshRenderer? BodyRenderMesh { get; init; }

    /// <summary>Where effects on the body are fastened.</summary>
    public SceneObject? EffectParent { get; init; }

    /// <summary>The model's own materials, one for each <see cref="VisualPart"/>. The model works with copies.</summary>
    public Material?[] BaseMaterials { get; init; } = new Material?[(int)VisualPart.Count];

    public VisualMode Mode => _mode;

    public Material? BaseBodyMaterial => BaseMaterials[(int)VisualPart.Body];

    /// <summary>The material that a part wears now.</summary>
    public Material? GetMaterial(VisualPart part) => _currentMaterials[(int)part];

    public static bool IsTrackRenderer(Renderer renderer) => renderer.Name.Contains("track", StringComparison.OrdinalIgnoreCase);

    public static bool IsPatternIgnorerRenderer(Renderer renderer) =>
        renderer.Object.Tag == IgnorePatternTag && !IsTrackRenderer(renderer);

    public static bool IsBodyRenderer(Renderer renderer) =>
        renderer.Object.Tag != IgnorePatternTag && !IsTrackRenderer(renderer) && renderer.Material?.Has(PatternMap) == true;

    public void ApplyMaterials(ReadOnlySpan<Material?> materials)
    {
        for (var part = 0; part < Math.Min(materials.Length, (int)VisualPart.Count); part++)
        {
            if (materials[part] is { } material)
                ApplyMaterial((VisualPart)part, material);
        }
    }

    /// <summary>Wears the materials of the present mode; answers whether that changed.</summary>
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

    /// <summary>How a pattern's texture lies on a model, and how strongly it covers the steel.</summary>
    public readonly record struct ShaderModifiers(Vector2 Tiling, Vector2 Offset, float Fade);

    public sealed record Pattern(TankPatternDataId PatternData, UniqueId PatternDataId, ShaderModifiers Modifiers);
}
