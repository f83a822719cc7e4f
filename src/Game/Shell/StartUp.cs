using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Core.Assets;

namespace Duskroll.Shell;

/// The way from the first picture to the menus.
public static class StartUp
{
    /// Shows the game's name at once, then signs the player in and opens the menus.
    public static void Run()
    {
        var loading = new Loading();
        Host.Current.Put<IBattleAnnouncer>(loading);
        App.Instance.LoadingIndicator = loading.Object;
        App.Instance.StartRoutine(Begin());
    }

    private static IEnumerator Begin()
    {
        App.Instance.ShowLoadingIndicator = true;
        // The first frame draws it; all that takes its time comes after that.
        yield return null;
        yield return null;
        ProxyObserver.Initialize();
        try
        {
            GameRun.SignIn();
        }
        catch (Exception e)
        {
            Log.Error("The game can't begin", e);
            App.Instance.ShowLoadingIndicator = false;
            StartFaults.TellBroken(e);
            yield break;
        }
        App.PlayMenusMusic();
        App.Instance.LoadSceneAsync(new SceneAssetId(App.MenusScene, 0), loaded: StartFaults.TellWhatIsNotKept, fadeIn: true);
    }
}
