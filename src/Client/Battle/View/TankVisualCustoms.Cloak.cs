using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View;

// Cloaking: a second set of materials that fades out the tank.
public sealed partial class TankVisualCustoms
{
    /// <summary>How much clearer the player sees his own cloaked tank, which he has to steer.</summary>
    private const float OwnShimmer = 0.4f;

    private static readonly string[] _cloakValues = ["_Retract", "_Base", "_Charge", "_MoveSpeed"];

    private readonly Material?[] _cloakMaterials = new Material?[(int)VisualPart.Count];
    private bool _isCloaked;
    private bool _wantsToUncloak;
    private double _timeBeganCloakTransition;

    /// <summary>Null for tanks that can't be cloaked.</summary>
    public TankCloakSettings? CloakSettings { get; set; }

    /// <summary>Objects that are hidden while the tank is cloaked, since they would reveal it.</summary>
    public IReadOnlyList<SceneObject> ObjectsToDisableWhenCloaked { get; init; } = [];

    public IReadOnlyList<SceneObject> ShadowBlobsToDisableWhenCloaked { get; init; } = [];

    /// <summary>Progress of the transition from 0 to 1.</summary>
    private float Transition => CloakSettings is { TransitionTime: > 0 } settings
        ? Maths.Clamp01((float)(Clock.Time - _timeBeganCloakTransition) / settings.TransitionTime)
        : 1;

    /// <summary>Cloaks the tank; it looks the same for allies and enemies, and clearer for its own player.</summary>
    public void ApplyCloak(bool isEnemy, bool isOwn = false)
    {
        if (CloakSettings is not { } settings)
            return;
        if (!_isCloaked)
            _timeBeganCloakTransition = Clock.Time;
        else if (_wantsToUncloak)
            _timeBeganCloakTransition = Clock.Time - ((1 - Transition) * settings.TransitionTime);
        (_isCloaked, _wantsToUncloak) = (true, false);
        for (var part = 0; part < _cloakMaterials.Length; part++)
        {
            if (BaseMaterials[part] is not { } own)
                continue;
            var cloak = _cloakMaterials[part] ??= MakeCloak(own, settings.Material);
            cloak.SetFloat("_Base", settings.Material.GetFloat("_Base") + (isOwn ? OwnShimmer : 0));
        }
    }

    public void RemoveCloak()
    {
        if (!_isCloaked)
            return;
        _wantsToUncloak = true;
        _timeBeganCloakTransition = Clock.Time;
    }

    /// <summary>Returns the materials that a cloaked tank wears.</summary>
    public IEnumerable<Material> MakeCloaks() =>
        CloakSettings is { } settings ? BaseMaterials.OfType<Material>().Select(own => MakeCloak(own, settings.Material)) : [];

    public void HideCloakedObjects(bool visible)
    {
        SetActive(ObjectsToDisableWhenCloaked, visible);
        if (visible)
            EnableBlobShadow();
        else
            DisableBlobShadow();
    }

    /// <summary>Shows the simple shadow on quality levels without shadow maps.</summary>
    public void EnableBlobShadow() => SetActive(ShadowBlobsToDisableWhenCloaked, Host.Get<Graphics>().Level <= 1);

    public void DisableBlobShadow() => SetActive(ShadowBlobsToDisableWhenCloaked, false);

    private static void SetActive(IReadOnlyList<SceneObject> items, bool active)
    {
        foreach (var item in items)
        {
            if (item.Exists())
                item.Active = active;
        }
    }

    private static Material MakeCloak(Material own, Material look)
    {
        var cloak = own.Copy();
        cloak.Shader = look.Shader;
        cloak.SetTexture("_CloakTex", look.GetTexture("_CloakTex"));
        cloak.Color = look.Color;
        foreach (var value in _cloakValues)
            cloak.SetFloat(value, look.GetFloat(value));
        return cloak;
    }

    /// <summary>The charge decreases while the tank disappears, and increases while it reappears.</summary>
    private void MoveCloak()
    {
        var passed = Transition;
        foreach (var cloak in _cloakMaterials)
            cloak?.SetFloat("_Charge", _wantsToUncloak ? passed : 1 - passed);
        if (_wantsToUncloak && passed >= 1)
            _isCloaked = _wantsToUncloak = false;
    }
}
