using System.Threading;

namespace Duskroll.Engine.Tests;

/// <summary>Base of tests with a host: the test controls its clock, and collects notes about what happened.</summary>
public abstract class HostTest : IDisposable
{
    private readonly List<string> _notes = [];
    private string? _folder;

    protected HostTest()
    {
        Host = new Host(Time);
        Host.Logged += (level, text) => Logged.Add($"{level}: {text}");
    }

    protected ManualTime Time { get; } = new();

    protected Host Host { get; }

    /// <summary>Lines that the host has logged.</summary>
    protected List<string> Logged { get; } = [];

    /// <summary>A temporary folder for this test, deleted at its end.</summary>
    protected string Folder => _folder ??= Directory.CreateTempSubdirectory("duskroll").FullName;

    public virtual void Dispose()
    {
        Host.Dispose();
        GC.SuppressFinalize(this);
        if (_folder == null)
            return;
        try
        {
            Directory.Delete(_folder, recursive: true);
        }
        catch (IOException)
        {
            // A download that was just cancelled may still have written a file.
            Directory.Delete(_folder, recursive: true);
        }
    }

    /// <summary>Removes the test runner's synchronisation context, so that awaits continue as in the game: with it, the test could continue
    /// on a thread without a host.</summary>
    protected static void LeaveContext() => SynchronizationContext.SetSynchronizationContext(null);

    protected void Frame(double seconds = 0.01)
    {
        LeaveContext();
        Time.Advance(seconds);
        Host.Step();
    }

    protected void Frames(int count, double seconds = 0.01)
    {
        for (var i = 0; i < count; i++)
            Frame(seconds);
    }

    /// <summary>Runs frames until other threads have made the condition true. The longer it takes, the more real time each frame gives
    /// them: on a busy machine that can be minutes. What comes by the clock, after a minute for example, comes sooner with longer
    /// frames.</summary>
    protected void FramesUntil(Func<bool> condition, double seconds = 0.01)
    {
        for (var left = 12_000; !condition(); left--)
        {
            Assert.True(left > 0, "What was waited for did not come; the log says:\n" + string.Join('\n', Logged));
            Host.WaitForWork(TimeSpan.FromMilliseconds(left > 10_000 ? 5 : 25));
            Frame(seconds);
        }
    }

    protected void Note(string text) => _notes.Add(text);

    /// <summary>Returns the notes since the last call.</summary>
    protected string[] Taken()
    {
        string[] taken = [.. _notes];
        _notes.Clear();
        return taken;
    }

    /// <summary>Adds a component that notes each of its lifecycle steps.</summary>
    protected Probe AddProbe(string name = "a") => Host.Scenes.Current.Add(new Probe(_notes, name));

    protected sealed class Probe(List<string> notes, string name) : Component
    {
        /// <summary>Actions by step name, run after the step's note.</summary>
        public Dictionary<string, Action> Then { get; } = [];

        protected override void OnCreated() => Step("created");

        protected override void OnEnabled() => Step("enabled");

        protected override void OnStart() => Step("start");

        protected override void OnInput() => Step("input");

        protected override void OnPhysicsStep() => Step("physics");

        protected override void OnFrame() => Step("frame");

        protected override void OnAfterFrame() => Step("after");

        protected override void OnDisabled() => Step("disabled");

        protected override void OnDestroyed() => Step("destroyed");

        protected override void OnPaused() => Step("paused");

        protected override void OnResumed() => Step("resumed");

        private void Step(string step)
        {
            notes.Add($"{name} {step}");
            if (Then.TryGetValue(step, out var then))
                then();
        }
    }
}
