using Duskroll.Core.Assets;

namespace Duskroll.Core;

public sealed partial class App
{
    public const string MenusScene = "Menus";

    /// Leaves the battle for the menus, unless the way elsewhere has begun.
    public static void GoToMenus(MenusScreen screen, bool forceResync)
    {
        if (Instance.ChangingScene)
            return;
        PlayMenusMusic();
        Instance.LoadSceneAsync(new SceneAssetId(MenusScene, 0), fadeOut: true, fadeIn: true);
    }

    /// Where players go who have no account yet.
    public static void GoToConnectionRequired() => GoToMenus(MenusScreen.Garage, false);
}
