using Duskroll.Engine.Sound;

namespace Duskroll.Core.Audio;

/// <summary>A sound, how loud it is, and the group it should be played in.</summary>
public sealed class AudioClipInfo(AudioClip clip, float volume = 1, AudioMixerGroup? outputAudioMixerGroup = null)
{
    public AudioClip Clip { get; set; } = clip;

    public float Volume { get; } = volume;

    public AudioMixerGroup? OutputAudioMixerGroup { get; } = outputAudioMixerGroup;
}
