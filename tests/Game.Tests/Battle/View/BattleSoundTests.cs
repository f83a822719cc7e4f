/*
 * Checks the battle's sounds by reading the volume, pitch, playing state, position and clip name
 * of audio sources; nothing is listened to. The tests of the mix, the overlay and the clips use
 * the inherited Host, while those with tanks create a Battlefield and open the content on the host
 * that belongs to it. Sources are found by searching an object's components or the scene's roots,
 * so clip and object names are part of what is tested. Time passes through Frames or the field's
 * steps, and a source's Time above zero is taken as proof that it has begun to sound.
 */
using Duskroll.Battle.Sim;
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
        // Four distinct values mean that no two states share a volume: the scope and the shot each
        // change it alone, and together they give a level that neither gives by itself.
        Assert.Equal(4, new[] { plain, scoped, scopedFire, fire }.Distinct().Count());

        // The first shot's end restores the volume, though a second one follows.
        Frames(30);
        audio.TankFiredEffect();
        Assert.Equal(fire, engines.Volume);
        // At the end of these frames 55 have passed since the first shot but 25 since the second.
        // The volume must be back by then, so a second shot doesn't prolong the quiet.
        Frames(25);
        Assert.Equal(plain, engines.Volume);
    }

    [Fact]
    public void TheOverlaySoundsFromNowhereInTheWorld()
    {
        var audio = Host.Scenes.Current.Add(new BattleAudio());
        // Wind is left out of both checks that use this list, the one for a blend of zero and the
        // one for a single playing source.
        var sources = audio.Object.Components.OfType<AudioSource>().Where(source => source.Clip!.Name != "Wind").ToList();
        Assert.All(sources, source => Assert.Equal(0, source.SpatialBlend));
        audio.PlayEmp(true);
        Frames(30);
        var jamming = Assert.Single(sources, source => source.IsPlaying);
        Assert.True(jamming.Time > 0.2);
        // A second start must rewind the source that already plays. Its time was above 0.2 just
        // before, so the zero can't come from a source that never advanced.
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
        // The order of the components matters: the first loop is judged by its pitch and the
        // second by its volume. The idle pitch has to be read before the tank is told to move, as
        // it is the base for the comparison.
        var loops = tank.Object.Components.OfType<AudioSource>().ToList();
        var idle = loops[0].Pitch;
        tank.MoveDirection(Vector2.UnitY);
        field.StepSeconds(2);
        Assert.All(loops, loop => Assert.True(loop is { IsPlaying: true, Mute: false }));
        Assert.True(loops[0].Pitch > idle * 1.3f && loops[1].Volume > 0.25f);

        // Offline, a shot is reported when it is fired and again when its hit is known, but sounds once.
        tank.FireEffect(tank.StandardAmmo, default, default);
        tank.FireEffect(tank.StandardAmmo, new Vector3(0, 1, 9), -Vector3.UnitZ);
        Assert.Single(field.Host.Scenes.Current.Roots, root => root.Name == "One shot audio");

        // Damage equal to the whole energy destroys the tank. Its loops are then expected to be
        // muted, whether or not they still play.
        tank.InflictDamage(tank.Energy, tank, null);
        field.Step();
        Assert.All(loops, loop => Assert.True(loop.Mute));
    }

    [Fact]
    public void EarsTellWhomAShotStruckAndWhetherItHurt()
    {
        using var field = new Battlefield();
        InstalledContent.Open(field.Host);
        var player = Place(Vector3.Zero, true);
        var enemy = Place(new Vector3(0, 0, 52), false);
        Assert.Equal("Hit on steel", Hear(() => Strike(enemy, player, 40)));
        Assert.Equal("Critical hit", Hear(() => Strike(enemy, player, 40, TankController.TankArea.Back)));
        Assert.Equal("Ricochet", Hear(() => Strike(enemy, player, 0)));
        // Hits between other tanks have a different sound.
        var other = Place(new Vector3(0, 0, 90), false);
        Assert.Equal("Steel struck elsewhere", Hear(() => Strike(other, enemy, 40)));
        Assert.Equal("Hit on the own hull", Hear(() => Strike(player, enemy, 40)));
        Assert.Equal("Shell lands", Hear(() => player.ClientFired(player.StandardAmmo, new Vector3(30, 0, 30), Vector3.UnitY, false)));
        // The straight line from the enemy at z = 52 to this point crosses z = 0 at x = 5 * 52 /
        // 92, about 2.8, so the shell passes within three metres of the player at the origin.
        Assert.Equal("Shell flies past", Hear(() => enemy.ClientFired(enemy.StandardAmmo, new Vector3(5, 0, -40), Vector3.UnitY, false)));

        // Online, a hit is often reported after the shell's flight.
        player.FireEffect(player.StandardAmmo, default, default);
        // The wait stands for the flight. The hit's sound must then begin within two steps,
        // whereas Hear, which reports the hit right after the shot, expects silence for the same
        // two steps.
        field.StepSeconds(0.4f);
        Strike(enemy, player, 40);
        field.Step(2);
        Assert.True(Shots()[^1].Time > 0);

        TankController Place(Vector3 place, bool isPlayer)
        {
            var tank = field.Place(place, isPlayer: isPlayer);
            tank.SetVisual(field.Host.Scenes.Current.Add(TankVisuals.Make(new Engine.Models.TankDesign())));
            field.Step(2);
            return tank;
        }

        void Strike(TankController target, TankController who, int damage, TankController.TankArea area = TankController.TankArea.Front) =>
            target.ClientReceiveShot(who, who.StandardAmmo, damage, target.Object.Position, Vector3.UnitZ, area);

        // Returns the name of the sound that is added when the shell arrives.
        string Hear(Action shoot)
        {
            player.FireEffect(player.StandardAmmo, default, default);
            // The list is taken after the shot, because the gun's own report is a "One shot audio"
            // root too. What Except leaves was added by the action that follows.
            var known = Shots();
            shoot();
            var heard = Shots().Except(known).Last();
            field.Step(2);
            Assert.Equal(0, heard.Time);
            field.StepSeconds(0.4f);
            Assert.True(heard.Time > 0);
            return heard.Clip!.Name;
        }

        // Both Last in Hear and the index from the end rely on the roots being listed in the order
        // in which they were added.
        List<AudioSource> Shots() =>
            [.. field.Host.Scenes.Current.Roots.Where(root => root.Name == "One shot audio").Select(root => root.Get<AudioSource>()!)];
    }

    /// <summary>The explosion begins loud, before debris falls, and the trigger's click is much quieter than a shot.</summary>
    [Fact]
    public void WhatMattersIsLouder()
    {
        var explosion = Load("explosion");
        Assert.All(explosion.Takes, static take => Assert.True(Loudness(take, 0, 0.4) > 2 * Loudness(take, 0.78, 1.7)));
        Assert.True(Loudness(Load("gun-small"), 0, 0.1) > 10 * Loudness(Load("trigger"), 0, 0.1));

        AudioClip Load(string name) => Host.Get<Engine.Assets.AssetStore>().Load<AudioClip>($"sounds/{name}");

        // Root mean square of the interleaved samples between two times in seconds. Times become
        // whole frames before they are multiplied by the channels, so a slice begins with the
        // first channel: 0.1 s at 44100 Hz in stereo ends at sample 8820. A clip shorter than the
        // end time makes the slice throw.
        static double Loudness(AudioClip clip, double from, double to) => Math.Sqrt(
            clip.Samples[((int)(from * clip.Rate) * clip.Channels)..((int)(to * clip.Rate) * clip.Channels)]
                .Average(static sample => (double)sample * sample));
    }

    [Fact]
    public void TheAlarmSoundsWhileThePlayerIsNearlyDone()
    {
        using var field = new Battlefield();
        InstalledContent.Open(field.Host);
        var audio = field.Host.Scenes.Current.Add(new BattleAudio());
        var player = audio.Player = field.Place(Vector3.Zero, isPlayer: true);
        var alarm = audio.Object.Components.OfType<AudioSource>().Single(source => source.Clip!.Name == "Alarm");
        // The steps share one player, so 60 comes twice to show that the alarm starts again after
        // a recovery. Zero energy must silence it, although that is below the level at which it
        // sounds.
        foreach (var (energy, sounds) in ((int, bool)[])[(200, false), (60, true), (300, false), (60, true), (0, false)])
        {
            player.Energy = energy;
            field.Step();
            Assert.Equal(sounds, alarm.IsPlaying);
        }
    }
}
