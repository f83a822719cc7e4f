using Duskroll.Engine.Sound;

namespace Duskroll.Core.Audio;

public static class AudioSourceExtensions
{
    public static void PlayOneShot(this AudioSource? source, AudioClipInfo? clipInfo)
    {
        if (!source.Exists() || clipInfo == null)
            return;
        if (clipInfo.OutputAudioMixerGroup is { } group && group != source.Group)
            Log.Warning($"A sound goes to another mixer group than its source ({source})");
        source.PlayOneShot(clipInfo.Clip, clipInfo.Volume);
    }

    /// <summary>Plays a random one of the clips.</summary>
    [Unused]
    public static void PlayOneShot(this AudioSource? source, IReadOnlyList<AudioClipInfo>? clipsInfos)
    {
        if (clipsInfos is { Count: > 0 })
            source.PlayOneShot(clipsInfos.RandomElement());
    }

    /// <summary>Stops everything that the source plays.</summary>
    [Unused]
    public static void Stop(this AudioSource? source, AudioClipInfo? clipInfo)
    {
        if (source.Exists() && clipInfo != null)
            source.Stop();
    }

    public static AudioSource PlayClipAtPoint(
        AudioClipInfo clipInfo, Vector3 position, float delay = 0, Action<AudioSource>? configure = null) =>
        PlayClipAtPoint(clipInfo.Clip, position, clipInfo.Volume, clipInfo.OutputAudioMixerGroup, delay, configure);

    /// <summary>Plays a clip at a position, after a delay in seconds. Its scene object is destroyed afterwards. What
    /// <paramref name="configure"/> sets holds from the first sample on: the audio device doesn't wait for the end of the frame.</summary>
    public static AudioSource PlayClipAtPoint(
        AudioClip clip, Vector3 position, float volume = 1, AudioMixerGroup? group = null, float delay = 0,
        Action<AudioSource>? configure = null)
    {
        var host = Host.Current;
        var item = new SceneObject("One shot audio") { Position = position };
        host.Scenes.Current.Add(item);
        var source = item.CreateAudioSource(clip, volume, group);
        configure?.Invoke(source);
        source.PlayAt(host.Get<AudioOutput>().Time + delay);
        item.Destroy(((float)clip.Length + delay) * MathF.Max(host.Clock.Scale, 0.01f));
        return source;
    }

    public static AudioSource CreateAudioSource(this SceneObject item, AudioClipInfo clipInfo, bool loop = false) =>
        item.CreateAudioSource(clipInfo.Clip, clipInfo.Volume, clipInfo.OutputAudioMixerGroup, loop);

    /// <summary>Adds a 3D audio source to an object, without playing it.</summary>
    public static AudioSource CreateAudioSource(
        this SceneObject item, AudioClip clip, float volume = 1, AudioMixerGroup? group = null, bool loop = false) =>
        item.Add(new AudioSource { Clip = clip, SpatialBlend = 1, Volume = volume, Group = group, Loop = loop });
}
