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
    /// <summary>Delay in seconds before a loaded battle fades in.</summary>
    private const float BattleDelay = 0.4f;

    /// <summary>Seconds after which the battle is shown even without the player's tank.</summary>
    private const float MaxWaitForTank = 10;

    extension(App)
    {
        public static TankNetworkManager NetworkManager => Battles.Manager;

        /// <summary>True after a battle without a crate: the garage may then offer the rewards of a first purchase.</summary>
        public static bool CanShowFirstWithBattleResult
        {
            get => Battles.CanShowFirstWithBattleResult;
            set => Battles.CanShowFirstWithBattleResult = value;
        }

        /// <summary>True after a battle without a crate: its results may then offer a pack.</summary>
        public static bool CanShowPack
        {
            get => Battles.CanShowPack;
            set => Battles.CanShowPack = value;
        }

        /// <summary>The last battle that the player fought to its end since the game was started.</summary>
        public static FoughtBattle? LastBattle { get => Battles.LastBattle; set => Battles.LastBattle = value; }

        /// <summary>True when the player chose the next battle in the results: the search starts as soon as the menus are loaded.</summary>
        public static bool StartsNextBattle { get => Battles.StartsNextBattle; set => Battles.StartsNextBattle = value; }

        /// <summary>Mode of the player's last battle, and his squad as it was when that began.</summary>
        public static (UniqueId Mode, FriendlyBattleParty.Party? Squad) LastFight
        {
            get => Battles.LastFight;
            set => Battles.LastFight = value;
        }

        /// <summary>Raised when the battle's scene is loaded.</summary>
        public static Action<PlayData>? BattleSceneLoaded { get => Battles.SceneLoaded; set => Battles.SceneLoaded = value; }

        /// <summary>Raised when the server reports a change of the player's squad, with the message's JSON.</summary>
        public static Action<JsonObject?>? PartyUpdated { get => Battles.PartyUpdated; set => Battles.PartyUpdated = value; }

        /// <summary>Raised when a battle between two legions begins.</summary>
        public static Action<JsonObject?>? SyncBattleStart { get => Battles.SyncBattleStart; set => Battles.SyncBattleStart = value; }

        /// <summary>Raised when matchmaking has found a room.</summary>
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

        /// <summary>Raises <see cref="SyncBattleStartInSeconds"/>, once a second before a battle between two legions, and
        /// with 0 when the player isn't let in after all.</summary>
        public static void CallSyncBattleStartInSeconds(int seconds) => Battles.SyncBattleStartInSeconds.Raise(seconds);

        /// <summary>Everything that ranks and levels unlock, in the catalogue's order.</summary>
        public static IEnumerable<RankData.IUnlockable> AllRankUnlockablesDatas => Battles.Manager.AllRankUnlockablesData;

        public static IEnumerable<PlayerLevelData.IUnlockable> AllLevelUnlockablesDatas => Battles.Manager.AllLevelUnlockablesData;

        /// <summary>Replaces all open scenes with the battle scene of a play. Ends when the map is loaded, too; the player sees it as soon
        /// as his tank has spawned.</summary>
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
            // From the menus, the loading picture dissolves into the battle. From elsewhere, the screen fades to black first.
            if (isFromMenus && announcer != null)
            {
                app.ShowLoadingIndicator = true;
                yield return Wait.While(() => announcer.IsFadingIn);
                if (App.State != App.AppState.Battle)
                    yield break;
            }
            App.ExtraLoading = true;
            yield return app.LoadSceneAsync(play.PlayScene!, loaded: Loaded, fadeOut: !app.ShowLoadingIndicator);
            App.ExtraLoading = false;
            app.StartRoutine(OpenView(app));

            // The seat is already taken: a game that is closed while the map loads must be able to reconnect, too.
            void Loaded()
            {
                WaitForMap();
                Battles.SceneLoaded.Raise(play);
            }
        }
    }

    private static BattleState Battles => Host.Current.Get<BattleState>();

    private static void WaitForMap()
    {
        if (Host.Current.Scenes.Find<MapLoader>() is { } loader)
            loader.EventFinishedLoadingScenes += static () => App.ExtraLoading = false;
        else
            App.ExtraLoading = false;
    }

    /// <summary>Shows the battle once the player's tank has spawned; the camera needs it. Until then the loading picture stays.</summary>
    private static IEnumerator OpenView(App app)
    {
        var (manager, end) = (Battles.Manager, Host.Current.Clock.UnscaledTime + MaxWaitForTank);
        yield return Wait.Until(() => manager.LocalController.Exists() || manager.SpectatorMode
            || manager.ClientState.Status != ClientState.StatusType.Connected
            || App.State != App.AppState.Battle || Host.Current.Clock.UnscaledTime > end);
        Host.Current.Find<IBattleAnnouncer>()?.FinishedLoadingLevel(BattleDelay);
        yield return Wait.Seconds(BattleDelay);
        // Skipped when the player has left for another scene meanwhile.
        if (App.State != App.AppState.Battle)
            yield break;
        app.ShowLoadingIndicator = false;
        App.ScreenOverlay.FadeFromBlack();
    }

    private sealed class BattleState
    {
        public TankNetworkManager Manager { get => field ??= Host.Current.Scenes.Lasting.Add(new TankNetworkManager()); }

        public Action<PlayData>? SceneLoaded { get; set; }

        public Action<JsonObject?>? PartyUpdated { get; set; }

        public Action<JsonObject?>? SyncBattleStart { get; set; }

        public Action<MetagameHandlerClient.RoomInfo>? BattleStart { get; set; }

        public Action<int>? SyncBattleStartInSeconds { get; set; }

        public bool CanShowFirstWithBattleResult { get; set; }

        public bool CanShowPack { get; set; }

        public FoughtBattle? LastBattle { get; set; }

        public bool StartsNextBattle { get; set; }

        public (UniqueId Mode, FriendlyBattleParty.Party? Squad) LastFight { get; set; }
    }
}
