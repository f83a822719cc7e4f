/*
 * Keeps two switches in the preferences and applies them to the engine: one sets the output's
 * volume to 0 or 1, the other mutes both Music and _musicOnce. Setters store the value first and
 * then call ApplySound, which reads it back and also runs at start-up.
 */
using System.Collections;
using Duskroll.Core.Audio;
using Duskroll.Engine.Sound;
using Duskroll.Engine.Storage;

namespace Duskroll.Core;

// The player's sound settings. Muted music keeps playing silently, so that it can be heard at once when it is unmuted.
public sealed partial class App
{
    private const string AudioKey = "AudioEnabled";
    private const string MusicKey = "MusicEnabled";
    private const int FadeSteps = 10;
    private const float FadeStepTime = 0.1f;

    private Routine? _musicFade;

    public static bool AudioEnabled { get => IsOn(AudioKey); set => Instance.Switch(AudioKey, value); }

    public static bool MusicEnabled { get => IsOn(MusicKey); set => Instance.Switch(MusicKey, value); }

    [Unused]
    public static void StopMenusMusic() => Music.Stop();

    [Unused]
    public static void ChangeMusicVolume(float volume) => Music.Volume = volume;

    /// <summary>Fades the music's volume over about a second.</summary>
    public static void FadeMusicVolumeTo(float volumeTarget)
    {
        var app = Instance;
        // Two fades running at once would overwrite each other's volume in turn.
        app._musicFade?.Stop();
        app._musicFade = app.StartRoutine(Fade(Music.Volume, volumeTarget));
    }

    /// <summary>
    /// A missing key counts as 1, so sound is on until it is switched off.
    /// </summary>
    private static bool IsOn(string key) => Host.Current.Get<Preferences>().GetInt(key, 1) == 1;

    private static IEnumerator Fade(float from, float to)
    {
        // From 0.2 to 0.7, the first step sets 0.25 and the tenth 0.7; equal volumes end the fade
        // without a step.
        for (var step = 1; step <= FadeSteps && from != to; step++)
        {
            Music.Volume = Maths.Lerp(from, to, (float)step / FadeSteps);
            yield return Wait.Seconds(FadeStepTime);
        }
    }

    private void Switch(string key, bool isOn)
    {
        Host.Get<Preferences>().Set(key, isOn ? 1 : 0);
        ApplySound();
    }

    private void ApplySound()
    {
        Host.Get<AudioOutput>().Volume = AudioEnabled ? 1 : 0;
        Music.Mute = _musicOnce.Mute = !MusicEnabled;
    }
}
