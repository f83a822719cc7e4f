using Duskroll.Core.Audio;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;

namespace Duskroll.Shell;

public sealed partial class App
{
    private const string BattleOutroMusic = "music/outro";

    /// Has the music of a battle's last seconds made, so that it begins in time.
    public static void PrepareBattleOutroMusic() => Host.Current.Get<AssetStore>().Find<AudioClip>(BattleOutroMusic)?.Prepare();

    /// Plays it once.
    public static void PlayBattleOutroMusic()
    {
        if (Host.Current.Get<AssetStore>().Find<AudioClip>(BattleOutroMusic) is { } outro)
            Music.Play(outro, fadeDuration: 0);
    }
}
