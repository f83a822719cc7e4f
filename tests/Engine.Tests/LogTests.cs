/*
 * Checks what Log passes to its listeners and what LogFile keeps on disk. Log is shared by the
 * whole process, so a listener also hears tests that run at the same time, and the tests filter or
 * search for their own lines. The file tests work in temporary folders of their own and read the
 * files after the LogFile has been disposed.
 */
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
        // This can be called from several threads at once, hence the concurrent queue.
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
            // Written is raised on the thread that logs, so comparing thread ids singles out the
            // entry of this call, and a plain list is enough.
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
        // Control and text direction characters become U+FFFD. A line break is kept but followed
        // by four spaces, so "Error: all is lost" can't pass for an entry of its own.
        Assert.Equal(written, Write(said));
        // An overlong text is cut to little more than 1000 characters.
        Assert.InRange(Write(said + new string('x', 250_000)).Length, 1000, 1100);
    }

    /// <summary>A server that ends because its terminal was closed still logs, and has to save its data then.</summary>
    [Fact]
    public void AClosedTerminalStopsNobody()
    {
        // The error stream belongs to the whole process, so it is put back even if Print throws.
        var console = Console.Error;
        Console.SetError(new ClosedTerminal());
        try
        {
            Log.Print("The servers have ended");
        }
        finally
        {
            Console.SetError(console);
        }
    }

    [Fact]
    public void TheFilesHoldTheLastFiveRuns()
    {
        var folder = Directory.CreateTempSubdirectory("log").FullName;
        for (var run = 1; run <= 7; run++)
        {
            // Disposed at the end of each round, so each round is one run with its own file.
            using var _ = new LogFile(folder);
            Log.Info($"run {run}.");
        }
        Log.Info("nobody keeps this");
        string[] files = ["log.txt", "log-before.txt", "log-before-2.txt", "log-before-3.txt", "log-before-4.txt"];
        // Both sides are sorted because GetFiles promises no order.
        Assert.Equal(files.Order(), Directory.GetFiles(folder).Select(Path.GetFileName).Order());
        for (var age = 0; age < files.Length; age++)
        {
            var kept = File.ReadAllText(Path.Combine(folder, files[age]));
            // Each new run moves the files back by one: run 7 is in log.txt, run 3 in
            // log-before-4.txt, and runs 1 and 2 are gone.
            Assert.Contains($"Info: run {7 - age}.", kept);
            Assert.DoesNotContain("nobody keeps this", kept);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A server that runs for weeks writes more than a file holds. While no new file can be opened, entries are lost, but not the
    /// former files.</summary>
    [Fact]
    public void AFullFileIsFollowedByANewOne()
    {
        var folder = Directory.CreateTempSubdirectory("log").FullName;
        var (former, older) = (Path.Combine(folder, "log-before.txt"), Path.Combine(folder, "log-before-2.txt"));
        File.WriteAllText(older, "a former run");
        using (var log = new LogFile(folder))
        {
            // A folder with the name of the next file blocks the change of files until it is
            // deleted.
            Directory.CreateDirectory(former);
            // These entries are more than one file holds, so the change is due while it is still
            // blocked.
            for (var entry = 1; entry <= 100_009; entry++)
                log.Write(Log.Level.Info, $"entry {entry}.");
            Directory.Delete(former);
            log.Write(Log.Level.Info, "the next one");
        }
        // The full stop matters: "entry 1" alone would also match "entry 10".
        Assert.Contains("entry 1.", File.ReadAllText(former));
        Assert.Contains("Info: the next one\n", File.ReadAllText(Path.Combine(folder, "log.txt")));
        // Changing files within a run leaves this older file in its place.
        Assert.Equal("a former run", File.ReadAllText(older));
        Directory.Delete(folder, recursive: true);
    }

    private sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
