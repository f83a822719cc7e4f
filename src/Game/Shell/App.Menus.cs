using Duskroll.Battle.Entry;

namespace Duskroll.Shell;

public sealed partial class App
{
    private const string MenusScene = "Menus";

    private bool _userKicked;

    /// The server put this player out.
    public static bool UserKicked
    {
        get => Instance._userKicked;
        set => Instance._userKicked = value;
    }

    /// Leaves the battle for the menus. A run without menus offers another battle instead.
    public static void GoToMenus(MenusScreen screen, bool forceResync)
    {
        var scenes = Host.Current.Scenes;
        AfterBattleScene.Register(scenes);
        scenes.Load(scenes.Knows(MenusScene) ? MenusScene : AfterBattleScene.Name);
    }

    /// Where players go who have no account yet.
    public static void GoToConnectionRequired() => GoToMenus(MenusScreen.Garage, false);
}
