/*
 * Runs RetriableTask with scripted outcomes and compares the events it raises, in order, with the
 * expected notes. The nested Attempts takes one outcome from the queue for each attempt.
 */
using Duskroll.Server;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Server;

public sealed class RetriableTaskTests : RunTest
{
    /// <summary>
    /// With two tries, "0,0,7" notes a retry after both zeros and then fails, so the 7 is never
    /// used. With no tries at all, only the start is noted.
    /// </summary>
    [Theory]
    [InlineData(3, "0,7", "start retry 7")]
    [InlineData(3, "lost,7", "start retry 7")]
    [InlineData(1, "0", "start retry failure")]
    [InlineData(2, "0,0,7", "start retry retry failure")]
    [InlineData(3, "-1", "start")]
    [InlineData(3, "none", "start failure")]
    [InlineData(0, "", "start")]
    public void AnAttemptIsRepeatedUntilItSucceeds(int maxTries, string outcomes, string notes)
    {
        var attempts = new Queue<string>(outcomes.Split(','));
        var task = new Attempts(maxTries, attempts);
        task.OnStart += () => Note("start");
        task.OnRetry += () => Note("retry");
        task.OnFailure += () => Note("failure");
        task.OnSuccess += result => Note($"{result}");
        var run = Host.Scenes.Current.Add(new Probe([], "")).StartTask(task.GetEnumerator());
        Frames(2);
        // A retry has to wait: after two frames the run is finished exactly when none is expected.
        Assert.NotEqual(notes.Contains("retry", StringComparison.Ordinal), run.IsFinished);
        Frames(30, 0.25);
        Assert.True(run.IsFinished);
        Assert.Equal(notes, string.Join(' ', Taken()));
    }

    private sealed class Attempts(int maxTries, Queue<string> outcomes) : RetriableTask<int>(maxTries)
    {
        /// <summary>
        /// "lost" cancels the task and is retried; "none" returns null, which fails without a
        /// retry.
        /// </summary>
        protected override Task<int>? Attempt()
        {
            var task = new ActionTask<int>();
            var outcome = outcomes.Dequeue();
            if (outcome == "lost")
                task.Cancel();
            else if (outcome != "none")
                task.Complete(int.Parse(outcome));
            return outcome == "none" ? null : task;
        }

        protected override bool IsValid(int result) => result > 0;

        /// <summary>
        /// A negative result counts as handled and ends the run without a failure. IsFaulted is
        /// checked first because a lost attempt has no result to read.
        /// </summary>
        protected override bool HandleError(Task<int> task) => !task.IsFaulted && task.Result < 0;
    }
}
