/*
 * Checks that a sound device can be created and disposed within 30 seconds although nobody reads
 * the pipe to which SDL writes.
 */
using System.Diagnostics;
using System.Text;
using System.Threading.Tasks;
using Duskroll.Desktop.Native;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Tests;

[Collection(WindowCollection.Name)]
public sealed class SoundTests(WindowThread thread)
{
    /// <summary>SDL writes the sound to a pipe here, and waits for a reader as for a sound server that doesn't answer.</summary>
    [VirtualWindowFact]
    public void TheGameEndsWhileTheSoundServerHangs()
    {
        var pipe = Path.Combine(Path.GetTempPath(), $"duskroll-sound-{Environment.ProcessId}");
        using (var process = Process.Start("mkfifo", pipe))
            process.WaitForExit();
        // Runs in a task because `thread.Do` blocks its caller, and a hang could then not be
        // timed.
        var end = Task.Run(() => thread.Do(_ =>
        {
            // This priority also beats an environment variable. Both hints must be set before the
            // device is created.
            SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "disk"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
            SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, Encoding.UTF8.GetBytes($"{pipe}\0"));
            using var host = new Host(new ManualTime());
            new SoundDevice(host).Dispose();
            SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        }));
        try
        {
            Assert.True(end.Wait(TimeSpan.FromSeconds(30)));
        }
        finally
        {
            // Opening the pipe for reading lets a writer that still waits go on, which frees the
            // window's thread.
            File.OpenRead(pipe).Dispose();
            File.Delete(pipe);
        }
    }
}
