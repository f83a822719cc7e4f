using System.Collections.Concurrent;

namespace Duskroll.Tests.Server;

/// <summary>What network threads bring and the test waits for, though not for ever.</summary>
internal sealed class Waited<T> : BlockingCollection<T>
{
    public new T Take() =>
        TryTake(out var item, TimeSpan.FromSeconds(30)) ? item : throw new TimeoutException("What was waited for did not come");
}
