using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Core;

/// <summary>A run that is at work on the test's thread from beginning to end.</summary>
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
