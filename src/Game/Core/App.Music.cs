using Duskroll.Core.Audio;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;

namespace Duskroll.Core;

public sealed partial class App
{
    private const string TowerMusic = "music/minefield";
    private const string BattleIntroMusic = "music/intro";
    private const string BattleOutroMusic = "music/outro";
    private const string VictoryMusic = "music/victory";
    private const string DefeatMusic = "music/defeat";

    /// <summary>Fade-out in seconds of an intro or result that other music interrupts; short, since the next one may begin at
    /// once.</summary>
    private const float InterruptionTime = 0.3f;

    /// <summary>Tracks of the menus, which take turns.</summary>
    private static readonly string[] _menusPieces = ["music/garage", "music/garage-late"];

    /// <summary>Plays intros and results, which don't loop.</summary>
    private readonly AudioSource _musicOnce = new();

    /// <summary>Cached across battles, since synthesizing it takes longer than returning to the menus.</summary>
    private AudioClip[] _menusMusic = [];

    /// <summary>Plays until other music begins.</summary>
    public static void PlayMenusMusic()
    {
        var clips = FindMenusMusic();
        if (clips.Length == 0)
            return;
        Instance._musicOnce.FadeOut(InterruptionTime);
        // Several callers start the menus' music, some of them while it plays.
        if (Music.Current is not { } current || !clips.Contains(current))
            Music.PlayInTurn(clips);
    }

    /// <summary>Plays the music of the fortune tower.</summary>
    public static void PlayTowerMusic()
    {
        if (FindMusic(TowerMusic) is { } clip)
            Music.Play(clip);
    }

    /// <summary>Plays once on the way into a battle.</summary>
    public static void PlayBattleIntoMusic() => PlayOnce(BattleIntroMusic);

    /// <summary>Prepares the music of a battle's end in advance, so that it starts without a delay.</summary>
    public static void PrepareBattleMusic()
    {
        foreach (var name in (ReadOnlySpan<string>)[BattleOutroMusic, VictoryMusic, DefeatMusic])
        {
            if (FindMusic(name) is { } clip)
                Host.Current.Get<AudioOutput>().Prepare(clip);
        }
    }

    /// <summary>Plays the music of a battle's last seconds, louder than the intro because of engines and guns.</summary>
    public static void PlayBattleOutroMusic() => PlayOnce(BattleOutroMusic, 0.8f);

    /// <summary>Plays the music of a victory or defeat, then that of the menus, which goes on when the player returns to them.</summary>
    public static void PlayResultMusic(bool victory)
    {
        PlayOnce(victory ? VictoryMusic : DefeatMusic);
        var clips = FindMenusMusic();
        if (clips.Length > 0 && Instance._musicOnce is { IsPlaying: true, Clip: { } result })
            Music.PlayInTurn(clips, (float)result.Length);
    }

    private static void PlayOnce(string name, float volume = 0.3f)
    {
        if (FindMusic(name) is not { } clip)
            return;
        Music.Stop(fadeDuration: 0.5f);
        var source = Instance._musicOnce;
        source.FadeOut(InterruptionTime);
        (source.Clip, source.Volume) = (clip, volume);
        source.Play();
    }

    private static AudioClip[] FindMenusMusic()
    {
        if (Instance._menusMusic.Length == 0)
            Instance._menusMusic = [.. _menusPieces.Select(FindMusic).OfType<AudioClip>()];
        return Instance._menusMusic;
    }

    private static AudioClip? FindMusic(string name) => Host.Current.Get<AssetStore>().Find<AudioClip>(name);
}
