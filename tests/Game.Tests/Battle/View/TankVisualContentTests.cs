/*
 * Goes through the installed content and checks that its tanks, ammo and patterns lead to usable
 * models, effects and sounds. The constructor opens the content first, since the game data is read
 * from it, and then registers the tanks' models as templates. The tests make models from these
 * templates by the identifiers in the data, and two of them also require that nothing was logged.
 */
using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;
using Duskroll.Engine.Tests;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle.View;

/// <summary>The models and effects to which the game's content refers.</summary>
public sealed class TankVisualContentTests : HostTest
{
    private readonly GameData _data;

    public TankVisualContentTests()
    {
        InstalledContent.Open(Host);
        _data = GameData.Current;
        TankVisuals.Register(_data.Tanks, Host.Get<Templates>());
    }

    [Fact]
    public void EveryTankHasAModelWithAllEffects()
    {
        foreach (var tank in _data.Tanks)
        {
            var body = Host.Get<Templates>().Find(tank.PrefabVisual!.Guid!)!.Make().Get<TankBody>()!;
            Host.Scenes.Current.Add(body);
            // Every tank is combined with every ammo, and the message names the pair that failed.
            foreach (var ammo in _data.Ammo)
                Assert.True(body.LoadShootEffect(ammo) != null && body.LoadHitEffect(ammo) != null, $"{tank.Name}, {ammo.Name}");
            foreach (var pattern in _data.Patterns)
            {
                body.ApplyPattern(pattern.CreatePatternItem());
                // A value above 0.5 means that the pattern clearly covers the body's own paint.
                Assert.True(body.VisualCustoms.BaseBodyMaterial!.GetFloat("_PatternLerp") > 0.5f);
            }
            body.Object.DestroyNow();
        }
        Frame();
        Assert.Empty(Logged);
    }

    [Fact]
    public void ATankThatIsOnlyShownIsAModelAndLeavesNothingBehind()
    {
        var before = Count();
        foreach (var tank in _data.Tanks)
        {
            var model = Host.Scenes.Current.Add(Host.Get<Templates>().Find(tank.GaragePrefab!.Guid!)!.Make());
            model.Get<TankVisualCustoms>()!.ApplyPattern(_data.Patterns[0].CreatePatternItem());
            // The garage's model carries the customization but no TankBody, so it can be shown
            // without a battle.
            Assert.Null(model.GetBelow<TankBody>());
            Frame();
            model.DestroyNow();
        }
        Frame();
        Assert.Equal(before, Count());

        // Inactive components count too, so a part that was only hidden instead of destroyed would
        // be noticed.
        int Count() => Host.Scenes.FindAll<Component>(inactive: true).Count;
    }

    [Fact]
    public void EveryAmmoHasItsOwnLookAndSound()
    {
        Assert.Equal(_data.Ammo.Count, _data.Ammo.Select(ammo => ammo.ShootEffect!.Name).Distinct().Count());
        // A missing clip counts as one more name here, so two kinds of ammo without a sound would
        // already fail.
        Assert.Equal(_data.Ammo.Count, _data.Ammo.Select(ammo => ammo.ShootClips.FirstOrDefault()?.Clip.Name).Distinct().Count());
        var assets = Host.Get<AssetStore>();
        Assert.All(_data.Ammo.SelectMany(ammo => ammo.HitClips), clip => Assert.InRange(clip.Clip.Length, 0.3, 4));
        Assert.True(assets.Has<AudioClip>("sounds/uav"));
        Assert.Empty(Logged);
    }
}
