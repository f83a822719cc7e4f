using System.Threading;
using Duskroll.Engine.Tests;
using Duskroll.Server;

namespace Duskroll.Tests.Core;

/// <summary>A run that is at work on the test's thread from beginning to end.</summary>
public abstract class RunTest : HostTest
{
    /// <summary>Some seconds on a quiet machine, and more on a busy one, where each look at the answer waits for its turn.</summary>
    private const int MostLooks = 4000;

    private readonly Host.Scope _scope;
    private bool _isLate;

    protected RunTest()
    {
        _scope = Host.Enter();
        // Dates are written as this country does, on whatever machine the test runs.
        (Region.Locale, Region.Id) = ("en", "US");
    }

    public override void Dispose()
    {
        _scope.Dispose();
        base.Dispose();
    }

    /// <summary>From now on the account server answers between two frames, however busy the machine is: what a test sees after some
    /// frames doesn't depend on how long they took. An answer that needs the game's own time comes when it comes.</summary>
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
