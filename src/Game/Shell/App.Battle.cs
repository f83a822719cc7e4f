using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Shell;

public sealed partial class App
{
    /// Seconds for the tanks to get ready before the view opens.
    private const float BattleDelay = 0.3f;

    private TankNetworkManager? _networkManager;
    private MatchEndBattleHistoryInfo? _resendUserInfo;
    private bool _canShowFirstWithBattleResult;
    private bool _canShowPack;

    /// The one manager of this run's battles.
    public static TankNetworkManager NetworkManager =>
        Instance._networkManager ??= Host.Current.Scenes.Lasting.Add(new TankNetworkManager());

    /// The result of an offline battle that the account server has not heard of; the next connection tells it.
    public static MatchEndBattleHistoryInfo? UnsentOfflineMatch => Instance._resendUserInfo;

    /// After a battle without a chest the garage may offer the rewards of a first purchase.
    public static bool CanShowFirstWithBattleResult
    {
        get => Instance._canShowFirstWithBattleResult;
        set => Instance._canShowFirstWithBattleResult = value;
    }

    /// After a battle without a chest its results may offer a pack.
    public static bool CanShowPack
    {
        get => Instance._canShowPack;
        set => Instance._canShowPack = value;
    }

    /// Puts the battle scene of a play in the place of all that are open. It is over when the map is there, too, and the
    /// player begins to see it.
    public static IEnumerator GoToBattle(PlayData play)
    {
        var app = Instance;
        yield return Wait.While(() => app.ChangingScene);
        PlayBattleIntoMusic();
        app._loading.ShowBattle(play, NetworkManager.Map ?? play.MapSceneData);
        ExtraLoading = true;
        yield return app.LoadSceneAsync(play.PlayScene!, loaded: WaitForMap, fadeOut: true, fadeOutDelay: BattleDelay, fadeIn: true);
        ExtraLoading = false;
    }

    public static void OfflineMatchEndResend(MatchEndBattleHistoryInfo userInfo) => Instance._resendUserInfo = userInfo;

    private static void WaitForMap()
    {
        if (Host.Current.Scenes.Find<MapLoader>() is { } loader)
            loader.EventFinishedLoadingScenes += static () => ExtraLoading = false;
        else
            ExtraLoading = false;
    }
}
