using Duskroll.Engine.Tests;
using Duskroll.LocalServer.Content;

namespace Duskroll.Tests.Core;

/// <summary>A test in which one run of the game stays entered on the test's thread.</summary>
public abstract class RunTest : HostTest
{
    private readonly Host.Scope _scope;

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
}
