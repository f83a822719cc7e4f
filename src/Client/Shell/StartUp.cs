using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Onboarding;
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

/// <summary>The start of the game, from the first frame to the menus.</summary>
public static class StartUp
{
    private const float ReachabilityInterval = 5;

    /// <summary>Seconds for which the title picture is shown before the first battle.</summary>
    private const float SignTime = 2;

    /// <summary>Shows the title picture, signs the player in and opens the menus.</summary>
    public static void Run()
    {
        var (host, app) = (Host.Current, App.Instance);
        var loading = new Loading();
        host.Put<IBattleAnnouncer>(loading);
        loading.AttachTo(app);
        App.State = App.GetAppStateForSceneName(host.Scenes.Current.Name);
        var screens = StatusScreens.Make(host.Scenes.Lasting);
        screens.Connecting = 1;
        app.StartRoutine(Begin(screens));
    }

    private static IEnumerator Begin(StatusScreens screens)
    {
        // Draws the first frame before the slow work.
        yield return null;
        yield return null;
        ProxyObserver.Initialize();
        try
        {
            GameRun.RegisterContent();
        }
        catch (Exception e)
        {
            Log.Error("Starting the game failed", e);
            screens.Connecting = 0;
            StartFaults.ShowStartFailure(e);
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
        yield return WaitForServers(screens);
        // The session needs the player's id.
        Analytics.SendDeviceActiviateThinkingLogEvent(App.ServerTime);
        Analytics.StartSession();
        App.SessionStarted += Analytics.StartSession;
        App.Instance.StartRoutine(CheckInternetReachability());
        // Without a user folder every start creates a new player, who should know that before the first battle.
        yield return StartFaults.WarnAboutUnsavedProgress(screens);
        if (Host.Current.Has<UserFolder>())
            App.Instance.StartRoutine(StartFaults.WatchDisk(Host.Current.Get<UserFolder>()));
        if (App.UserGUID == UniqueId.Empty)
        {
            yield return WelcomeNewcomer();
            screens.Connecting = 0;
            yield break;
        }
        yield return keeper.ClientConnectTask();
        AssetManager.AllowBackgroundDownloads = true;
    }

    /// <summary>Waits until the local servers have started, and shows what keeps them from it.</summary>
    private static IEnumerator WaitForServers(StatusScreens screens)
    {
        for (ServerFault? told = null; !App.HasEnv;)
        {
            if (App.ServerFault is { } fault && fault != told)
            {
                told = fault;
                screens.ConnectionError = true;
                screens.ShowNextRetry(fault.NextTry);
            }
            yield return null;
        }
        screens.ConnectionError = false;
    }

    /// <summary>New players begin with a battle; the account is created afterwards. A player who had won it when he closed the game gets
    /// the account at once.</summary>
    private static IEnumerator WelcomeNewcomer()
    {
        yield return Wait.Seconds(SignTime);
        var data = GameData.Current;
        App.UserProfile = new LocalProfile(data.Balance, UniqueId.Empty, UniqueId.Empty, UniqueId.Empty, default)
        {
            Nickname = PlayerName.Placeholder,
            CountryFlag = data.Flags[0],
            League = data.Leagues[0],
            EquippedTank = data.FirstTank.CreateItem(),
            EquippedAmmoDatas = [data.StandardAmmo?.CreateItem()],
        };
        if (OnboardingProgress.IsWon)
        {
            (App.UserProfile!.TutorialDone, App.UserProfile!.BattleTutorialDone) = (true, true);
            App.GoToConnectionRequired();
            yield return Wait.While(() => App.Instance.ChangingScene);
            yield break;
        }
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
