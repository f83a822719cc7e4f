using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Duskroll.Engine.Sound;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>Plays a host's sound on the default audio device. Without one, the game is silent.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    private readonly AudioOutput _output;
    private readonly SDL_AudioStream* _stream;
    private GCHandle _self;
    private float[] _buffer = new float[8192];

    public SoundDevice(Host host)
    {
        _output = host.Get<AudioOutput>();
        _self = GCHandle.Alloc(this);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioOutput.Rate };
        // Without a sound card, ALSA would fill the log with errors.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd"))
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio"u8);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(_self));
        if (_stream == null)
        {
            Log.Info("There is no sound device; the game is silent.");
            return;
        }
        _output.HasDevice = true;
        SDL_ResumeAudioStreamDevice(_stream);
    }

    public void Dispose()
    {
        _output.HasDevice = false;
        if (_stream != null)
            SDL_DestroyAudioStream(_stream);
        if (_self.IsAllocated)
            _self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint self, SDL_AudioStream* stream, int missing, int total)
    {
        if (missing <= 0 || GCHandle.FromIntPtr(self).Target is not SoundDevice device)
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
}
