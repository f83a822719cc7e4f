using System.Collections;
using Duskroll.Core.Assets;

namespace Duskroll.Core;

// Where the application is, and how it gets elsewhere.
public sealed partial class App
{
    /// <summary>Where every run begins.</summary>
    public const string MainScene = "Start";

    public const string MenusScene = "Menus";

    /// <summary>Where players wait for their account after the first battle.</summary>
    public const string ConnectionScene = "Connection";

    private Action<MenusScreen>? _menusLoaded;
    private Action? _serverSyncDone;
    private AppState _state;

    /// <summary>The menus are there, and this is what they show first.</summary>
    public static event Action<MenusScreen> MenusLoaded
    {
        add => Instance._menusLoaded += value;
        remove
        {
            if (IsValid)
                Instance._menusLoaded -= value;
        }
    }

    /// <summary>The run is connected, and its profile is the server's: what shows some of it shows it anew.</summary>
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

        /// <summary>On the way from the first battle to the account.</summary>
        FirstConnection = 4,

        Scene = 5,
    }

    /// <summary>How an attempt to sign in ended.</summary>
    public enum ConnectionState
    {
        UpdateNeeded = 0,
        InternetUnreachable = 1,
        Connected = 2,
        Maintenance = 3,
        Banned = 4,
    }

    /// <summary>Why the server put the player out.</summary>
    public enum KickReason
    {
        Kick = 0,
        MultipleConnection = 1,
    }

    /// <summary>What the menus show first.</summary>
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

    /// <summary>A scene that has no name of its own here is a battle's.</summary>
    public static AppState GetAppStateForSceneName(string sceneName) => sceneName switch
    {
        MenusScene => AppState.Menus,
        MainScene => AppState.Main,
        ConnectionScene => AppState.Scene,
        _ => AppState.Battle,
    };

    /// <summary>Leaves what there is for the menus, unless the way elsewhere has begun. The profile is fetched anew when the line to
    /// the server was lost meanwhile, or when that is asked for.</summary>
    public static void GoToMenus(MenusScreen screen, bool forceResync)
    {
        if (Instance.ChangingScene)
            return;
        PlayMenusMusic();
        Instance.GoToMenusInternal(fadeOut: true, screen, forceResync);
    }

    /// <summary>Where players go who have no account yet.</summary>
    public static void GoToConnectionRequired()
    {
        PlayMenusMusic();
        if (Instance.ChangingScene)
            return;
        State = AppState.FirstConnection;
        Instance.LoadSceneAsync(new SceneAssetId(ConnectionScene, 0), fadeOut: true, fadeIn: true);
    }

    /// <summary>Tells everybody that the profile has come from the server.</summary>
    internal static void NotifyServerSyncDone() => Instance._serverSyncDone.Raise();

    internal Routine GoToMenusInternal(bool fadeOut, MenusScreen screen, bool forceResync)
    {
        var results = State == AppState.Battle ? ConnectionKeeper?.FetchResults() : null;
        State = AppState.Menus;
        return StartRoutine(OpenMenus(fadeOut, screen, forceResync, results));
    }

    private IEnumerator OpenMenus(bool fadeOut, MenusScreen screen, bool forceResync, IEnumerator? results)
    {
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
