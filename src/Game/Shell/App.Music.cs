using Duskroll.Core.Audio;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;

namespace Duskroll.Shell;

public sealed partial class App
{
    private const string BattleOutroMusic = "music/outro";
    private const string VictoryMusic = "music/victory";
    private const string DefeatMusic = "music/defeat";

    /// Has the music of a battle's end made, so that it begins in time.
    public static void PrepareBattleMusic()
    {
        foreach (var name in (ReadOnlySpan<string>)[BattleOutroMusic, VictoryMusic, DefeatMusic])
            Host.Current.Get<AssetStore>().Find<AudioClip>(name)?.Prepare();
    }

    /// Plays the music of a battle's last seconds.
    public static void PlayBattleOutroMusic() => PlayOnce(BattleOutroMusic);

    public static void PlayResultMusic(bool victory) => PlayOnce(victory ? VictoryMusic : DefeatMusic);

    private static void PlayOnce(string name)
    {
        if (Host.Current.Get<AssetStore>().Find<AudioClip>(name) is { } clip)
            Music.Play(clip, fadeDuration: 0);
    }
}
