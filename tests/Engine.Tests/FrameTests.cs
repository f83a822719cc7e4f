/*
 * Checks the order of steps within a frame, and how much time a frame counts for. Each test
 * advances the manual clock and steps the host through Frame, while probes and hooks write notes
 * into one shared list. Taken empties that list, so each comparison covers only what came since
 * the previous one.
 */
namespace Duskroll.Engine.Tests;

public sealed class FrameTests : HostTest
{
    [Fact]
    public void StepsRunInTheirOrder()
    {
        var probe = AddProbe();
        Assert.Equal(["a created", "a enabled"], Taken());
        // A hundredth of a second is too short for a physics step, and input comes only to a
        // component that has started.
        Frame();
        Assert.Equal(["a start", "a frame", "a after"], Taken());
        Frame(1f / 30);
        Assert.Equal(["a input", "a physics", "a frame", "a after"], Taken());
        probe.Active = false;
        probe.Active = true;
        Assert.Equal(["a disabled", "a enabled"], Taken());
        // The object counts as gone at once, but its last two steps wait for the next frame.
        probe.Object.Destroy();
        Assert.False(probe.Exists());
        Assert.Null(Host.Scenes.Find<Probe>());
        Assert.Empty(Taken());
        Frame();
        Assert.Equal(["a disabled", "a destroyed"], Taken());
    }

    [Fact]
    public void EachPartOfTheFrameHasItsTurn()
    {
        foreach (var phase in Enum.GetValues<FramePhase>())
            Host.Hook(phase, () => Note(phase.ToString()));
        AddProbe().StartRoutine(Routine());
        Host.Post(() => Note("handed over"));
        // Drops the notes of the probe's creation, so that the list below begins with the frame.
        Taken();
        Frame(1f / 30);
        Assert.Equal(
            [
                "Input", "handed over", "a start", "a physics", "Physics", "physics routine", "a frame", "Animation", "a after", "Layout",
                "Drawing",
            ],
            Taken());
        Frame(0.001);
        Assert.Equal(
            ["Input", "a input", "a frame", "frame routine", "Animation", "a after", "Layout", "Drawing", "end of frame"], Taken());

        System.Collections.IEnumerator Routine()
        {
            yield return Wait.PhysicsStep;
            Note("physics routine");
            yield return null;
            Note("frame routine");
            yield return Wait.EndOfFrame;
            Note("end of frame");
        }
    }

    [Fact]
    public void AnErrorEndsOnlyItsStep()
    {
        var probe = AddProbe();
        AddProbe("b");
        probe.Name = "Broken";
        // The action runs after the probe's note, so "a frame" is still listed although the step
        // fails.
        probe.Then["frame"] = () => throw new InvalidOperationException("out of fuel");
        Taken();
        Frame();
        Assert.Equal(["a start", "b start", "a frame", "b frame", "a after", "b after"], Taken());
        Assert.Contains(
            "Error: Error in step Frame of Probe (Broken): System.InvalidOperationException: out of fuel", Assert.Single(Logged));
    }

    [Fact]
    public void ALongFrameCountsForAThirdOfASecond()
    {
        AddProbe();
        Frame();
        Taken();
        Frame(60);
        // A third of a second holds ten physics steps of 1/30 each; the 0.01 left from the first
        // frame isn't enough for another.
        Assert.Equal(10, Taken().Count(n => n == "a physics"));
        Assert.Equal(1 / 3f, Host.Clock.Delta);

        Host.SetPaused(true);
        Frame(60);
        Host.SetPaused(false);
        Assert.Equal(["a paused", "a resumed"], Taken());
        // Had the paused minute been kept, this delta would be a third of a second again.
        Frame(0.02);
        Assert.Equal(0.02f, Host.Clock.Delta);
    }

    [Fact]
    public void RealTimeGoesOnWhileTheGameStands()
    {
        Host.Clock.Scale = 0;
        Frame(0.1);
        Assert.Equal((0f, 0.1f), (Host.Clock.Delta, Host.Clock.UnscaledDelta));
    }
}
