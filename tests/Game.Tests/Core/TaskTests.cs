/*
 * Checks the life of an ActionTask: it ends once, by a result, an error or a cancellation, and
 * then runs its continuations. An error has to be looked at before the task is disposed, or
 * disposing raises it. The last test lets several threads compete for the end of one task.
 */
namespace Duskroll.Tests.Core;

public sealed class TaskTests : RunTest
{
    [Fact]
    public void ATaskEndsOnce()
    {
        var task = new ActionTask<int>();
        var log = new List<string>();
        task.OnFinished(_ => log.Add("first")).OnFinished(_ => log.Add("second"));
        task.Complete(5);
        // On a finished task the continuation runs at once, within this call.
        task.OnFinished((ActionTask<int> t) => log.Add($"at once {t.Result}"));
        // Ending the task again by Cancel or Throw is ignored, while a second Complete throws.
        task.Cancel();
        task.Throw(new InvalidOperationException());

        Assert.Equal(["first", "second", "at once 5"], log);
        Assert.True(task is { IsFinished: true, IsFaulted: false, IsCancelled: false, Valid: true, Exception: null });
        Assert.Equal("Result already set", Assert.Throws<InvalidOperationException>(() => task.Complete(6)).Message);
        Assert.Equal(5, task.Result);
    }

    [Fact]
    public void ACancelledTaskIsFaultedTooButNeverReported()
    {
        var task = new ActionTask<int>();
        // A result that is not there yet has no inner exception, unlike that of a faulted task
        // below.
        Assert.Null(Assert.Throws<InvalidOperationException>(() => task.Result).InnerException);
        task.Cancel();
        Assert.True(task is { IsFinished: true, IsFaulted: true, IsCancelled: true, Valid: false });
        // For a cancelled task neither Rethrow nor Dispose throws.
        task.Rethrow();
        task.Dispose();
        Assert.IsType<OperationCanceledException>(task.Exception);
    }

    [Fact]
    public void AFaultThatNobodyLookedAtIsRaisedAtTheEnd()
    {
        var fault = new InvalidOperationException("the gun jammed");
        var task = new ActionTask();
        task.Throw(fault);
        Assert.True(task.IsFaulted);
        Assert.Same(fault, Assert.Throws<InvalidOperationException>(task.Rethrow));
        // Rethrow does not count as looking at the error, so Dispose still raises it, but only the
        // first time.
        var report = Assert.Throws<Exception>(task.Dispose);
        Assert.Equal(("Unobserved exception", fault), (report.Message, report.InnerException));
        task.Dispose();

        var observed = new ActionTask<int>();
        observed.Throw(fault);
        // Reading Result does count, and the Dispose after it stays silent.
        Assert.Same(fault, Assert.Throws<InvalidOperationException>(() => observed.Result).InnerException);
        observed.Dispose();
    }

    [Fact]
    public void EachContinuationRunsOnceWhoeverEndsTheTask()
    {
        for (var round = 0; round < 200; round++)
        {
            var task = new ActionTask<int>();
            var runs = 0;
            // Either Complete or Cancel may win. A Complete that comes too late must not throw
            // here, because Parallel.Invoke would pass the exception on and fail the test.
            System.Threading.Tasks.Parallel.Invoke(
                () => task.Complete(1),
                task.Cancel,
                () =>
                {
                    // Some continuations are added before the end and some after it, and may run
                    // on different threads, hence the interlocked counter.
                    for (var i = 0; i < 20; i++)
                        task.OnFinished(_ => System.Threading.Interlocked.Increment(ref runs));
                });
            Assert.Equal(20, runs);
            Assert.Equal(task.IsCancelled, task.IsFaulted);
        }
    }
}
