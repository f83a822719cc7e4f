using System.Collections;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Server;

namespace Duskroll.Battle.Net;

public static class BattleAccess
{
    /// Seconds for the tanks to get ready before the view opens.
    private const float BattleDelay = 0.3f;

    extension(App)
    {
        /// The one manager of this run's battles.
        public static TankNetworkManager NetworkManager => Battles.Manager;

        /// The result of an offline battle that the account server has not heard of; the next connection tells it.
        public static MatchEndBattleHistoryInfo? UnsentOfflineMatch => Battles.Unsent;

        /// After a battle without a chest the garage may offer the rewards of a first purchase.
        public static bool CanShowFirstWithBattleResult
        {
            get => Battles.CanShowFirstWithBattleResult;
            set => Battles.CanShowFirstWithBattleResult = value;
        }

        /// After a battle without a chest its results may offer a pack.
        public static bool CanShowPack
        {
            get => Battles.CanShowPack;
            set => Battles.CanShowPack = value;
        }

        /// Puts the battle scene of a play in the place of all that are open. It is over when the map is there, too, and the
        /// player begins to see it.
        public static IEnumerator GoToBattle(PlayData play)
        {
            var app = App.Instance;
            yield return Wait.While(() => app.ChangingScene);
            AssetManager.AllowBackgroundDownloads = false;
            App.State = App.AppState.Battle;
            App.PlayBattleIntoMusic();
            Host.Current.Find<IBattleAnnouncer>()?.ShowBattle(play, Battles.Manager.Map ?? play.MapSceneData);
            App.ExtraLoading = true;
            yield return app.LoadSceneAsync(play.PlayScene!, loaded: WaitForMap, fadeOut: true, fadeOutDelay: BattleDelay, fadeIn: true);
            App.ExtraLoading = false;
        }

        /// Tells the account server how an offline battle ended. The task's result is whether it agrees.
        public static Task<bool> OfflineMatchEnd(MatchEndBattleHistoryInfo userInfo) =>
            App.GetMetagameHandlerClient().OfflineMatchEnd(userInfo.CreatePlayerJson());

        /// Keeps the result until the next connection.
        public static void OfflineMatchEndResend(MatchEndBattleHistoryInfo userInfo) => Battles.Unsent = userInfo;

        public static void ForgetUnsentOfflineMatch() => Battles.Unsent = null;
    }

    private static BattleState Battles => Host.Current.Get<BattleState>();

    private static void WaitForMap()
    {
        if (Host.Current.Scenes.Find<MapLoader>() is { } loader)
            loader.EventFinishedLoadingScenes += static () => App.ExtraLoading = false;
        else
            App.ExtraLoading = false;
    }

    private sealed class BattleState
    {
        public TankNetworkManager Manager { get => field ??= Host.Current.Scenes.Lasting.Add(new TankNetworkManager()); }

        public MatchEndBattleHistoryInfo? Unsent { get; set; }

        public bool CanShowFirstWithBattleResult { get; set; }

        public bool CanShowPack { get; set; }
    }
}
