/*
 * Checks playback through AudioOutput and the making of clips by Synthesizer and Performer. The
 * playback tests run a host on a manual clock: Frame moves the time and steps the host, and Level
 * also reads a block of samples as a device would. Most of them play a clip of constant value, so
 * the samples read show directly by how much the sound was scaled. The other tests make clips from
 * descriptions, partly from the files in the content folder, and measure length, loudness, pitch
 * and the seam of loops.
 */
using System.Numerics;
using System.Threading;
using Duskroll.Engine.Sound;

namespace Duskroll.Engine.Tests.Sound;

public sealed class AudioTests : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host _host;
    private readonly AudioOutput _output;
    /// <summary>
    /// 480 pairs of left and right, which is a hundredth of a second at 48000 pairs a second. Tests
    /// read the first sample to see how a block begins and the last to see where it has settled.
    /// </summary>
    private readonly float[] _heard = new float[960];

    public AudioTests()
    {
        _host = new Host(_time);
        _output = _host.Get<AudioOutput>();
        _output.Listener = new SceneObject("Ears");
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void WithoutADeviceTheClockRunsAndSoundsStartAndEndOnIt()
    {
        var source = Source(Steady(2));
        source.PlayAt(0.5);
        source.EndAt(1);
        Frame(0.3);
        // A sound with a start ahead already counts as playing, with its own time still at 0.
        Assert.Equal((true, 0d), (source.IsPlaying, source.Time));
        Frame(0.3);
        Assert.Equal(0.1, source.Time, 0.001);
        Frame(0.3);
        Frame(0.3);
        // The clock has passed 1, where EndAt cuts the sound off, although the clip would last
        // until 2.5.
        Assert.False(source.IsPlaying);
        Assert.Equal(1.2, _output.Time, 0.001);

        source.Play();
        // At double pitch the 2 s last 1 s: after 5 * 0.19 = 0.95 s the sound still plays, after
        // 1.15 s it is over.
        source.Pitch = 2;
        for (var i = 0; i < 5; i++)
            Frame(0.19);
        Assert.True(source.IsPlaying);
        Frame(0.2);
        Assert.False(source.IsPlaying);
    }

    /// <summary>Computing all sounds of a battle takes seconds, and in vain without a device. One may be connected later.</summary>
    [Fact]
    public void WithoutADeviceNoSoundIsComputedBeforeItIsHeard()
    {
        var clip = new AudioClip("Late", 4800, 1, AudioClip.DefaultRate, static () => [.. Enumerable.Repeat((short)8000, 4800)]);
        _output.Prepare(clip);
        // SpinUntil returns false when the 50 ms are up, so the test passes if nothing was
        // computed in that time.
        Assert.False(SpinWait.SpinUntil(() => clip.IsReady, 50));
        _output.HasDevice = true;
        Source(clip).Play();
        // The samples are computed in the background, so the test keeps reading until some are
        // heard. The limit of 30 s leaves room for slow machines.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                _output.Read(_heard);
                return _heard.Max() > 0;
            },
            30_000));

        // With a device connected, Prepare alone is enough to have the samples computed.
        var next = new AudioClip("Next", 1, 1, AudioClip.DefaultRate, static () => [1]);
        _output.Prepare(next);
        Assert.True(SpinWait.SpinUntil(() => next.IsReady, 30_000));
    }

    [Fact]
    public void VolumesMultiplyAndOneShotsAddUp()
    {
        var mixer = new AudioMixer("Battle", new AudioMixer("All").Master);
        var guns = mixer.AddGroup("Guns");
        var (calm, scoped) = (mixer.AddSnapshot("Calm"), mixer.AddSnapshot("Scoped", ("Guns", 0.5f)));
        var source = Source(Steady(5));
        source.Volume = 0.5f;
        source.Group = guns;
        source.Play();
        // 0.2 of the clip times 0.5 of the source.
        Assert.Equal(0.1f, Level(), 0.001f);
        // A single shot is scaled by its own volume and by that of the source: 0.2 * 0.5 * 0.5 =
        // 0.05 on top of the 0.1.
        source.PlayOneShot(Steady(5), 0.5f);
        Assert.Equal(0.15f, Level(), 0.001f);
        mixer.TransitionTo(scoped);
        // The snapshot halves the group and with it both sounds, 0.15 to 0.075.
        Assert.Equal(0.075f, Level(), 0.001f);
        // Equal weights give the mean of 1 and 0.5, so the target is 0.15 * 0.75 = 0.1125. The
        // first block is still close to the old value, and twelve more take 0.12 s, longer than
        // the transition.
        mixer.TransitionTo([calm, scoped], [1, 1], seconds: 0.1);
        Assert.Equal(0.075f, Level(), 0.003f);
        for (var i = 0; i < 12; i++)
            Level();
        Assert.Equal(0.1125f, Level(), 0.001f);
        // The battle mixer feeds the master group of the other mixer, so silence there silences
        // everything played here.
        mixer.Output!.Volume = 0;
        Assert.Equal(0, Level(), 0.001f);
        source.Active = false;
        Level();
        Assert.Equal(0, _output.VoiceCount);
    }

    [Fact]
    public void PlaceTellsSideAndDistance()
    {
        var source = Source(Steady(60));
        source.SpatialBlend = 1;
        source.Play();
        var near = Hear(new(0, 0, 1));
        Assert.Equal(near.Left, near.Right, 0.001f);
        var right = Hear(new(8, 0, 0));
        Assert.True(right.Right > right.Left * 3);
        var far = Hear(new(80, 0, 0));
        // Ten times as far is about a tenth as loud. At 300 nothing is left at all.
        Assert.InRange(far.Right, right.Right * 0.05f, right.Right * 0.15f);
        Assert.Equal(0, Hear(new(300, 0, 0)).Right);
        // The listener turns round, so the same place is now on its left.
        _output.Listener!.LocalAngles = new(0, 180, 0);
        Assert.True(Hear(new(8, 0, 0)) is var turned && turned.Left > turned.Right * 3);

        (float Left, float Right) Hear(Vector3 place)
        {
            source.Object.Position = place;
            // The first block may still hold the change from the old place. The last pair of the
            // second is taken as settled.
            Level();
            Level();
            return (_heard[^2], _heard[^1]);
        }
    }

    [Fact]
    public void TheAirTakesWhatIsHigh()
    {
        // The period is counted in samples: at 48000 a second, 480 is a tone of 100 Hz and 6 one
        // of 8000 Hz. The deep one must arrive almost unchanged, the high one must lose at least
        // nine tenths.
        Assert.InRange(FarToNear(period: 480), 0.9f, 1.1f);
        Assert.InRange(FarToNear(period: 6), 0, 0.1f);

        float FarToNear(int period)
        {
            var source = Source(
                new AudioClip("Tone", [.. Enumerable.Range(0, 480000).Select(i => (short)(i % period < period / 2 ? 9000 : -9000))]));
            (source.SpatialBlend, source.MinDistance) = (1, 200);
            source.Play();
            var near = Peak(0);
            var far = Peak(140);
            // The tone must be gone before the next call measures another.
            source.Stop();
            Level();
            return far / near;

            float Peak(float distance)
            {
                source.Object.Position = new(0, 0, distance);
                Level();
                Level();
                return _heard.Max(MathF.Abs);
            }
        }
    }

    [Fact]
    public void ALoopGlidesToItsPitch()
    {
        var source = Source(Steady(60));
        (source.Loop, source.Pitch) = (true, 1);
        source.Play();
        Frame(0.1);
        source.Pitch = 1.4f;
        for (var i = 0; i < 100; i++)
            Frame(0.01);
        // A jump to the new pitch would add 1.4 s in this second. The 1.2 s show that the pitch
        // rises on the way, and the 0.14 s gained in the next 0.1 s show that it has arrived.
        Assert.Equal(0.1 + 1.2, source.Time, 0.02);
        Frame(0.1);
        Assert.Equal(0.1 + 1.2 + 0.14, source.Time, 0.02);
    }

    [Fact]
    public void ALoopComesAndGoesWithoutAClick()
    {
        var source = Source(Steady(60));
        source.Loop = true;
        source.Play();
        Assert.Equal(0.2f, Level(), 0.001f);
        // The loop rises from silence to its level within its first block, and Stop takes it down
        // again within one block.
        Assert.Equal(0, _heard[0], 0.001f);
        source.Stop();
        Assert.Equal(0, Level(), 0.001f);
        Assert.Equal(0.2f, _heard[0], 0.001f);
    }

    /// <summary>The engine sound of a destroyed tank fades out.</summary>
    [Fact]
    public void ALoopOutlivesItsObjectForAMoment()
    {
        var source = Source(Steady(60));
        source.Loop = true;
        source.Play();
        Level();
        source.Object.Destroy();
        // Each element runs a frame, so the list must be made once: the assertions go through it
        // several times and would otherwise play on.
        var after = Enumerable.Range(0, 60).Select(_ => Level()).ToList();
        Assert.InRange(after[1], 0.15f, 0.2f);
        // The order of the list doesn't change by sorting, so the sound doesn't get louder again
        // at any point.
        Assert.Equal(after.OrderDescending(), after);
        Assert.Equal((0f, 0), (after[^1], _output.VoiceCount));
    }

    [Fact]
    public void APausedRunFallsSilentAndComesBackWithoutAClick()
    {
        var source = Source(Steady(60));
        source.Play();
        Level();
        _host.SetPaused(true);
        // Read is called without a frame, as a device goes on asking for samples during a pause.
        // The first block fades out and the second is silent.
        _output.Read(_heard);
        Assert.Equal(0.2f, _heard[0], 0.001f);
        Assert.Equal(0, _heard[^1], 0.001f);
        var time = _output.Time;
        _output.Read(_heard);
        Assert.All(_heard, sample => Assert.Equal(0, sample));
        // The clock of the output stands still, so that sounds go on from where they were.
        Assert.Equal(time, _output.Time);
        _host.SetPaused(false);
        Level();
        Assert.Equal(0, _heard[0], 0.001f);
        // Coming back takes longer than one block, so the full level is checked after another 0.4
        // s.
        for (var i = 0; i < 40; i++)
            Level();
        Assert.Equal(0.2f, _heard[0], 0.001f);
    }

    /// <summary>As while the system connects headphones: the device is there, but doesn't ask for samples.</summary>
    [Fact]
    public void SoundsOfASilentDeviceAreNotHeardLater()
    {
        var music = Source(Steady(60));
        music.Play();
        Assert.Equal(0.2f, Level(), 0.001f);
        var gun = Source(Steady(0.5));
        // Two seconds pass with the device on but no Read. The shots of half a second fall into
        // the first of them, so all have run out by the end and the music alone must be heard.
        for (var i = 0; i < 100; i++)
        {
            if (i < 50)
                gun.PlayOneShot(gun.Clip!);
            Frame(0.02);
        }
        Assert.Equal(0.2f, Level(), 0.001f);
        // The music has moved on with the clock instead of waiting for the device.
        Assert.Equal(2, music.Time, 0.3);
    }

    [Fact]
    public void WhatIsHeardOftenHasSeveralTakes()
    {
        var clip = Synthesizer.MakeClip(new SoundDesign { Takes = 3, Layers = { new() { Wave = SoundDesign.Wave.Noise, Wide = true } } });
        // Wide sounds have two channels, so there are two samples to a frame.
        Assert.All(clip.Takes, take => Assert.Equal((2, take.Frames * 2), (take.Channels, take.Samples.Length)));
        AudioClip[] played = [.. Enumerable.Range(0, 4).Select(_ => clip.NextTake())];
        // The clip is its own first take, and after the last the round begins again.
        Assert.Equal([clip, clip.Takes[1], clip.Takes[2], clip], played);
        // Four clips were played, but the first and the last are the same. Three different values
        // show that the noise differs between takes.
        Assert.Equal(3, played.Select(take => take.Samples[1000]).Distinct().Count());
    }

    [Fact]
    public void ManyLoudSoundsNeitherClipNorAllocate()
    {
        var source = Source(Steady(60, 0.9f));
        for (var i = 0; i < 40; i++)
            source.PlayOneShot(Steady(60, 0.9f));
        for (var i = 0; i < 20; i++)
        {
            Level();
            // Forty shots of 0.9 add up to 36. The output must hold that below full scale without
            // making it quiet.
            Assert.InRange(_heard.Max(MathF.Abs), 0.5f, 0.95f);
        }
        // The blocks read above have already done what is needed once. Read is then measured
        // alone, so what a frame allocates doesn't count.
        var before = GC.GetAllocatedBytesForCurrentThread();
        _output.Read(_heard);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Each file in the folder becomes a case of its own, so a new sound is tested without a change
    /// here. The test adds ".json" to the name again, so the folder must hold no other kind of
    /// file.
    /// </summary>
    public static TheoryData<string> Sounds =>
        [.. Directory.GetFiles(Path.Combine(Content, "sounds")).Select(file => Path.GetFileNameWithoutExtension(file))];

    [Theory]
    [MemberData(nameof(Sounds))]
    public void SoundsAreMadeFromTheirDescriptions(string name)
    {
        var design = Json.Read<SoundDesign>(File.ReadAllText(Path.Combine(Content, "sounds", name + ".json")))!;
        var clip = Synthesizer.MakeClip(design);
        Assert.Equal(design.Length, clip.Length, 0.001);
        // MathF.Abs works on a float, so the lowest short, which has no positive counterpart,
        // doesn't overflow.
        Assert.Equal(design.Peak, clip.Samples.Max(s => MathF.Abs(s)) / 32767, 0.01f);
        Assert.InRange(clip.Samples.Average(s => s / 32767.0), -0.01, 0.01);
        // Making a clip twice must give the same samples, noise included.
        Assert.Equal(clip.Samples, Synthesizer.MakeClip(design).Samples);
        if (design.Loops)
        {
            // At the seam of a loop the last sample is followed by the first. That step may not be
            // larger than the largest one inside the clip, or it would be heard as a click.
            var steps = clip.Samples.Zip(clip.Samples.Skip(1), (a, b) => Math.Abs(a - b)).Max();
            Assert.InRange(Math.Abs(clip.Samples[0] - clip.Samples[^1]), 0, steps);
        }
        else
        {
            Assert.Equal(0, clip.Samples[^1]);
        }
    }

    /// <summary>Sounds that tell a player different things differ in how their loudness is spread over time and pitch.</summary>
    [Theory]
    [InlineData("hit-critical", "hit-own")]
    [InlineData("impact", "gun-small")]
    [InlineData("hit", "gun-small")]
    public void WhatMattersIsToldApartByEar(string one, string other)
    {
        var (first, second) = (Spread(one), Spread(other));
        // The cosine of the angle between the two spreads: 1 for the same shape whatever the
        // loudness, 0 for sounds that share no band at any time. No value is negative, so it can't
        // fall below 0.
        var likeness = Dot(first, second) / MathF.Sqrt(Dot(first, first) * Dot(second, second));
        Assert.InRange(likeness, 0, 0.8f);

        static float Dot(float[] a, float[] b) => a.Zip(b, static (x, y) => x * y).Sum();
    }

    [Theory]
    [InlineData("engine-light")]
    [InlineData("engine-medium")]
    [InlineData("engine-heavy")]
    [InlineData("drone")]
    public void ALoopDoesNotSwellWhereItCloses(string name)
    {
        var clip = Synthesizer.MakeClip(Json.Read<SoundDesign>(File.ReadAllText(Path.Combine(Content, "sounds", name + ".json")))!);
        // Compares the loudness at the seam with that in the middle of the clip. Parts that
        // overlap there could add up or cancel out.
        Assert.InRange(Loudness(0) / Loudness(clip.Frames / 2), 0.7, 1.2);

        // Root mean square over a twelfth of a second, long enough to even out single waves.
        double Loudness(int from) => Math.Sqrt(clip.Samples.Skip(from).Take(clip.Rate / 12).Average(s => (double)s * s));
    }

    [Fact]
    public void NotesComeWhenTheScoreSaysAndRingIntoTheNextRound()
    {
        var score = new Score
        {
            Tempo = 60,
            Instruments = { ["beep"] = new() { Room = 0, Layers = { new() { Decay = 1.2f } } } },
            Patterns = { ["a"] = new() { Instrument = "beep", Notes = "-:1 A4:2.5 | A5:0.5" } },
            Song = { new() { Bars = 1, Play = { "a" } } },
        };
        var clip = Performer.MakeClip(score);
        Assert.Equal(4, clip.Length, 0.001);
        Assert.True(Loudness(0, 0.1) > 0.01f, "the last note rings on over the beginning");
        Assert.Equal(0, Loudness(0.6, 0.95), 0.01f);
        Assert.True(Loudness(1, 1.2) > 0.3f);
        // A wave crosses zero twice in each period, so the 440 Hz of A4 give 880 crossings a
        // second. One crossing more or less in 0.2 s changes the result by 5, which the tolerance
        // of 15 allows for.
        Assert.Equal(880, Crossings(1, 1.2) / 0.2, 15.0);
        Assert.Equal(1760, Crossings(3.52, 3.72) / 0.2, 15.0);

        // Samples alternate between left and right. The even ones are the left channel, which
        // makes the index a plain count of time.
        IEnumerable<short> Part(double from, double to) =>
            clip.Samples.Where((_, i) => i % 2 == 0).Skip((int)(from * clip.Rate)).Take((int)((to - from) * clip.Rate));

        float Loudness(double from, double to) => Part(from, to).Max(s => MathF.Abs(s)) / 32767;

        // Counts neighbours of different sign. Zero counts as positive.
        int Crossings(double from, double to) => Part(from, to).Zip(Part(from, to).Skip(1), (a, b) => a < 0 != b < 0).Count(c => c);
    }

    [Fact]
    public void MusicGoesRoundWithoutAClick()
    {
        var clip = Performer.MakeClip(new Score
        {
            Tempo = 60,
            Instruments = { ["bass"] = new()
            {
                Room = 0, Layers = { new() { Wave = SoundDesign.Wave.Sine, Attack = 0.2f, Decay = 1, Sustain = true } },
            } },
            Patterns = { ["a"] = new() { Instrument = "bass", Notes = "D3:4" } },
            Song = { new() { Bars = 1, Play = { "a" } } },
        });
        // One channel alone, since neighbours in the clip belong to different sides and their
        // difference says nothing about a click.
        var left = clip.Samples.Where((_, i) => i % 2 == 0).ToArray();
        var steps = left.Zip(left.Skip(1), (a, b) => Math.Abs(a - b)).Max();
        Assert.InRange(Math.Abs(left[0] - left[^1]), 0, steps);
    }

    [Fact]
    public void EveryScoreCanBePlayed()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(Content, "music")))
        {
            var score = Json.Read<Score>(File.ReadAllText(file))!;
            // Names in the song and the patterns are plain text, so a misspelt one is caught here.
            Assert.All(score.Song.SelectMany(s => s.Play), p => Assert.Contains(p, score.Patterns.Keys));
            foreach (var (name, pattern) in score.Patterns)
            {
                Assert.Contains(pattern.Instrument, score.Instruments.Keys);
                // Takes the pitches out of each note: "!A4+C5:2" loses its length after the colon,
                // then the mark at its front, and gives A4 and C5. Bar lines are dropped and "-"
                // is a rest.
                foreach (var note in pattern.Notes.Split(' ').Where(n => n is not "|")
                    .SelectMany(n => n.Split(':')[0].Trim('!', ',').Split('+')))
                    Assert.True(note == "-" || Performer.HalfTones(note) is >= -48 and <= 48, $"{score.Name}, {name}: {note}");
            }
        }
    }

    /// <summary>Loudness of a sound in half octaves from 180 Hz, every 20 ms.</summary>
    private static float[] Spread(string name)
    {
        const int Bands = 13;
        const int Frames = 45;
        var clip = Synthesizer.MakeClip(Json.Read<SoundDesign>(File.ReadAllText(Path.Combine(Content, "sounds", name + ".json")))!);
        var filters = new SoundFilter[Bands];
        for (var i = 0; i < Bands; i++)
        {
            filters[i] = new SoundFilter(0);
            // The bands run from high to low: the first filter splits at 180 * 2^6 = 11520 Hz, the
            // last at 180 Hz. Each takes the part above its limit and hands the rest to the next,
            // so the order can't be turned round. What is left below 180 Hz is dropped.
            filters[i].Tune(180 * MathF.Pow(2, (Bands - 1 - i) / 2f), clip.Rate);
        }
        var energy = new float[Frames * Bands];
        // 45 steps of 20 ms cover the first 0.9 s. A shorter clip leaves the later steps at 0.
        for (var at = 0; at < Math.Min(clip.Frames, Frames * clip.Rate / 50); at++)
        {
            var rest = clip.Samples[at * clip.Channels] / 32768f;
            for (var i = 0; i < Bands; i++)
            {
                (rest, var high) = filters[i].Split(rest);
                // The whole-number division must come before the multiplication, as it finds the
                // step of 20 ms. At a rate of 48000, sample 2000 gives 100000 / 48000 = 2, so its
                // bands begin at 26.
                energy[(at * 50 / clip.Rate * Bands) + i] += high * high;
            }
        }
        var most = energy.Max();
        // Dividing by the largest value takes out the overall loudness. The power lifts quiet
        // parts, as an energy of 0.01 becomes about 0.16, and the subtraction sets everything
        // below 0.00001 to 0.
        return [.. energy.Select(sample => MathF.Max(0, MathF.Pow(sample / most, 0.4f) - 0.01f))];
    }

    private static string Content
    {
        get
        {
            var folder = new DirectoryInfo(AppContext.BaseDirectory);
            // Tests run from a build folder somewhere below the solution, so the search goes
            // upwards until it meets the solution file, which the content folder must lie beside.
            while (!File.Exists(Path.Combine(folder.FullName, "Duskroll.slnx")))
                folder = folder.Parent!;
            return Path.Combine(folder.FullName, "content");
        }
    }

    private static AudioClip Steady(double seconds, float level = 0.2f)
    {
        var samples = new short[(int)(seconds * AudioClip.DefaultRate)];
        // The level must stay below 1, since 32768 no longer fits into a short.
        Array.Fill(samples, (short)(level * 32768));
        return new AudioClip("Steady", samples);
    }

    private AudioSource Source(AudioClip clip) => _host.Scenes.Current.Add(new AudioSource { Clip = clip });

    private void Frame(double seconds)
    {
        // The clock moves first, so that the step sees the new time.
        _time.Advance(seconds);
        _host.Step();
    }

    /// <summary>Runs a frame in which a device reads a hundredth of a second. Returns the last sample.</summary>
    private float Level()
    {
        // The device stays connected after this call. A test that then runs plain frames has a
        // device that asks for nothing.
        _output.HasDevice = true;
        // The frame comes before the read, so that changes the test has made are applied to the
        // block.
        Frame(0.01);
        _output.Read(_heard);
        return _heard[^1];
    }
}
