/*
 * Signs in through GameRun first and then opens the start screen in the given scene.
 */
using Duskroll.Battle.Entry;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// Where the game begins.
internal sealed class StartPage : GalleryPage
{
    public override string Name => "screens/start";

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        StartScreen.Open(scene);
    }
}
