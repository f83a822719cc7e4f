/*
 * Checks how routines, waits and delayed calls behave while a host steps through its frames. The
 * tests start iterators on a probe, let time pass with Frame or Frames, and compare the texts
 * noted on the way, so the order of the notes matters as much as their content. StartRoutine runs
 * an iterator up to its first wait at once, and later frames resume it from there. Taken hands out
 * the notes and empties the list, so a bare call drops what the setup left behind.
 */
using System.Collections;

namespace Duskroll.Engine.Tests;

public sealed class RoutineTests : HostTest
{
    [Fact]
    public void ARoutineGoesOnInTheStepInWhichWhatItRunsEnds()
    {
        AddProbe().StartRoutine(Outer());
        Taken();
        Frame();
        Assert.Equal(["inner ends", "outer goes on"], Notes());
        // 0.3 s and 0.1 s make 0.4 s, short of the 0.5 s waited for. The next 0.2 s go past it.
        Frame(0.3f);
        Frame(0.1f);
        Assert.Empty(Notes());
        Frame(0.2f);
        Assert.Equal(["over"], Notes());

        IEnumerator Outer()
        {
            yield return Inner();
            Note("outer goes on");
            yield return Wait.Seconds(0.5f);
            Note("over");
        }

        IEnumerator Inner()
        {
            yield return null;
            Note("inner ends");
        }
    }

    [Fact]
    public void RoutinesAreResumedInTheOrderOfTheirStart()
    {
        var owner = AddProbe();
        // All four waits are over within the one frame of 0.02 s. Routine 3 is due before routine
        // 1, yet the order of the start decides, not the due time.
        owner.StartRoutine(Run("1", Wait.Seconds(0.02f)));
        owner.StartRoutine(Run("2", null));
        owner.StartRoutine(Run("3", Wait.Seconds(0.01f)));
        owner.StartRoutine(Run("4", Wait.Until(() => true)));
        Assert.DoesNotContain("4", Taken());
        Frame(0.02);
        Assert.Equal(["1", "2", "3", "4"], Notes());

        IEnumerator Run(string name, Wait? wait)
        {
            yield return wait;
            Note(name);
        }
    }

    [Fact]
    public void WhoWaitsForARoutineGoesOnInTheSameFrameHoweverItEnds()
    {
        var owner = AddProbe();
        var other = AddProbe("b");
        Routine? inner = null;
        owner.StartRoutine(Waiter());
        Taken();
        Frame();
        Assert.Equal(["inner ends", "waiter goes on"], Notes());
        // Switching the object off ends Forever on the spot, so "cleaned" is noted without a
        // frame. The waiter belongs to another object and goes on in the next frame.
        other.Active = false;
        Assert.Equal(["cleaned"], Notes());
        Frame();
        Assert.Equal(["released"], Notes());
        Assert.False(inner!.RanToEnd);
        // On an inactive object a routine is done as soon as it is started, so nobody can wait for
        // it forever.
        Assert.True(other.StartRoutine(Forever()).IsDone);

        IEnumerator Waiter()
        {
            yield return owner.StartRoutine(Short());
            Note("waiter goes on");
            yield return inner = other.StartRoutine(Forever());
            Note("released");
        }

        IEnumerator Short()
        {
            yield return null;
            Note("inner ends");
        }

        IEnumerator Forever()
        {
            // The finally block runs on disposal because the start has already brought the
            // iterator to the wait inside the try.
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                Note("cleaned");
            }
        }
    }

    [Fact]
    public void StoppingFromInsideEndsAtTheNextWaitAndSparesWhatStartsLater()
    {
        var owner = AddProbe();
        owner.StartRoutine(Other("stopped"));
        owner.StartRoutine(Stopper());
        Frame();
        Frame();
        // "stopped" is noted once, in the first frame, as its routine comes before the stopper.
        // The exact list after the third frame shows that it is gone.
        Assert.Equal(["ran on", "lives"], Notes().Where(n => n != "stopped"));
        // Disabling the component leaves its routines running, unlike making the object inactive.
        owner.Enabled = false;
        Frame();
        Assert.Equal(["lives"], Notes());

        IEnumerator Stopper()
        {
            yield return null;
            // This also ends the routine that makes the call, but an iterator can't be cut off
            // between two waits. It runs on to its next yield, and what it starts after the call
            // survives.
            owner.StopRoutines();
            owner.StartRoutine(Other("lives"));
            Note("ran on");
            yield return null;
            Note("never");
        }

        IEnumerator Other(string name)
        {
            yield return null;
            while (true)
            {
                Note(name);
                yield return null;
            }
        }
    }

    [Fact]
    public void DelayedCallsKeepTheirTimeWhileTheObjectIsOff()
    {
        var owner = AddProbe();
        owner.After(0.05f, () => Note("second"));
        owner.After(0.04f, () => Note("first"));
        // The exception lands in the log, and the call due after it still comes.
        owner.After(0.04f, () => throw new InvalidOperationException());
        owner.After(0.05f, () => Note("cancelled")).Cancel();
        var every = owner.Every(0.1f, 0.1f, () => Note("again"));
        owner.Active = false;
        Taken();
        Frames(35);
        Assert.Equal(["first", "second", "again", "again", "again"], Taken());
        every.Cancel();
        owner.After(0.1f, () => Note("never"));
        // The object was already off, so its end brings "a destroyed" without another "a
        // disabled". Calls still pending end with it, and one made afterwards doesn't come either.
        owner.Object.Destroy();
        owner.After(0.1f, () => Note("never"));
        Frames(30);
        Assert.Equal(["a destroyed"], Taken());
        Assert.Single(Logged);
    }

    [Fact]
    public void ASleeperCanBeStoppedAmongManyOthers()
    {
        var owner = AddProbe();
        var sleepers = Enumerable.Range(0, 100).Select(i => owner.StartRoutine(Sleep(i))).ToList();
        for (var i = 0; i < 100; i += 3)
            sleepers[i].Stop();
        Taken();
        Frames(110);
        var woken = Notes();
        Assert.Equal(Enumerable.Range(0, 100).Where(i => i % 3 != 0).OrderBy(i => i * 37 % 100).Select(i => $"{i}"), woken);

        IEnumerator Sleep(int i)
        {
            // 37 and 100 share no factor, so the hundred sleepers get a hundred different times
            // from 0.01 to 1 s, in an order unlike that of their start. Sleeper 73, for example,
            // gets 2701 % 100 + 1 = 2 hundredths and is the first to wake, as sleeper 0 has been
            // stopped.
            yield return Wait.Seconds(((i * 37 % 100) + 1) / 100f);
            Note($"{i}");
        }
    }

    [Fact]
    public void AConditionThatThrowsEndsItsRoutineAlone()
    {
        var owner = AddProbe();
        owner.StartRoutine(Broken());
        owner.StartRoutine(Sound());
        Frames(2);
        Assert.Equal(["cleaned", "goes on"], Notes());
        Assert.Contains("Error in a routine of Probe (Probe): System.InvalidOperationException: out of fuel", Assert.Single(Logged));

        IEnumerator Broken()
        {
            try
            {
                // The condition is called by whoever checks the wait, not by the iterator's own
                // code. The iterator must still be disposed for its finally block to run.
                yield return Wait.Until(() => throw new InvalidOperationException("out of fuel"));
            }
            finally
            {
                Note("cleaned");
            }
        }

        IEnumerator Sound()
        {
            yield return null;
            Note("goes on");
        }
    }

    /// <summary>The notes without those of the probes.</summary>
    private string[] Notes() =>
        [.. Taken().Where(n => !n.StartsWith("a ", StringComparison.Ordinal) && !n.StartsWith("b ", StringComparison.Ordinal))];
}
