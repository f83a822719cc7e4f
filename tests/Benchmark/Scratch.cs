using System.Runtime.InteropServices;
using System.Threading;

namespace Duskroll.Benchmark;

/// <summary>Temporary folder of this run and its child processes. Deleted at the end, even if the run is interrupted.</summary>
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

    /// <summary>Ends a child process when its parent has ended.</summary>
    public static void EndWithParent()
    {
        new Thread(AwaitEnd) { IsBackground = true }.Start();

        static void AwaitEnd()
        {
            Console.In.ReadToEnd();
            Environment.Exit(1);
        }
    }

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
                // Another process is still writing there.
                Thread.Sleep(100);
            }
        }
    }
}
