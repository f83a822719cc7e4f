using System.Collections;
using Duskroll.Core.Assets;

namespace Duskroll.Shell;

/// The application object: it lives as long as the run, and is the way from everywhere to all that does.
public sealed partial class App : AppBase<App>
{
    /// What it is made from. The managers that a run can't do without sit on the same object.
    internal static readonly Template Template = new(typeof(App).FullName!, static () => new App { Components = { new AssetManager() } }.Object);

    private readonly Loading _loading = new() { Active = false };

    private App() => LoadingIndicator = _loading.Object;

    /// The current host's application object, made when somebody first asks for it.
    public static new App Instance => AppBase<App>.Instance ?? throw new InvalidOperationException("This run is over");

    /// Shows the game's name at once, then signs the player in and opens the menus.
    public static void StartUp() => Instance.StartRoutine(Instance.Begin());

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(_musicOnce);
        SetUpLocalizationLanguage();
        AppDateTime.Initialize();
    }

    protected override void OnFrame() => _userProfile?.Update();

    private IEnumerator Begin()
    {
        ShowLoadingIndicator = true;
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
            ShowLoadingIndicator = false;
            StartFaults.TellBroken(e);
            yield break;
        }
        PlayMenusMusic();
        LoadSceneAsync(new SceneAssetId(MenusScene, 0), loaded: StartFaults.TellWhatIsNotKept, fadeIn: true);
    }
}
