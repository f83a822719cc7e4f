using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Sound;
using Duskroll.Engine.Tests;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle.View;

public sealed class BattleSoundTests : HostTest
{
    public BattleSoundTests() => InstalledContent.Open(Host);

    [Fact]
    public void ScopeAndShotsMakeRoomInTheMix()
    {
        var audio = Host.Scenes.Current.Add(new BattleAudio());
        var engines = BattleSounds.Current.Engines;
        var plain = engines.Volume;
        audio.ToggleScope(true);
        var scoped = engines.Volume;
        audio.TankFiredEffect();
        var scopedFire = engines.Volume;
        audio.ToggleScope(false);
        var fire = engines.Volume;
        Assert.Equal(4, new[] { plain, scoped, scopedFire, fire }.Distinct().Count());

        // Of two shots the first one's end counts.
        Frames(30);
        audio.TankFiredEffect();
        Assert.Equal(fire, engines.Volume);
        Frames(25);
        Assert.Equal(plain, engines.Volume);
    }

    [Fact]
    public void TheOverlaySoundsFromNowhereInTheWorld()
    {
        var audio = Host.Scenes.Current.Add(new BattleAudio());
        var sources = audio.Object.Components.OfType<AudioSource>().ToList();
        Assert.All(sources, source => Assert.Equal(0, source.SpatialBlend));
        audio.PlayEmp(true);
        Frames(30);
        var jamming = Assert.Single(sources, source => source.IsPlaying);
        Assert.True(jamming.Time > 0.2);
        audio.PlayEmp(true);
        Assert.Equal(0, jamming.Time);
        audio.PlayEmp(false);
        Assert.False(jamming.IsPlaying);
        Assert.DoesNotContain(Logged, line => line.StartsWith("Warning", StringComparison.Ordinal));
    }

    [Fact]
    public void ATankIsHeard()
    {
        using var field = new Battlefield();
        InstalledContent.Open(field.Host);
        var tank = field.Place(Vector3.Zero);
        tank.SetVisual(field.Host.Scenes.Current.Add(TankVisuals.Make(new Engine.Models.TankDesign())));
        field.Step(2);
        var loops = tank.Object.Components.OfType<AudioSource>().ToList();
        var idle = loops[0].Pitch;
        tank.MoveDirection(Vector2.UnitY);
        field.StepSeconds(2);
        Assert.All(loops, loop => Assert.True(loop is { IsPlaying: true, Mute: false }));
        Assert.True(loops[0].Pitch > idle * 1.3f && loops[1].Volume > 0.5f);

        // An offline shot is told when it is fired and again when it is decided: it is one shot.
        tank.FireEffect(tank.StandardAmmo, default, default);
        tank.FireEffect(tank.StandardAmmo, new Vector3(0, 1, 9), -Vector3.UnitZ);
        Assert.Single(field.Host.Scenes.Current.Roots, root => root.Name == "One shot audio");

        tank.InflictDamage(tank.Energy, tank, null);
        field.Step();
        Assert.All(loops, loop => Assert.True(loop.Mute));
    }
}
