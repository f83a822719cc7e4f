/*
 * Writes paint, decal, tint and the burnt look into BaseMaterials, which OnCreated replaces with
 * copies for this tank; before that, a change could reach other tanks that share the materials. A
 * pattern is a texture with a placement and a strength, and FadePattern sets the strength for body
 * and Ignorer parts together. ApplyPatternTransition first applies the whole pattern, then has
 * LerpTo raise the strength from 0 frame by frame. BurnOutMaterial saves the rim values that
 * ResetMaterial puts back, which also happens when the component is disabled.
 */
using System.Collections;
using Duskroll.Core.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Garage;

namespace Duskroll.Battle.View;

// Paint and decal, and the burnt look of a wreck.
public sealed partial class TankVisualCustoms
{
    private const string PatternLerp = "_PatternLerp";
    private const string DecalMap = "_DecalMap";
    private const string RimIntensity = "_RimIntensity";
    private const string RimHardness = "_RimHardness";

    /// <summary>
    /// The saved rim values are meaningful only while _isBurnt is true.
    /// </summary>
    private float _originalRimIntensity;
    private float _originalRimHardness;
    private bool _isBurnt;

    /// <summary>Applies a pattern; null removes it. For patterns without values for this model the previous ones stay.</summary>
    public void ApplyPattern(TankPatternData.Item? pattern)
    {
        // Ends a running LerpTo, which would otherwise overwrite the strength set below in the
        // next frame.
        StopRoutines();
        if (BaseBodyMaterial is not { } body)
            return;
        body.SetTexture(PatternMap, PaintTextures.Current.Of(pattern?.Texture));
        // Wheels take the pattern's tone.
        BaseMaterials[(int)VisualPart.Ignorer]?.SetTexture(PatternMap, PaintTextures.Current.ToneOf(pattern?.Texture));
        if (pattern == null)
        {
            FadePattern(0);
        }
        else if (ModifiersOf(pattern) is { } modifiers)
        {
            body.SetOffset(PatternMap, modifiers.Offset);
            body.SetScale(PatternMap, modifiers.Tiling);
            FadePattern(modifiers.Fade);
        }
    }

    private void FadePattern(float strength)
    {
        foreach (var part in (ReadOnlySpan<VisualPart>)[VisualPart.Body, VisualPart.Ignorer])
            BaseMaterials[(int)part]?.SetFloat(PatternLerp, strength);
    }

    /// <summary>Multiplies the colour of everything but the tracks, including any pattern.</summary>
    public void Tint(Color color)
    {
        // Replaces the material's colour, so repeated tints don't add up, and white removes the
        // tint.
        foreach (var part in (ReadOnlySpan<VisualPart>)[VisualPart.Body, VisualPart.Ignorer])
            BaseMaterials[(int)part]?.Color = color;
    }

    /// <summary>Fades in a pattern over some seconds.</summary>
    public void ApplyPatternTransition(TankPatternData.Item? pattern, float seconds)
    {
        ApplyPattern(pattern);
        if (pattern == null || ModifiersOf(pattern) is not { } modifiers || !(seconds > 0) || !ActiveInScene)
            return;
        // ApplyPattern has already set the full strength, which stays if the checks above end the
        // method; only a real transition starts again from 0.
        FadePattern(0);
        StartRoutine(LerpTo(modifiers.Fade, seconds));
    }

    public void ApplyDecal(TankDecalData.Item? decal) =>
        BaseBodyMaterial?.SetTexture(DecalMap, PaintTextures.Current.OfDecal(decal?.Texture));

    /// <summary>Blackens the tank and removes its cloak.</summary>
    public void BurnOutMaterial()
    {
        RemoveCloak();
        // RemoveCloak runs before this check, so a burnt tank is uncloaked as well. Without the
        // check, a second call would save the burnt values as the originals.
        if (_isBurnt || BaseBodyMaterial is not { } body)
            return;
        _isBurnt = true;
        (_originalRimIntensity, _originalRimHardness) = (body.GetFloat(RimIntensity), body.GetFloat(RimHardness));
        body.SetFloat(RimIntensity, -0.6f);
        body.SetFloat(RimHardness, 0.2f);
    }

    public void ResetMaterial()
    {
        if (_isBurnt && BaseBodyMaterial is { } body && body.Has(RimIntensity) && body.Has(RimHardness))
        {
            body.SetFloat(RimIntensity, _originalRimIntensity);
            body.SetFloat(RimHardness, _originalRimHardness);
        }
        _isBurnt = false;
        // True means visible here. It runs for tanks that aren't burnt, too, so that objects
        // hidden by the cloak come back.
        HideCloakedObjects(true);
    }

    public IEnumerator LerpTo(float target, float seconds)
    {
        var elapsed = 0f;
        // Needs positive seconds: with 0 the second factor is infinite or NaN, and the loop ends
        // with the pattern still at strength 0. ApplyPatternTransition checks this beforehand.
        for (var factor = 0f; factor <= 1; factor = elapsed / seconds)
        {
            FadePattern(Maths.Lerp(0, target, factor));
            elapsed += Clock.Delta;
            yield return Wait.EndOfFrame;
        }
    }

    /// <summary>
    /// The first entry with the pattern's id wins; null tells the callers that this model has no
    /// placement for it.
    /// </summary>
    private ShaderModifiers? ModifiersOf(TankPatternData.Item pattern)
    {
        foreach (var known in Patterns)
        {
            if (known.PatternDataId == pattern.Data.UniqueId)
                return known.Modifiers;
        }
        return null;
    }
}
