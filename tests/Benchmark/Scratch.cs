using System.Runtime.InteropServices;
using System.Threading;

namespace Duskroll.Benchmark;

/// <summary>Where this run, and each process that it starts, keeps what is temporary. It goes when the run ends, also when somebody ends
/// it before its time, as one does with what takes hours.</summary>
internal static class Scratch
{
    private static PosixSignalRegistration[] _signals = [];

    public static void Begin()
    {
        var folder = Directory.CreateTempSubdirectory("duskroll").FullName;
        Environment.SetEnvironmentVariable("TMPDIR", folder);
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Clear(folder);
        _signals =
        [
            .. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(static signal =>
                PosixSignalRegistration.Create(signal, static context =>
                {
                    context.Cancel = true;
                    Environment.Exit(1);
                })),
        ];
    }

    /// <summary>For a process that another one has started: without that one nobody hears it.</summary>
    public static void EndWithParent() => new Thread(static () =>
    {
        Console.In.ReadToEnd();
        Environment.Exit(1);
    }) { IsBackground = true }.Start();

    private static void Clear(string folder)
    {
        for (var left = 20; left > 0 && Directory.Exists(folder); left--)
        {
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException)
            {
                // Something still writes there.
                Thread.Sleep(100);
            }
        }
    }
}
