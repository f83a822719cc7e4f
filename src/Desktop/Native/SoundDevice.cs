using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Threading.Tasks;
using Duskroll.Engine.Sound;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>Plays a host's sound on the default audio device. Without one, the game is silent and looks for one every few
/// seconds.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>Seconds between two checks of the device.</summary>
    private const int CheckInterval = 5;

    /// <summary>Maximum time that the end of the game waits for the sound server.</summary>
    private static readonly TimeSpan _closeTimeout = TimeSpan.FromSeconds(2);

    private readonly Host _host;
    private readonly AudioOutput _output;
    private SDL_AudioStream* _stream;
    private GCHandle _self;
    private float[] _buffer = new float[8192];

    /// <summary>Opens or closes the device on another thread, since that takes as long as the sound server does to answer.</summary>
    private Task _change = Task.CompletedTask;
    private bool _isReady;
    private bool _isClosed;
    private bool _isSilent;
    private double _nextCheck = CheckInterval;

    /// <summary>The device has asked for samples since the last check.</summary>
    private volatile bool _isPlaying;

    public SoundDevice(Host host)
    {
        (_host, _output) = (host, host.Get<AudioOutput>());
        _self = GCHandle.Alloc(this);
        // Without a sound card, ALSA would fill the log with errors.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd"))
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio"u8);
        Open();
        host.Hook(FramePhase.Drawing, Check);
    }

    public void Dispose()
    {
        _host.Unhook(FramePhase.Drawing, Check);
        if (!_change.ContinueWith(_ => CloseStream(), TaskScheduler.Default).Wait(_closeTimeout))
        {
            Log.Warning("The sound device can't be closed: the sound server doesn't answer");
            return;
        }
        Quit();
        if (_self.IsAllocated)
            _self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint self, SDL_AudioStream* stream, int missing, int total)
    {
        if (GCHandle.FromIntPtr(self).Target is not SoundDevice device)
            return;
        device._isPlaying = true;
        if (missing <= 0)
            return;
        var count = (missing / sizeof(float)) + 1 & ~1;
        if (device._buffer.Length < count)
            device._buffer = new float[count];
        try
        {
            device._output.Read(device._buffer.AsSpan(0, count));
        }
        catch (Exception e)
        {
            // An exception on this thread would end the process.
            Log.Error("Error in the sound", e);
        }
        fixed (float* data = device._buffer)
            SDL_PutAudioStreamData(stream, (nint)data, count * sizeof(float));
    }

    /// <summary>Initialises SDL's audio, which it allows only on the main thread, and opens the device.</summary>
    private void Open()
    {
        _isReady = _isReady || SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (_isReady)
            _change = Task.Run(OpenStream);
    }

    private void OpenStream()
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioOutput.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(_self));
        if (_stream == null)
            return;
        _output.HasDevice = true;
        SDL_ResumeAudioStreamDevice(_stream);
    }

    private void CloseStream()
    {
        _output.HasDevice = false;
        if (_stream != null)
            SDL_DestroyAudioStream(_stream);
        _stream = null;
        _isClosed = true;
    }

    private void Quit()
    {
        _isClosed = false;
        if (!_isReady)
            return;
        // Otherwise, ALSA could take the sound card away from a sound server that is restarting.
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
        // Handles the removal of devices. SDL would do so with the next events, and access what it has freed by then.
        SDL_PumpEvents();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _isReady = false;
    }

    /// <summary>Tries again to open a device when there is none. SDL switches to another device by itself, but connects to a restarted
    /// sound server only when its audio is initialised again.</summary>
    private void Check()
    {
        var now = _host.Clock.UnscaledTime;
        if (!_change.IsCompleted)
        {
            _nextCheck = now + CheckInterval;
        }
        else if (_isClosed)
        {
            Quit();
            Open();
        }
        if (now < _nextCheck)
            return;
        _nextCheck = now + CheckInterval;
        var isSilent = !_isPlaying || !IsConnected();
        _isPlaying = false;
        if (isSilent != _isSilent)
            Log.Info(isSilent ? "There is no sound device; the game is silent." : "The sound device is back.");
        _isSilent = isSilent;
        if (!isSilent)
            return;
        if (_stream != null)
            _change = Task.Run(CloseStream);
        else
            Open();
    }

    /// <summary>False when the device in use was removed. SDL goes on asking for samples then, which nobody hears.</summary>
    private bool IsConnected()
    {
        var used = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(_stream));
        using var devices = SDL_GetAudioPlaybackDevices();
        for (var i = 0; i < devices?.Count; i++)
        {
            if (SDL_GetAudioDeviceName(devices[i]) == used)
                return true;
        }
        return false;
    }
}
