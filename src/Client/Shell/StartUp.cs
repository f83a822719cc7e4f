using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Social.Linking;
using Duskroll.Tracking;

namespace Duskroll.Shell;

/// <summary>The way from the first picture to the menus.</summary>
public static class StartUp
{
    private const float ReachabilityInterval = 5;

    /// <summary>So long the game's sign is seen before the first battle.</summary>
    private const float SignTime = 2;

    /// <summary>Shows the game's sign at once, then signs the player in and opens the menus.</summary>
    public static void Run()
    {
        var (host, app) = (Host.Current, App.Instance);
        var loading = new Loading();
        host.Put<IBattleAnnouncer>(loading);
        loading.Attend(app);
        App.State = App.GetAppStateForSceneName(host.Scenes.Current.Name);
        var screens = StatusScreens.Make(host.Scenes.Lasting);
        screens.Connecting = 1;
        app.StartRoutine(Begin(screens));
    }

    private static IEnumerator Begin(StatusScreens screens)
    {
        // The first frame draws it; all that takes its time comes after that.
        yield return null;
        yield return null;
        ProxyObserver.Initialize();
        try
        {
            GameRun.KnowContent();
        }
        catch (Exception e)
        {
            Log.Error("The game can't begin", e);
            screens.Connecting = 0;
            StartFaults.TellBroken(e);
            yield break;
        }
        AssetManager.AssetsDataLoaded += Analytics.OnAssetsDataLoaded;
        AssetManager.AssetsDataLoadError += Analytics.OnAssetsDataLoadError;
        AssetManager.AssetBundleLoaded += Analytics.OnAssetBundleLoaded;
        AssetManager.AssetBundleDownloadError += Analytics.OnAssetBundleLoadError;
        Analytics.SetTADynamicSuperProperties();
        ABTest.Initialize();
        GDPRHelper.Initialize();
        App.PlayMenusMusic();
        AssetManager.AllowBackgroundDownloads = false;
        AssetManager.QueueBackgroundDownload(GameData.Current.Tanks.SelectMany(tank => tank.AssetsToDownload));
        AssetManager.QueueBackgroundDownload(GameData.Current.Plays.Select(play => play.SceneToDownload));

        var keeper = ConnectionKeeper.Make(screens);
        AccountPlatformLoader.Load();
        yield return AwaitServers(screens);
        // Only now it is known whose session it is.
        Analytics.SendDeviceActiviateThinkingLogEvent(App.ServerTime);
        Analytics.StartSession();
        App.SessionStarted += Analytics.StartSession;
        App.Instance.StartRoutine(CheckInternetReachability());
        // Who can't be kept is a newcomer each time, and should know that before he fights.
        yield return StartFaults.TellWhatIsNotKept(screens);
        if (Host.Current.Has<UserFolder>())
            App.Instance.StartRoutine(StartFaults.WatchDisk(Host.Current.Get<UserFolder>()));
        if (App.UserGUID == UniqueId.Empty)
        {
            yield return StartOfflineTutorial();
            screens.Connecting = 0;
            yield break;
        }
        yield return keeper.ClientConnectTask();
        AssetManager.AllowBackgroundDownloads = true;
    }

    /// <summary>The servers of this machine start beside the game. What keeps them from it is told.</summary>
    private static IEnumerator AwaitServers(StatusScreens screens)
    {
        for (ServerFault? told = null; !App.HasEnv;)
        {
            if (App.ServerFault is { } fault && fault != told)
            {
                told = fault;
                screens.ConnectionError = true;
                screens.TellNextTry(fault.NextTry);
            }
            yield return null;
        }
        screens.ConnectionError = false;
    }

    /// <summary>Who has never been here fights first. The account comes afterwards.</summary>
    private static IEnumerator StartOfflineTutorial()
    {
        yield return Wait.Seconds(SignTime);
        var data = GameData.Current;
        App.UserProfile = new LocalProfile(data.Balance, UniqueId.Empty, UniqueId.Empty, UniqueId.Empty, default)
        {
            Nickname = PlayerName.Placeholder,
            CountryFlag = data.Flags[0],
            League = data.Leagues[0],
            EquippedTank = data.Tanks.First(tank => tank is { Tier: 1, RequiresPremium: false }).CreateItem(),
            EquippedAmmoDatas = [data.StandardAmmo?.CreateItem()],
        };
        App.GoToOnboardingBattle();
        yield return Wait.Until(() => App.Instance.ShowLoadingIndicator);
    }

    private static IEnumerator CheckInternetReachability()
    {
        for (Reachability? told = null; ;)
        {
            var device = Host.Current.Get<Device>();
            if (device.Reachability is var now && now != told)
                Analytics.SetInternetReachability((told = now).Value);
            yield return Wait.Seconds(ReachabilityInterval);
        }
    }
}
