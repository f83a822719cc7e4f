/*
 * Checks how a tank's materials change with patterns, decals, cloaking and fire. The constructor
 * builds three plain renderers for hull, track and wheel, and a TankVisualCustoms that takes
 * charge of their materials. The tests call it, run frames of 0.01 s where something fades, and
 * read shader values from the materials then in use.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Tests;
using Duskroll.Garage;
using static Duskroll.Battle.View.TankVisualCustoms;

namespace Duskroll.Tests.Battle.View;

public sealed class TankVisualCustomsTests : HostTest
{
    /// <summary>
    /// The model has its own scale, offset and strength for this pattern, listed under its unique
    /// ID; for the other one it has no entry.
    /// </summary>
    private readonly TankPatternData.Item _known;
    private readonly TankPatternData.Item _unknown;
    private readonly SceneObject _smoke = new("Smoke");
    private readonly Material _steel = new(Shader.Solid);
    private readonly MeshRenderer _hull;
    private readonly MeshRenderer _track;
    private readonly MeshRenderer _wheel;
    private readonly TankVisualCustoms _customs;

    public TankVisualCustomsTests()
    {
        (_known, _unknown) = (MakePattern(), MakePattern());
        _hull = Show("Hull");
        // The part is recognized by the renderer's name in spite of the capitals, while the wheel
        // is set apart by its tag.
        _track = Show("Left TRACK");
        _wheel = Show("Wheel");
        _wheel.Object.Tag = "IgnorePattern";
        _customs = Host.Scenes.Current.Add(new TankVisualCustoms
        {
            Renderers = [_hull, _track, _wheel],
            Patterns = [new(new(), _known.Data.UniqueId, new ShaderModifiers(new(2, 3), new(0.1f, 0.2f), 0.8f))],
            BaseMaterials = [_steel, new Material(Shader.Solid), new Material(Shader.Solid)],
            CloakSettings = new TankCloakSettings(),
            ObjectsToDisableWhenCloaked = [_smoke],
        });
        Frame();
    }

    /// <summary>
    /// Read anew on each use, so the tests see the current material even if it has been replaced.
    /// </summary>
    private Material Body => _customs.BaseBodyMaterial!;

    [Fact]
    public void EachPartWearsItsOwnMaterial()
    {
        Assert.Equal([_customs.GetMaterial(
            VisualPart.Body), _customs.GetMaterial(VisualPart.Track), _customs.GetMaterial(VisualPart.Ignorer)],
            [_hull.Material, _track.Material, _wheel.Material]);
        // The hull wears a material of its own, so changes to this tank don't reach the shared
        // steel.
        Assert.NotSame(_steel, _hull.Material);
    }

    [Fact]
    public void APatternLiesAsTheModelKnowsItOrAsTheOneBefore()
    {
        _customs.ApplyPattern(_known);
        var texture = Body.GetTexture("_PatternMap");
        Assert.Equal(
            (0.8f, new(2, 3), new(0.1f, 0.2f)),
            (Body.GetFloat("_PatternLerp"), Body.GetScale("_PatternMap"), Body.GetOffset("_PatternMap")));
        _customs.ApplyPattern(_unknown);
        // The unknown pattern brings its own texture but keeps the strength of 0.8 and the scale
        // of the one before.
        Assert.NotSame(texture, Body.GetTexture("_PatternMap"));
        Assert.Equal((0.8f, new(2, 3)), (Body.GetFloat("_PatternLerp"), Body.GetScale("_PatternMap")));

        _customs.ApplyDecal(new TankDecalData().CreateDecalItem());
        Body.SetTexture("_DecalMap", Textures.Spot);
        // Removing the pattern clears its texture and strength and must leave the decal alone.
        _customs.ApplyPattern(null);
        Assert.Equal(
            (null, 0, Textures.Spot), (Body.GetTexture("_PatternMap"), Body.GetFloat("_PatternLerp"), Body.GetTexture("_DecalMap")));
    }

    [Fact]
    public void APatternFadesInUnlessAnotherComes()
    {
        _customs.ApplyPatternTransition(_known, 0.5f);
        Assert.Equal(0, Body.GetFloat("_PatternLerp"));
        Frames(25);
        // After 0.25 of 0.5 s the strength is half of the pattern's own 0.8, not half of 1. The
        // tolerance covers about one frame.
        Assert.Equal(0.4f, Body.GetFloat("_PatternLerp"), 0.02f);
        Frames(40);
        Assert.InRange(Body.GetFloat("_PatternLerp"), 0.78f, 0.8f);

        _customs.ApplyPatternTransition(_known, 0.5f);
        Frames(10);
        // Applying a pattern directly must end the running fade. If that went on, it would stand
        // near 0.32 after 0.2 s instead of at 0.8.
        _customs.ApplyPattern(_known);
        Frames(10);
        Assert.Equal(0.8f, Body.GetFloat("_PatternLerp"));

        // A transition without time applies at once.
        _customs.ApplyPatternTransition(_known, 0);
        Assert.Equal(0.8f, Body.GetFloat("_PatternLerp"));
    }

    [Fact]
    public void ACloakFadesTheTankAwayAndBack()
    {
        _customs.ApplyCloak(true);
        // The call only starts the fade; the mode changes when frames run.
        Assert.Equal(VisualMode.Base, _customs.Mode);
        Frames(50);
        Assert.Equal((VisualMode.Cloak, Shader.Cloak, false), (_customs.Mode, _hull.Material!.Shader, _smoke.Active));
        // The charge falls from 1 to 0 within a second, so it is 0.5 after 50 frames and must stop
        // at 0 after 110.
        Assert.Equal(0.5f, Charge(), 0.02f);
        Frames(60);
        Assert.Equal(0, Charge());

        _customs.RemoveCloak();
        Frames(30);
        Assert.Equal(0.3f, Charge(), 0.02f);

        // Cloaking during the fade-in continues from the current transparency.
        _customs.ApplyCloak(false);
        Frames(10);
        // Ten frames take 0.1 from the 0.3 that was reached; starting over from 1 would give 0.9.
        Assert.Equal(0.2f, Charge(), 0.02f);
        Frames(40);
        Assert.Equal((VisualMode.Cloak, 0), (_customs.Mode, Charge()));

        _customs.BurnOutMaterial();
        // Burning ends the cloak with the same fade of one second; three more frames let the solid
        // shader and the smoke come back.
        Frames(103);
        Assert.Equal((VisualMode.Base, Shader.Solid, true), (_customs.Mode, _hull.Material!.Shader, _smoke.Active));

        // Reads the track while the shader is checked on the hull, so both parts have to take part
        // in the fade.
        float Charge() => _track.Material!.GetFloat("_Charge");
    }

    [Fact]
    public void ACloakHidesSmokeFromTheTurret()
    {
        // The only exhaust turns with the turret, and has to be among the objects to hide there as
        // well.
        var tank = Host.Get<ModelKit>().MakeTank(new TankDesign { Exhausts = [[0, 1, -1]], ExhaustsTurn = true });
        Assert.Contains(Assert.Single(tank.Exhausts).Object, TankVisuals.Dress(tank).ObjectsToDisableWhenCloaked);
    }

    [Fact]
    public void WithoutSettingsThereIsNoCloak()
    {
        _customs.CloakSettings = null;
        // Without cloak settings the call must do nothing: neither the mode nor the shader
        // changes.
        _customs.ApplyCloak(true);
        Frames(3);
        Assert.Equal((VisualMode.Base, Shader.Solid), (_customs.Mode, _hull.Material!.Shader));
    }

    [Fact]
    public void FireBlackensTheSteelUntilTheTankIsNew()
    {
        var rim = (Body.GetFloat("_RimIntensity"), Body.GetFloat("_RimHardness"));
        // Resetting a tank that never burned must leave its rim values as they are.
        _customs.ResetMaterial();
        Assert.Equal(rim, (Body.GetFloat("_RimIntensity"), Body.GetFloat("_RimHardness")));
        _customs.BurnOutMaterial();
        // The second call must neither darken the steel further nor store the burnt values as the
        // ones to restore, or the reset below would bring back a burnt tank.
        _customs.BurnOutMaterial();
        Assert.Equal((-0.6f, 0.2f), (Body.GetFloat("_RimIntensity"), Body.GetFloat("_RimHardness")));
        _customs.ResetMaterial();
        Assert.Equal(rim, (Body.GetFloat("_RimIntensity"), Body.GetFloat("_RimHardness")));
    }

    private MeshRenderer Show(string name)
    {
        // All parts start with the same steel, so different materials later can only come from
        // TankVisualCustoms.
        var renderer = Host.Scenes.Current.Add(new MeshRenderer { Material = _steel });
        renderer.Name = name;
        return renderer;
    }

    private static TankPatternData.Item MakePattern()
    {
        var pattern = new TankPatternData();
        // A new ID and texture path for each call keep the two patterns from being taken for one
        // another.
        new SimpleJsonOverride($$"""{"_uniqueId":"{{UniqueId.Generate()}}","_texturePath":"{{Guid.NewGuid()}}"}""").Overwrite(pattern);
        return pattern.CreatePatternItem();
    }
}
