using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Core;

/// A run that is at work on the test's thread from beginning to end.
public abstract class RunTest : HostTest
{
    private readonly Host.Scope _scope;

    protected RunTest() => _scope = Host.Enter();

    public override void Dispose()
    {
        _scope.Dispose();
        base.Dispose();
    }
}
