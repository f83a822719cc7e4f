/*
 * Checks when particle effects emit, how long and where their particles fly, and what stops them.
 * Effects are added to the host's current scene and advance with Frame, while Emit adds particles
 * at once. Most expectations are particle counts, which Counts samples after each frame.
 */
using System.Numerics;
using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Tests.Drawing;

public sealed class ParticleEffectTests : HostTest
{
    [Fact]
    public void BurstsComeAtTheirTimesInEachRound()
    {
        // A lifetime of 10 seconds outlasts the test, so the count falls only when something
        // removes particles.
        var effect = Add(new ParticleEffect { Duration = 1, Lifetime = 10, Speed = 0, Bursts = { new(0, 3), new(0.5f, 2) } });
        Assert.False(effect.IsAlive);
        effect.Play();
        // A burst belongs to the frame that starts at its time: the one at 0.5 comes in the third
        // frame, which covers 0.5 to 0.75.
        Assert.Equal([3, 3, 5, 5], Counts(effect, 4, 0.25));
        Assert.False(effect.IsPlaying, "One round, then it ends");
        Assert.True(effect.IsAlive);

        effect.Loops = true;
        effect.Play();
        // The 5 particles of the first run live on. The new round adds 3 and 2, and the fifth
        // frame begins another round with 3 more.
        Assert.Equal([8, 8, 10, 10, 13], Counts(effect, 5, 0.25));
        // Stop leaves the living particles alone; Clear removes them.
        effect.Stop();
        Assert.Equal([13], Counts(effect, 1, 0.25));
        effect.Clear();
        Assert.False(effect.IsAlive);
    }

    [Fact]
    public void ParticlesLiveAsLongAndFlyAsFastAsTheyWereTold()
    {
        // A cone of angle 0 has no spread, so the particles fly straight ahead, which the rotation
        // turns to +X. At speed 2 they cover 0.4 in 0.2 seconds.
        var effect = Add(new ParticleEffect
        {
            Shape = ParticleShape.Cone(0), Lifetime = 0.3f, Speed = 2, Object = { Rotation = Maths.Euler(0, 90, 0) },
        });
        effect.Emit(1);
        // A particle keeps the lifetime it was emitted with, so this affects only the second.
        effect.Lifetime = 0.6f;
        effect.Emit(1);
        Frame(0.2);
        Assert.Equal([new Vector3(0.4f, 0, 0), new Vector3(0.4f, 0, 0)], effect.Particles.ToArray().Select(p => Round(p.Position)));
        // Each frame of 0.1 now counts as 0.2. At age 0.4 the first particle is gone, and at 0.6
        // the second.
        effect.PlaybackSpeed = 2;
        Frame(0.1);
        Assert.Equal(1, effect.Particles.Length);
        Frame(0.1);
        Assert.False(effect.IsAlive);
    }

    [Fact]
    public void EffectsBelowPlayAlongAndEndWhenSwitchedOff()
    {
        var below = new ParticleEffect { Bursts = { new(0, 1) } };
        var effect = Add(new ParticleEffect { Bursts = { new(0, 1) }, Children = [below] });
        effect.Play();
        Frame(0.1);
        Assert.Equal((1, 1), (effect.Particles.Length, below.Particles.Length));
        // Switching off removes the particles at once, below as well, and switching on doesn't
        // bring them back.
        effect.Active = false;
        Assert.False(below.IsAlive);
        effect.Active = true;
        Assert.False(effect.IsAlive);
    }

    [Fact]
    public void ParticlesLeaveFromAMeshWhereverItIs()
    {
        // The triangle lies flat and faces up, so particles start at height 3 with velocity +Y.
        // The effect's own place and tilt must not matter.
        var mesh = new Mesh { Vertices = [new(0, 0, 0), new(0, 0, 1), new(1, 0, 0)], Triangles = [0, 1, 2] };
        var source = Add(new MeshRenderer { Mesh = mesh, Object = { Position = new(50, 3, 0) } });
        var effect = Add(new ParticleEffect
        {
            Shape = ParticleShape.From(source), Speed = 1, Object = { Position = new(-9, 0, 0), Rotation = Maths.Euler(30, 40, 0) },
        });
        effect.Emit(40);
        Assert.All(effect.Particles.ToArray(), particle =>
        {
            Assert.InRange(particle.Position.X, 49.99f, 51.01f);
            Assert.Equal(3, particle.Position.Y, 0.001f);
            Assert.Equal(1, particle.Velocity.Y, 0.001f);
        });
    }

    [Fact]
    public void LowQualityThinsCloudsButKeepsFewParticles()
    {
        var effect = Add(new ParticleEffect());
        Host.Get<Graphics>().Level = 0;
        effect.Emit(3);
        Assert.Equal(3, effect.Particles.Length);
        effect.Emit(100);
        // The count includes the three from before, so 17 to 77 of the hundred may remain.
        Assert.InRange(effect.Particles.Length, 20, 80);
    }

    /// <summary>
    /// Fills a list rather than yielding, so that the frames have run when the call returns.
    /// </summary>
    private IEnumerable<int> Counts(ParticleEffect effect, int frames, double delta)
    {
        var counts = new List<int>();
        for (var i = 0; i < frames; i++)
        {
            Frame(delta);
            counts.Add(effect.Particles.Length);
        }
        return counts;
    }

    private T Add<T>(T component) where T : Component => Host.Scenes.Current.Add(component);

    /// <summary>
    /// Drops float noise so that positions can be compared exactly.
    /// </summary>
    private static Vector3 Round(Vector3 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));
}
