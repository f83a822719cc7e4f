using System.Collections;
using Duskroll.Core.Assets;

namespace Duskroll.Core;

// The application's state, and the changes between scenes.
public sealed partial class App
{
    /// <summary>The first scene of every run.</summary>
    public const string MainScene = "Start";

    public const string MenusScene = "Menus";

    /// <summary>The scene in which a player without an account waits for one after the first battle.</summary>
    public const string ConnectionScene = "Connection";

    private Action<MenusScreen>? _menusLoaded;
    private Action? _serverSyncDone;
    private AppState _state;

    /// <summary>Raised when the menus have loaded, with the screen that they show first.</summary>
    public static event Action<MenusScreen> MenusLoaded
    {
        add => Instance._menusLoaded += value;
        remove
        {
            if (IsValid)
                Instance._menusLoaded -= value;
        }
    }

    /// <summary>Raised when the run is connected and the profile was loaded from the server, so that views can refresh.</summary>
    public static event Action ServerSyncDone
    {
        add => Instance._serverSyncDone += value;
        remove
        {
            if (IsValid)
                Instance._serverSyncDone -= value;
        }
    }

    public enum AppState
    {
        None = 0,
        Main = 1,
        Menus = 2,
        Battle = 3,

        /// <summary>Between the first battle and the creation of the account.</summary>
        FirstConnection = 4,

        Scene = 5,
    }

    /// <summary>Result of an attempt to sign in.</summary>
    public enum ConnectionState
    {
        UpdateNeeded = 0,
        InternetUnreachable = 1,
        Connected = 2,
        Maintenance = 3,
        Banned = 4,
    }

    /// <summary>Why the server disconnected the player.</summary>
    public enum KickReason
    {
        Kick = 0,
        MultipleConnection = 1,
    }

    /// <summary>The first screen of the menus.</summary>
    public enum MenusScreen
    {
        Upgrades = 0,
        Duroz = 1,
        Garage = 2,
        PremiumStore = 3,
        SubscriptionStore = 4,
        TournamentScreen = 5,
        PiggyBank = 6,
        HardCurrencyStore = 7,
        ChestStore = 8,
    }

    public static AppState State { get => Instance._state; internal set => Instance._state = value; }

    /// <summary>Every scene without a constant of its own here is a battle.</summary>
    public static AppState GetAppStateForSceneName(string sceneName) => sceneName switch
    {
        MenusScene => AppState.Menus,
        MainScene => AppState.Main,
        ConnectionScene => AppState.Scene,
        _ => AppState.Battle,
    };

    /// <summary>Loads the menus, unless another scene change is in progress. The profile is reloaded when the connection was lost
    /// meanwhile, or when <paramref name="forceResync"/> is set.</summary>
    public static void GoToMenus(MenusScreen screen, bool forceResync)
    {
        if (Instance.ChangingScene)
            return;
        PlayMenusMusic();
        Instance.GoToMenusInternal(fadeOut: true, screen, forceResync);
    }

    /// <summary>Loads the scene that waits for a connection, for players without an account.</summary>
    public static void GoToConnectionRequired()
    {
        PlayMenusMusic();
        if (Instance.ChangingScene)
            return;
        State = AppState.FirstConnection;
        Instance.LoadSceneAsync(new SceneAssetId(ConnectionScene, 0), fadeOut: true, fadeIn: true);
    }

    /// <summary>Raises <see cref="ServerSyncDone"/>.</summary>
    internal static void NotifyServerSyncDone() => Instance._serverSyncDone.Raise();

    internal Routine GoToMenusInternal(bool fadeOut, MenusScreen screen, bool forceResync)
    {
        var results = State == AppState.Battle ? ConnectionKeeper?.FetchResults() : null;
        State = AppState.Menus;
        return StartRoutine(OpenMenus(fadeOut, screen, forceResync, results));
    }

    private IEnumerator OpenMenus(bool fadeOut, MenusScreen screen, bool forceResync, IEnumerator? results)
    {
        // The loading picture fades in while the scene behind it turns black.
        if (fadeOut)
            ShowLoadingIndicator = true;
        yield return LoadSceneAsync(
            new SceneAssetId(MenusScene, 0), loaded: ChooseScreen, fadeOut: fadeOut, fadeIn: true, prepare: results);
        _menusLoaded.Raise(screen);
        if (forceResync || ConnectionKeeper is { IsConnected: false })
            ResyncServer();
        AssetManager.AllowBackgroundDownloads = true;

        void ChooseScreen()
        {
            if (Host.Scenes.Find<IMenus>() is { } menus)
                menus.AwakeScreen = screen;
        }
    }
}
