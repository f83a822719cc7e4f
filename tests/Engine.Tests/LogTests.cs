using System.Collections.Concurrent;
using Duskroll.Engine.Storage;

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

    [Fact]
    public void TheFileHoldsThisRunAndTheOneBefore()
    {
        var folder = Directory.CreateTempSubdirectory("log").FullName;
        foreach (var line in (string[])["a tread is missing", "both are there"])
        {
            using var _ = new LogFile(folder);
            Log.Info(line);
        }
        Log.Info("nobody keeps this");
        Assert.Contains("Info: a tread is missing", File.ReadAllText(Path.Combine(folder, LogFile.FormerName)));
        var last = File.ReadAllText(Path.Combine(folder, LogFile.Name));
        Assert.Contains("Info: both are there", last);
        Assert.DoesNotContain("nobody", last);
        Directory.Delete(folder, recursive: true);
    }
}
