using System.Threading;
using Duskroll.Engine.Tests;
using Duskroll.LocalServer.Content;
using Duskroll.Server;

namespace Duskroll.Tests.Core;

/// <summary>A test in which one run of the game stays entered on the test's thread.</summary>
public abstract class RunTest : HostTest
{
    /// <summary>Maximum number of spins while waiting for an answer: some seconds, and more on a busy machine.</summary>
    private const int MostLooks = 4000;

    private readonly Host.Scope _scope;
    private bool _isLate;

    protected RunTest()
    {
        _scope = Host.Enter();
        ServerTexts.Open(Host);
        // Fixes the format of dates, whatever the machine's settings are.
        (Region.Locale, Region.Id) = ("en", "US");
    }

    public override void Dispose()
    {
        _scope.Dispose();
        base.Dispose();
    }

    /// <summary>Runs an asynchronous test to its end. xUnit would dispose an async method's host on another thread, and leave it behind on
    /// this one, where it disturbs later tests.</summary>
    protected static void Complete(Func<System.Threading.Tasks.Task> test)
    {
        LeaveContext();
        test().GetAwaiter().GetResult();
    }

    /// <summary>From now on, each frame waits for the account server's pending answers, so the number of frames doesn't depend on the
    /// machine's speed. An answer that takes too long, since it needs the game's own clock, isn't waited for again.</summary>
    protected void AwaitAnswers()
    {
        var client = App.GetMetagameHandlerClient();
        Host.Hook(FramePhase.Input, () =>
        {
            var wait = new SpinWait();
            for (var left = _isLate ? 0 : MostLooks; left > 0 && client.IsWaiting; left--)
                wait.SpinOnce();
            _isLate = client.IsWaiting;
        });
    }
}
