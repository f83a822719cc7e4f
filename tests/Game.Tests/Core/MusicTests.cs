/*
 * Checks the background music, the sound switches and sounds placed in the world by looking at the
 * AudioSource objects in the scene. A test starts something through Music or App, lets time go by
 * with Pass and then compares volumes and playing sources. Level reads a track's volume from its
 * source, so most fades can be followed without listening; one test reads the mixed samples
 * instead. Tests with the game's own music must open the installed content first.
 */
using Duskroll.Core.Audio;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;

namespace Duskroll.Tests.Core;

public sealed class MusicTests : RunTest
{
    /// <summary>
    /// Silent samples that last one second, so a track outlives that only by being repeated.
    /// </summary>
    private readonly AudioClip _march = new("march", new short[48000]);
    private readonly AudioClip _waltz = new("waltz", new short[48000]);

    public MusicTests()
    {
        Host.Get<AudioOutput>();
    }

    [Fact]
    public void OneTrackFadesIntoTheNext()
    {
        Music.Play(_march, 1, 0);
        // Music at full volume plays at 0.3. A whole number as third argument counts decimal
        // places, while a float such as 0.01f is a tolerance.
        Assert.Equal(0.3f, Level(_march), 3);
        Music.Play(_waltz);
        // The change does not begin at once: after 0.25 s both levels are untouched, after 0.75 s
        // both are half of 0.3, and after 1.35 s the old track has stopped.
        Pass(0.25);
        Assert.Equal((0.3f, 0f), (Level(_march), Level(_waltz)));
        Pass(0.5);
        Assert.Equal(0.15f, Level(_march), 0.01f);
        Assert.Equal(0.15f, Level(_waltz), 0.01f);
        Music.Volume = 0.5f;
        // The volume takes effect in the middle of a fade: half of 0.15 is 0.075, and the finished
        // fade then reaches 0.3 times 0.5.
        Assert.Equal(0.075f, Level(_waltz), 0.01f);
        Pass(0.6);
        Assert.Equal(0.15f, Level(_waltz), 3);
        Assert.Equal([_waltz], Sources.Where(s => s.IsPlaying).Select(s => s.Clip!));
        Music.Play(_march);
        // Stops without a fade, and has to end both the track that plays and the one that was
        // about to replace it.
        Music.Stop(0);
        Assert.DoesNotContain(Sources, s => s.IsPlaying);
    }

    [Fact]
    public void WhatThePlayerSwitchesOffIsSilentAndKept()
    {
        App.MusicEnabled = false;
        App.AudioEnabled = false;
        Assert.Equal((true, 0f), (Music.Mute, Host.Get<AudioOutput>().Volume));
        App.AudioEnabled = true;
        // Switching all sound on again must not switch on the music, which has its own setting.
        Assert.Equal((1f, false), (Host.Get<AudioOutput>().Volume, App.MusicEnabled));
        App.FadeMusicVolumeTo(0.2f);
        Pass(0.5);
        // On the way from 1 to 0.2, half a second in. The fade goes on although the music is
        // muted.
        Assert.InRange(Music.Volume, 0.4f, 0.8f);
        Pass(1);
        Assert.Equal(0.2f, Music.Volume, 4);
    }

    [Fact]
    public void SilenceAndBackLeavesTheTrackAsItWas()
    {
        Music.Play(_march, 0.5f, 0);
        Music.Volume = 0;
        Music.Volume = 2;
        // The track's own volume of 0.5 gives 0.15 again, so the silence did not overwrite it, and
        // the 2 is limited to 1.
        Assert.Equal((0.15f, 1f), (Level(_march), Music.Volume));
        Music.Pause = true;
        Assert.DoesNotContain(Sources, s => s.IsPlaying);
        Music.Pause = false;
        Assert.Contains(Sources, s => s.IsPlaying);
    }

    /// <summary>Several events may start the garage's music at the same time, but it plays once. After a battle it starts anew.</summary>
    [Fact]
    public void TheGaragesMusicBeginsOnceForEachVisit()
    {
        InstalledContent.Open(Host);
        App.PlayMenusMusic();
        Pass(0.5);
        App.PlayMenusMusic();
        Pass(0.1);
        var first = Assert.Single(Sources, static source => source.IsPlaying);
        // The next request follows at once, while the old source may still be fading. It must
        // start a new source and not count as a repetition.
        Music.Stop(0.2f);
        App.PlayMenusMusic();
        Pass(2);
        Assert.NotSame(first, Assert.Single(Sources, static source => source.IsPlaying));
    }

    /// <summary>The results are seldom closed in the moment in which their music ends.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(20)]
    public void TheGaragesMusicFollowsThatOfTheResults(int seconds)
    {
        InstalledContent.Open(Host);
        App.PlayResultMusic(true);
        Pass(0.1);
        // The victory music does not loop and the garage's does, which tells the two apart while
        // both sources are playing.
        var victory = Sources.Single(static source => source is { IsPlaying: true, Loop: false });
        Pass(seconds);
        // Read from the source instead of from the seconds, so the test does not depend on the
        // length of the piece.
        var isOver = !victory.IsPlaying;
        var time = Sources.Where(static source => source is { IsPlaying: true, Loop: true }).Max(static source => source.Time);
        // The garage's source is there from the beginning but stays at time 0 until the victory
        // music has ended.
        Assert.Equal(isOver, time > 0);
        App.PlayMenusMusic();
        Pass(2);
        var music = Assert.Single(Sources, static source => source.IsPlaying);
        // Music already under way goes on, so two seconds are added to its time. Otherwise it
        // begins after the shortest delay, and of the two seconds that delay is missing.
        Assert.Equal(isOver ? time + 2 : 2 - Music.MinDelay, music.Time, 0.05);
    }

    /// <summary>Most players leave the results while their music plays.</summary>
    [Fact]
    public void InterruptedMusicFadesOut()
    {
        InstalledContent.Open(Host);
        // Makes sure that the piece has samples, since the loudness below is measured from them.
        Assert.NotEmpty(Host.Get<AssetStore>().Load<AudioClip>("music/victory").Samples);
        App.PlayResultMusic(true);
        Host.Get<AudioOutput>().HasDevice = true;
        Assert.True(Loudness() > 0.05f);
        App.PlayBattleIntoMusic();
        Assert.True(Loudness() > 0.05f);
        // An abrupt stop would give silence here; the threshold is lower because the fade has gone
        // further.
        Assert.True(Loudness() > 0.01f);

        float Loudness()
        {
            Frame();
            var buffer = new float[9600];
            Host.Get<AudioOutput>().Read(buffer);
            // The peak of the second half alone, so that the level at the end of the block counts
            // and not what was left at its start.
            return buffer[4800..].Max(MathF.Abs);
        }
    }

    [Fact]
    public void TracksTakeTurns()
    {
        var polka = new AudioClip("polka", new short[4 * 48000]);
        var tango = new AudioClip("tango", new short[6 * 48000]);
        Music.PlayInTurn([polka, tango]);
        // Neighbouring tracks overlap, so the turn moves on early: the pieces last 4, 6 and 4
        // seconds, 14 together, yet after 13 seconds the tango is back.
        foreach (var (seconds, track) in ((double, AudioClip)[])[(2, polka), (3, tango), (5, polka), (3, tango)])
        {
            Pass(seconds);
            Assert.Equal(track, Music.Current);
        }
        Music.Play(polka);
        // Longer than the polka's four seconds, so a track played by itself has to repeat instead
        // of giving way.
        Pass(7);
        Assert.Equal(polka, Music.Current);
        // Short visits to the garage don't always begin with the same one.
        foreach (var track in (AudioClip[])[polka, tango, polka])
        {
            // The turn is remembered between calls. The list above had reached the tango, so the
            // polka follows; having played the polka by itself in between does not count.
            Music.PlayInTurn([polka, tango]);
            Pass(2);
            Assert.Equal(track, Music.Current);
        }
    }

    [Fact]
    public void MusicStepsBackForAWhile()
    {
        Music.Play(_march, 1, 0);
        Music.Duck(1);
        Pass(0.9);
        // Still within the second asked for, so the level is at most half of 0.3. By 1.5 s it has
        // returned.
        Assert.InRange(Level(_march), 0.05f, 0.15f);
        Pass(0.6);
        Assert.Equal(0.3f, Level(_march), 3);
    }

    [Fact]
    public void ASoundInTheWorldGoesWhenItIsOver()
    {
        var source = AudioSourceExtensions.PlayClipAtPoint(new AudioClipInfo(_march, 0.4f), new Vector3(1, 2, 3));
        Assert.Equal((new Vector3(1, 2, 3), 0.4f, true), (source.Object.Position, source.Volume, source.IsPlaying));
        Pass(0.9);
        // The clip lasts one second: at 0.9 s the source must exist, at 1.1 s it must be gone.
        Assert.True(source.Exists());
        Pass(0.2);
        Assert.False(source.Exists());
        // The source no longer exists, and the call must pass without an exception. No assertion
        // is needed for that.
        source.PlayOneShot([new AudioClipInfo(_march)]);
    }

    private List<AudioSource> Sources => Host.Scenes.FindAll<AudioSource>();

    /// <summary>
    /// Fails unless exactly one source holds the clip, so it also guards against a track that was
    /// started twice.
    /// </summary>
    private float Level(AudioClip clip) => Sources.Single(s => s.Clip == clip).Volume;

    /// <summary>
    /// A frame lasts 0.01 s. Rounding matters because a product such as 0.29 times 100 falls just
    /// below 29 and would lose a frame when cut.
    /// </summary>
    private void Pass(double seconds) => Frames((int)Math.Round(seconds * 100));
}
