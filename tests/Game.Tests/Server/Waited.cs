using System.Collections.Concurrent;

namespace Duskroll.Tests.Server;

/// <summary>Collects what network threads deliver. <see cref="Take"/> waits for the next item, with a timeout.</summary>
internal sealed class Waited<T> : BlockingCollection<T>
{
    public new T Take() =>
        TryTake(out var item, TimeSpan.FromSeconds(30)) ? item : throw new TimeoutException("What was waited for did not come");
}
