using System.Collections;

namespace Duskroll.Engine.Tests;

public sealed class FrameTests : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host _host;
    private readonly List<string> _log = [];

    public FrameTests() => _host = new Host(_time);

    public void Dispose() => _host.Dispose();

    [Fact]
    public void StepsRunInTheirOrder()
    {
        var probe = _host.Scenes.Current.Add(new Probe(_log, "a"));
        Assert.Equal(["a created", "a enabled"], Taken());
        Frame();
        Assert.Equal(["a start", "a frame", "a after"], Taken());
        Frame(1f / 30);
        Assert.Equal(["a physics", "a frame", "a after"], Taken());
        probe.Active = false;
        probe.Active = true;
        Assert.Equal(["a disabled", "a enabled"], Taken());
        probe.Object.Destroy();
        Assert.False(probe.Exists());
        Assert.Null(_host.Scenes.Find<Probe>());
        Assert.Empty(Taken());
        Frame();
        Assert.Equal(["a disabled", "a destroyed"], Taken());
    }

    [Fact]
    public void ARoutineGoesOnInTheStepInWhichWhatItRunsEnds()
    {
        var probe = _host.Scenes.Current.Add(new Probe([], "a"));
        probe.StartRoutine(Outer());
        Assert.Equal(["outer", "inner"], Taken());
        Frame();
        Assert.Equal(["inner ends", "outer goes on"], Taken());
        Frame(0.3f);
        Frame(0.1f);
        Assert.Empty(Taken());
        Frame(0.2f);
        Assert.Equal(["over"], Taken());

        IEnumerator Outer()
        {
            _log.Add("outer");
            yield return Inner();
            _log.Add("outer goes on");
            yield return Wait.Seconds(0.5f);
            _log.Add("over");
        }

        IEnumerator Inner()
        {
            _log.Add("inner");
            yield return null;
            _log.Add("inner ends");
        }
    }

    [Fact]
    public void EndingTheOwnerRunsTheFinallyBlocksAndReleasesWhoWaits()
    {
        var owner = _host.Scenes.Current.Add(new Probe([], "a"));
        var other = _host.Scenes.Current.Add(new Probe([], "b"));
        var routine = owner.StartRoutine(Forever());
        other.StartRoutine(Waiter());
        owner.Active = false;
        Assert.Equal(["cleaned"], Taken());
        Frame();
        Assert.Equal(["released"], Taken());
        Assert.True(owner.StartRoutine(Forever()).IsDone);

        IEnumerator Forever()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                _log.Add("cleaned");
            }
        }

        IEnumerator Waiter()
        {
            yield return routine;
            _log.Add("released");
        }
    }

    private void Frame(double seconds = 0.01)
    {
        _time.Advance(seconds);
        _host.Step();
    }

    private string[] Taken()
    {
        string[] taken = [.. _log];
        _log.Clear();
        return taken;
    }

    private sealed class Probe(List<string> log, string name) : Component
    {
        protected override void OnCreated() => log.Add($"{name} created");

        protected override void OnEnabled() => log.Add($"{name} enabled");

        protected override void OnStart() => log.Add($"{name} start");

        protected override void OnPhysicsStep() => log.Add($"{name} physics");

        protected override void OnFrame() => log.Add($"{name} frame");

        protected override void OnAfterFrame() => log.Add($"{name} after");

        protected override void OnDisabled() => log.Add($"{name} disabled");

        protected override void OnDestroyed() => log.Add($"{name} destroyed");
    }
}
