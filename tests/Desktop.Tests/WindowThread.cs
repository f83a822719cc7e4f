/*
 * Lets tests on any thread share one window whose creation, use and disposal all happen on a
 * single background thread. Do puts an action into a queue and blocks until Run has taken it out
 * and executed it. Dispose closes the queue, and Run then finishes what is left, disposes the
 * window and ends.
 */
using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using System.Threading;
using Duskroll.Desktop.Native;

namespace Duskroll.Desktop.Tests;

/// <summary>The window of all tests, with the only thread that may draw into it.</summary>
public sealed class WindowThread : IDisposable
{
    private readonly BlockingCollection<Action> _work = [];
    private readonly Thread _thread;
    private NativeWindow? _window;

    public WindowThread()
    {
        _thread = new Thread(Run) { IsBackground = true };
        _thread.Start();
    }

    public static bool IsPossible =>
        !OperatingSystem.IsLinux()
            || (Environment.GetEnvironmentVariable("DISPLAY") ?? Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")) != null;

    public void Do(Action<NativeWindow> act)
    {
        using var done = new ManualResetEventSlim();
        ExceptionDispatchInfo? error = null;
        _work.Add(() =>
        {
            try
            {
                act(_window ??= new NativeWindow("Duskroll tests", 1280, 720));
            }
            catch (Exception e)
            {
                // An exception that left the action would end the worker and the process, so it is
                // carried to the caller, where Throw keeps its stack trace.
                error = ExceptionDispatchInfo.Capture(e);
            }
            done.Set();
        });
        done.Wait();
        error?.Throw();
    }

    public void Dispose()
    {
        _work.CompleteAdding();
        _thread.Join();
    }

    private void Run()
    {
        foreach (var act in _work.GetConsumingEnumerable())
            act();
        _window?.Dispose();
    }
}
