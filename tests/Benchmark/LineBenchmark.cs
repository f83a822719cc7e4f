/*
 * Measures the client and server ends of a connection within one process. Measure starts a
 * Connector whose handler replies with empty objects, and lets each client send its requests one
 * after another through Ask. Answer turns the client's callbacks into tasks for this. Storm then
 * feeds malformed frames to one end at a time and reports the lines that ended well, the time and
 * the memory kept.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Pomelo;
using Duskroll.Tests.Server;

namespace Duskroll.Benchmark;

/// <summary>Benchmark of the connection to a local account server: latency of requests with one client and with many, and how both ends
/// cope with a million malformed frames.</summary>
internal static class LineBenchmark
{
    public const string Name = "line";

    private const int Requests = 200_000;
    private const int Frames = 1_000_000;

    public static void Run()
    {
        // Logging would take longer than the requests.
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        Measure(clients: 1);
        Measure(clients: 200);
        Storm("server", FrameStorm.AtServer);
        Storm("client", FrameStorm.AtClient);
        Console.SetError(log);
    }

    /// <summary>
    /// The requests are shared out, so both runs make 200,000: one client sends them all, or 200
    /// clients send 1000 each. The rate includes the time to connect, the latencies don't.
    /// </summary>
    private static void Measure(int clients)
    {
        using var server = new Connector(_ => new Echo(), TimeProvider.System);
        var start = Stopwatch.GetTimestamp();
        var times = System.Threading.Tasks.Task.WhenAll(Enumerable.Range(0, clients).Select(_ => Ask(server.Port, Requests / clients)))
            .Result.SelectMany(t => t).Order().ToArray();
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        Console.WriteLine(
            $"{clients} clients: {times.Length / seconds:F0} requests/s, median {times[times.Length / 2]:F3} ms, "
            + $"99 % {times[times.Length * 99 / 100]:F3} ms");
    }

    private static async System.Threading.Tasks.Task<double[]> Ask(int port, int count)
    {
        var client = new PomeloClient(TimeProvider.System);
        await Answer<NetWorkState>(done => client.initClient("127.0.0.1", port, false, null, done));
        await Answer<object?>(done => client.connect([], done));
        var times = new double[count];
        for (var i = 0; i < count; i++)
        {
            var start = Stopwatch.GetTimestamp();
            await Answer<object?>(done => client.request("buy", new() { ["userId"] = "me", ["amount"] = i }, done));
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        client.disconnect();
        return times;
    }

    /// <summary>
    /// Runs continuations asynchronously, or the code after an await could run inside the client's
    /// callback and send the next request from there. The callback must come only once, as a second
    /// SetResult throws.
    /// </summary>
    private static System.Threading.Tasks.Task<T> Answer<T>(Action<Action<T>> ask)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        ask(answer.SetResult);
        return answer.Task;
    }

    private static void Storm(string end, Func<int, int> storm)
    {
        // A hundredth of the load goes first, so that compiling and first allocations don't count
        // in the figures.
        storm(Frames / 100);
        var before = GC.GetTotalMemory(true);
        var start = Stopwatch.GetTimestamp();
        var good = storm(Frames);
        // The time is read before GetTotalMemory forces a collection, which therefore isn't part
        // of it. With garbage collected before both readings, the difference shows what is still
        // held.
        Console.WriteLine($"{Frames} spoiled frames at the {end}: {good} of {Frames / FrameStorm.FramesALine} lines ended as they should, "
            + $"{Stopwatch.GetElapsedTime(start).TotalSeconds:F0} s, {(GC.GetTotalMemory(true) - before) / 1024} KB more than before");
    }

    /// <summary>
    /// Replies at once and without content, so that the times are those of the connection and not
    /// of any work behind it.
    /// </summary>
    private sealed class Echo : IRequestHandler
    {
        public JsonObject Greet(JsonObject client) => [];

        public ValueTask<JsonObject> Handle(string route, JsonObject body) => new([]);

        public void End()
        {
        }
    }
}
