using System.Diagnostics;
using System.Globalization;
using System.Threading.Tasks;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Content;
using Duskroll.Tests.Accounts;

namespace Duskroll.Benchmark;

/// <summary>Robustness test: kills or stops a server while it works, damages its files, fills its disk and changes its clock. After each
/// start, its players report lost data.</summary>
internal sealed class OrdealBenchmark(int seed) : IDisposable
{
    public const string Name = "ordeal";

    /// <summary>Argument with which the server's own process is started.</summary>
    private const string Serving = "ordeal-server";
    private const string Ready = "ready";
    private const string Fault = "fault";
    private const string Full = "full";

    /// <summary>Maximum processor time for a start; unlike real time, it is independent of other load.</summary>
    private static readonly TimeSpan _longestStart = TimeSpan.FromSeconds(40);

    /// <summary>After this real time, the server is assumed to hang.</summary>
    private static readonly TimeSpan _longestWait = TimeSpan.FromMinutes(15);

    private readonly Random _random = new(seed);
    private readonly Memory _memory = new();
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("duskroll");
    private readonly SortedDictionary<string, int> _happened = [];
    private bool _isCutOff;

    /// <summary>"ordeal 60 4" tests four servers for an hour. A third number is the seed for the first one, which repeats its
    /// run.</summary>
    public static void Run(List<string> names)
    {
        if (names.Remove(Serving))
        {
            Serve(names[0], int.Parse(names[1]), int.Parse(names[2]), bool.Parse(names[3])).GetAwaiter().GetResult();
            return;
        }
        var numbers = names.ConvertAll(int.Parse);
        var (minutes, servers) = (Math.Max(1, numbers.ElementAtOrDefault(0)), Math.Max(1, numbers.ElementAtOrDefault(1)));
        var end = DateTime.UtcNow.AddMinutes(minutes);
        Parallel.For(0, servers, new() { MaxDegreeOfParallelism = servers }, server =>
        {
            using var ordeal = new OrdealBenchmark(server == 0 && numbers.Count > 2 ? numbers[2] : Random.Shared.Next());
            while (DateTime.UtcNow < end)
                ordeal.Live();
        });
    }

    public static bool IsAsked(List<string> names) => names.Remove(Name) || names.Contains(Serving);

    public void Dispose()
    {
        Console.WriteLine($"seed {seed}: {string.Join(", ", _happened.Select(static happened => $"{happened.Value} {happened.Key}"))}");
        _folder.Delete(recursive: true);
    }

    private static async System.Threading.Tasks.Task Serve(string folder, int seed, int days, bool isCutOff)
    {
        Console.SetError(TextWriter.Null);
        var memory = new Memory(Console.Out);
        foreach (var line in File.ReadLines(Path.Combine(folder, "..", "memory.txt")))
            memory.Hear(line);
        var time = new TimeAhead(TimeProvider.System, TimeSpan.FromDays(days));
        using var ordeal = new Ordeal(GameContent.Read(), time, folder, memory) { IsCutOff = isCutOff };
        ordeal.Check().ForEach(static fault => Console.WriteLine($"{Fault} {fault}"));
        Console.WriteLine(Ready);
        var end = System.Threading.Tasks.Task.Run(Console.ReadLine);
        for (var lackedRoom = false; !end.IsCompleted; lackedRoom = ordeal.LacksRoom)
        {
            await ordeal.Play(seed++, 10);
            if (ordeal.LacksRoom && !lackedRoom)
                Console.WriteLine(Full);
        }
        ordeal.End();
    }

    /// <summary>Runs the server once, and may damage its files afterwards.</summary>
    private void Live()
    {
        var served = _folder.CreateSubdirectory("served").FullName;
        File.WriteAllLines(Path.Combine(_folder.FullName, "memory.txt"), _memory.Lines());
        var (isFull, days) = (_random.Next(5) == 0, _random.Next(0, 90));
        using var server = Start(served, days, isFull);
        var ready = new TaskCompletionSource<bool>();
        server.OutputDataReceived += (_, line) => Hear(line.Data, ready);
        server.BeginOutputReadLine();
        // With a full disk, error output is expected and ignored.
        if (isFull)
            server.BeginErrorReadLine();
        if (!IsReady(server, ready.Task))
            Count(isFull ? "starts without room" : ready.Task.IsCompleted ? "FAULTS: it ends at its start" : "FAULTS: it never starts");
        System.Threading.Thread.Sleep(_random.Next(3000));
        var isKilled = _random.Next(3) > 0 || isFull;
        if (isKilled)
            server.Kill();
        else
            server.StandardInput.WriteLine();
        server.WaitForExit();
        _isCutOff = isKilled;
        Count(isKilled ? "kills" : "ends");
        if (_random.Next(2) == 0)
        {
            var damage = Damage.Do(served, _random, _memory);
            Count($"damages to {damage.Split(' ')[0]}");
        }
    }

    private static bool IsReady(Process server, System.Threading.Tasks.Task<bool> ready)
    {
        var start = Stopwatch.GetTimestamp();
        while (!ready.Wait(TimeSpan.FromSeconds(1)))
        {
            if (!server.HasExited && (server.TotalProcessorTime > _longestStart || Stopwatch.GetElapsedTime(start) > _longestWait))
                return false;
        }
        return ready.Result;
    }

    private Process Start(string served, int days, bool isFull)
    {
        var program = typeof(OrdealBenchmark).Assembly.Location;
        string[] command = ["dotnet", program, Serving, served, $"{_random.Next()}", $"{days}", $"{_isCutOff}"];
        if (isFull)
        {
            // Maximum file size in kilobytes. Larger writes fail with an error, but don't end the process.
            var largest = Directory.GetFiles(served).Select(static file => new FileInfo(file).Length).DefaultIfEmpty().Max();
            var limit = _random.NextInt64(100, 200 + (largest >> 10)).ToString(CultureInfo.InvariantCulture);
            command = ["bash", "-c", "trap '' XFSZ; ulimit -f $0; exec \"$@\"", limit, .. command];
        }
        var start = new ProcessStartInfo(command[0], command[1..])
        {
            RedirectStandardOutput = true, RedirectStandardInput = true, RedirectStandardError = isFull,
        };
        // Otherwise, the limit would also apply to the runtime's executable memory, which is backed by a file.
        start.Environment["DOTNET_EnableWriteXorExecute"] = "0";
        return Process.Start(start)!;
    }

    private void Hear(string? line, TaskCompletionSource<bool> ready)
    {
        if (line == null || line == Ready)
        {
            ready.TrySetResult(line == Ready);
        }
        else if (line.StartsWith(Fault, StringComparison.Ordinal))
        {
            Count("FAULTS");
            Console.WriteLine($"seed {seed}: {line}");
        }
        else if (line == Full)
        {
            Count("full disks");
        }
        else
        {
            _memory.Hear(line);
        }
    }

    private void Count(string what)
    {
        lock (_happened)
            _happened[what] = _happened.GetValueOrDefault(what) + 1;
    }
}
