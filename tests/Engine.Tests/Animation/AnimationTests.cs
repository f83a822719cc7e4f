/*
 * Checks curves, the animator's state links and the clip player against a clock that moves only
 * when told. Each test adds its component to the host's current scene and drives it through Frame,
 * which advances the clock and then steps the host. Expected values therefore follow exactly from
 * the sum of the frame lengths.
 */
using Duskroll.Engine.Animation;

namespace Duskroll.Engine.Tests.Animation;

public sealed class AnimationTests : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host _host;

    public AnimationTests() => _host = new Host(_time);

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// The line rises from 0 to 10 in 2 seconds. Hold clamps the time, Loop wraps -0.5 to 1.5 and
    /// so gives 7.5, and PingPong mirrors 2.5 to 1.5 and takes 4.5 as 0.5 into the next rise.
    /// </summary>
    [Theory]
    [InlineData(Curve.RepeatMode.Hold, -1, 0)]
    [InlineData(Curve.RepeatMode.Hold, 1, 5)]
    [InlineData(Curve.RepeatMode.Hold, 7, 10)]
    [InlineData(Curve.RepeatMode.Loop, 5, 5)]
    [InlineData(Curve.RepeatMode.Loop, -0.5, 7.5)]
    [InlineData(Curve.RepeatMode.PingPong, 2.5, 7.5)]
    [InlineData(Curve.RepeatMode.PingPong, 4.5, 2.5)]
    public void CurvesGoOnAsTold(Curve.RepeatMode repeat, float time, float value)
    {
        var curve = Curve.Linear((0, 0), (2, 10));
        curve.Repeat = repeat;
        Assert.Equal(value, curve.At(time), 0.001f);
    }

    [Fact]
    public void ASmoothCurveTouchesItsPointsAndOvershootsNone()
    {
        // The level stretch between 1 and 2 is where a careless spline would swing above 1.
        var curve = Curve.Smooth((0, 0), (1, 1), (2, 1), (3, -1));
        Assert.Equal((0f, 1f, 1f, -1f, 3f), (curve.At(0), curve.At(1), curve.At(2), curve.At(3), curve.Length));
        for (var t = 0f; t < 3; t += 0.05f)
            Assert.InRange(curve.At(t), -1.0001f, 1.0001f);
        Assert.InRange(Curve.Ease(0, 1, 1).At(0.1f), 0.01f, 0.05f);
    }

    [Fact]
    public void StatesFollowBoolsTriggersAndTime()
    {
        var height = 0f;
        var calls = 0;
        var animator = _host.Scenes.Current.Add(new Animator
        {
            States =
            {
                new("Closed"),
                new("Open", new AnimationClip("Open") { { Curve.Linear((0, 0), (0.5f, 10)), x => height = x }, { 0.5f, () => calls++ } }),
                new("Hit"),
            },
            Links =
            {
                new("Closed", "Open") { When = ["Open"] },
                new("Open", "Closed") { Unless = ["Open"], After = 1 },
                new(null, "Hit") { On = "Hit" },
                new("Hit", "Closed") { After = 1 },
            },
        });
        Frame(0.1f);
        Assert.Equal("Closed", animator.State);
        animator.SetBool("Open", true);
        // The link is taken and the new state plays within the same frame: 0.25 of 0.5 seconds is
        // half the clip, which sets height to 5.
        Frame(0.25f);
        Assert.Equal(("Open", 0.5f, 5f), (animator.State, animator.NormalizedTime, height));
        animator.SetBool("Open", false);
        // Open has now played 0.45 seconds, 0.9 of its clip, so After = 1 still holds back the
        // link to Closed.
        Frame(0.2f);
        Assert.True(animator.IsIn("Open"));

        // An inactive object keeps its animation state; a disabled component holds its pose.
        animator.Active = false;
        Frame(0.3f);
        animator.Active = true;
        animator.Enabled = false;
        Frame(0.3f);
        // Height 9 belongs to 0.45 seconds. Had either pause counted, the curve would have reached
        // 10 and the call at 0.5 would have come.
        Assert.Equal(("Open", 9f, 0), (animator.State, height, calls));
        animator.Enabled = true;
        animator.SetBool("Open", true);
        Frame(0.3f);
        Frame(0.3f);
        Assert.Equal((10f, 1), (height, calls));
        // The state's time runs on past the clip's end: 1.05 seconds are 2.1 clip lengths, yet the
        // call came once.
        Assert.True(animator.NormalizedTime > 2);

        animator.SetTrigger("Hit");
        Frame(0.1f);
        Assert.Equal("Hit", animator.State);
        animator.Play("Open");
        // Applies the pose at the start of the clip without waiting for a frame.
        animator.Evaluate();
        Assert.Equal(0, height);
        Frame(0.1f);
        // A trigger is used up by the link it opens; otherwise Hit would be entered again here.
        Assert.Equal("Open", animator.State);
    }

    [Fact]
    public void ALoopingClipCallsOnceARound()
    {
        var calls = 0;
        var clip = new AnimationClip("Blink") { Loops = true, Length = 0.5f };
        clip.Add(0, () => calls++);
        var player = _host.Scenes.Current.Add(new AnimationPlayer { Clips = { clip } });
        Assert.True(player.Play("Blink"));
        // 1.9 seconds contain the round starts 0, 0.5, 1 and 1.5, and stop short of the fifth at
        // 2.
        for (var i = 0; i < 19; i++)
            Frame(0.1f);
        Assert.Equal(4, calls);
        Assert.False(player.Play("Sweep"));
    }

    private void Frame(float seconds)
    {
        _time.Advance(seconds);
        _host.Step();
    }
}
