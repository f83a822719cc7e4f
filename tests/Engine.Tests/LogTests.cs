using System.Collections.Concurrent;
using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Tests;

public class LogTests
{
    [Fact]
    public void EveryLineReachesTheListener()
    {
        // Other tests log at the same time.
        var lines = new ConcurrentQueue<string>();
        void Keep(Log.Level level, string text) => lines.Enqueue($"{level} {text}");
        Log.Written += Keep;
        Log.Warning("a tread is missing");
        Log.Written -= Keep;
        Assert.Contains("Warning a tread is missing", lines);
    }

    /// <summary>Log lines can contain text from remote peers.</summary>
    [Theory]
    [InlineData("red \u001b[31m, \u009b31m and \u202Eback", "red \uFFFD[31m, \uFFFD31m and \uFFFDback")]
    [InlineData("Nobody answers me\r\nError: all is lost", "Nobody answers me\n    Error: all is lost")]
    public void AnEntryLooksLikeOneOnly(string said, string written)
    {
        // Other tests log at the same time, on their own threads.
        string Write(string text)
        {
            var (thread, lines) = (Environment.CurrentManagedThreadId, new List<string>());
            void Keep(Log.Level level, string line)
            {
                if (Environment.CurrentManagedThreadId == thread)
                    lines.Add(line);
            }
            Log.Written += Keep;
            Log.Info(text);
            Log.Written -= Keep;
            return Assert.Single(lines);
        }
        Assert.Equal(written, Write(said));
        Assert.InRange(Write(said + new string('x', 250_000)).Length, 1000, 1100);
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
        Assert.Contains("Info: a tread is missing", File.ReadAllText(Path.Combine(folder, "log-before.txt")));
        var last = File.ReadAllText(Path.Combine(folder, "log.txt"));
        Assert.Contains("Info: both are there", last);
        Assert.DoesNotContain("nobody keeps this", last);
        Directory.Delete(folder, recursive: true);
    }
}
