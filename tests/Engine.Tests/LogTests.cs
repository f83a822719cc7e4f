using System.Collections.Concurrent;

namespace Duskroll.Engine.Tests;

public class LogTests
{
    [Fact]
    public void EveryLineReachesTheListener()
    {
        // Other tests write to the log at the same time.
        var lines = new ConcurrentQueue<string>();
        void Keep(Log.Level level, string text) => lines.Enqueue($"{level} {text}");
        Log.Written += Keep;
        Log.Warning("a tread is missing");
        Log.Written -= Keep;
        Assert.Contains("Warning a tread is missing", lines);
    }
}
