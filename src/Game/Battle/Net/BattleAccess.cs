using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Battle.Maps;
using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Battle.Net;

public static class BattleAccess
{
    /// <summary>Seconds for the tanks to get ready before the view opens.</summary>
    private const float BattleDelay = 0.4f;

    /// <summary>A room that needs longer to send the player's tank is not waited for with closed eyes.</summary>
    private const float LongestWaitForTank = 10;

    extension(App)
    {
        /// <summary>The one manager of this run's battles.</summary>
        public static TankNetworkManager NetworkManager => Battles.Manager;

        /// <summary>The result of an offline battle that the account server has not heard of; the next connection tells it.</summary>
        public static MatchEndBattleHistoryInfo? UnsentOfflineMatch => Battles.Unsent;

        /// <summary>After a battle without a chest the garage may offer the rewards of a first purchase.</summary>
        public static bool CanShowFirstWithBattleResult
        {
            get => Battles.CanShowFirstWithBattleResult;
            set => Battles.CanShowFirstWithBattleResult = value;
        }

        /// <summary>After a battle without a chest its results may offer a pack.</summary>
        public static bool CanShowPack
        {
            get => Battles.CanShowPack;
            set => Battles.CanShowPack = value;
        }

        /// <summary>The latest battle that the player fought to its end in this run.</summary>
        public static FoughtBattle? LastBattle { get => Battles.LastBattle; set => Battles.LastBattle = value; }

        /// <summary>The player wants his next battle as soon as the menus are there.</summary>
        public static bool GoesOnFighting { get => Battles.GoesOnFighting; set => Battles.GoesOnFighting = value; }

        /// <summary>What he fought last, and the squad that he went there with, as it was then.</summary>
        public static (UniqueId Mode, FriendlyBattleParty.Party? Squad) LastFight
        {
            get => Battles.LastFight;
            set => Battles.LastFight = value;
        }

        /// <summary>The battle's scene is there.</summary>
        public static Action<PlayData>? BattleSceneLoaded { get => Battles.SceneLoaded; set => Battles.SceneLoaded = value; }

        /// <summary>The server tells something of the player's party, as it stands in the push.</summary>
        public static Action<JsonObject?>? PartyUpdated { get => Battles.PartyUpdated; set => Battles.PartyUpdated = value; }

        /// <summary>The clans' common battle begins.</summary>
        public static Action<JsonObject?>? SyncBattleStart { get => Battles.SyncBattleStart; set => Battles.SyncBattleStart = value; }

        /// <summary>The room that was asked for is there.</summary>
        public static Action<MetagameHandlerClient.RoomInfo>? BattleStart
        {
            get => Battles.BattleStart;
            set => Battles.BattleStart = value;
        }

        public static Action<int>? SyncBattleStartInSeconds
        {
            get => Battles.SyncBattleStartInSeconds;
            set => Battles.SyncBattleStartInSeconds = value;
        }

        /// <summary>Told once a second while the clans' common battle comes nearer.</summary>
        public static void CallSyncBattleStartInSeconds(int seconds) => Battles.SyncBattleStartInSeconds.Raise(seconds);

        /// <summary>All that ranks and levels unlock, in the catalogue's order.</summary>
        public static IEnumerable<RankData.IUnlockable> AllRankUnlockablesDatas => Battles.Manager.AllRankUnlockablesData;

        public static IEnumerable<PlayerLevelData.IUnlockable> AllLevelUnlockablesDatas => Battles.Manager.AllLevelUnlockablesData;

        /// <summary>Puts the battle scene of a play in the place of all that are open. It is over when the map is there, too; the player
        /// sees it as soon as his tank stands there.</summary>
        public static IEnumerator GoToBattle(PlayData play)
        {
            var app = App.Instance;
            yield return Wait.While(() => app.ChangingScene);
            AssetManager.AllowBackgroundDownloads = false;
            var isFromMenus = App.State == App.AppState.Menus;
            App.State = App.AppState.Battle;
            App.PlayBattleIntoMusic();
            var (announcer, map) = (Host.Current.Find<IBattleAnnouncer>(), Battles.Manager.Map ?? play.MapSceneData);
            BattleMaps.PaintAhead(map);
            announcer?.ShowBattle(play, map);
            // The menus end with a picture of the map, which goes over into this one. Elsewhere the view turns black first.
            if (isFromMenus && announcer != null)
            {
                app.ShowLoadingIndicator = true;
                yield return Wait.While(() => announcer.IsComing);
                if (App.State != App.AppState.Battle)
                    yield break;
            }
            App.ExtraLoading = true;
            yield return app.LoadSceneAsync(play.PlayScene!, loaded: Loaded, fadeOut: !app.ShowLoadingIndicator);
            App.ExtraLoading = false;
            app.StartRoutine(OpenView(app));

            // The player has his seat already: a game that is closed while the map is on its way must find back, too.
            void Loaded()
            {
                WaitForMap();
                Battles.SceneLoaded.Raise(play);
            }
        }

        /// <summary>Keeps the result until the next connection.</summary>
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

    /// <summary>Without a tank there is nothing to look from: until the room has sent it, the way there is what the player sees.</summary>
    private static IEnumerator OpenView(App app)
    {
        var (manager, end) = (Battles.Manager, Host.Current.Clock.UnscaledTime + LongestWaitForTank);
        yield return Wait.Until(() => manager.LocalController.Exists() || manager.SpectatorMode
            || manager.ClientState.Status != ClientState.StatusType.Connected
            || App.State != App.AppState.Battle || Host.Current.Clock.UnscaledTime > end);
        Host.Current.Find<IBattleAnnouncer>()?.FinishedLoadingLevel(BattleDelay);
        yield return Wait.Seconds(BattleDelay);
        // Who is on the way elsewhere sees that instead.
        if (App.State != App.AppState.Battle)
            yield break;
        app.ShowLoadingIndicator = false;
        App.ScreenOverlay.FadeFromBlack();
    }

    private sealed class BattleState
    {
        public TankNetworkManager Manager { get => field ??= Host.Current.Scenes.Lasting.Add(new TankNetworkManager()); }

        public MatchEndBattleHistoryInfo? Unsent { get; set; }

        public Action<PlayData>? SceneLoaded { get; set; }

        public Action<JsonObject?>? PartyUpdated { get; set; }

        public Action<JsonObject?>? SyncBattleStart { get; set; }

        public Action<MetagameHandlerClient.RoomInfo>? BattleStart { get; set; }

        public Action<int>? SyncBattleStartInSeconds { get; set; }

        public bool CanShowFirstWithBattleResult { get; set; }

        public bool CanShowPack { get; set; }

        public FoughtBattle? LastBattle { get; set; }

        public bool GoesOnFighting { get; set; }

        public (UniqueId Mode, FriendlyBattleParty.Party? Squad) LastFight { get; set; }
    }
}
