using Duskroll.Engine.Sound;

namespace Duskroll.Core.Audio;

/// <summary>A clip with its volume and mixer group.</summary>
public sealed class AudioClipInfo(AudioClip clip, float volume = 1, AudioMixerGroup? outputAudioMixerGroup = null)
{
    public AudioClip Clip { get; set; } = clip;

    public float Volume { get; } = volume;

    public AudioMixerGroup? OutputAudioMixerGroup { get; } = outputAudioMixerGroup;
}
