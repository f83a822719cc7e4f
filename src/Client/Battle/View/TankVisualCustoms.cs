using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Garage;

namespace Duskroll.Battle.View;

/// Owns the materials of one tank model: the player's paint and decal, the cloak, and the burnt look of a wreck.
public sealed partial class TankVisualCustoms : Component
{
    private const string PatternMap = "_PatternMap";
    private const string IgnorePatternTag = "IgnorePattern";

    private readonly Material?[] _currentMaterials = new Material?[(int)VisualPart.Count];
    private VisualMode _mode;

    /// Names the places of the arrays of materials.
    public enum VisualPart
    {
        Body = 0,
        Track = 1,
        /// What no pattern covers.
        Ignorer = 2,
        Count = 3,
    }

    /// The renderers that take these materials.
    public Renderer[] Renderers { get; init; } = [];

    /// How each pattern lies on this model.
    public IReadOnlyList<Pattern> Patterns { get; init; } = [];

    public MeshRenderer? BodyRenderMesh { get; init; }

    /// Where effects on the body are fastened.
    public SceneObject? EffectParent { get; init; }

    /// The model's own materials, one for each <see cref="VisualPart"/>. The model works with copies.
    public Material?[] BaseMaterials { get; init; } = new Material?[(int)VisualPart.Count];

    public VisualMode Mode => _mode;

    public Material? BaseBodyMaterial => BaseMaterials[(int)VisualPart.Body];

    /// The material that a part wears now.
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

    /// Wears the materials of the present mode; answers whether that changed.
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

    /// How a pattern's texture lies on a model, and how strongly it covers the steel.
    public readonly record struct ShaderModifiers(Vector2 Tiling, Vector2 Offset, float Fade);

    public sealed record Pattern(TankPatternDataId PatternData, UniqueId PatternDataId, ShaderModifiers Modifiers);
}
