using Duskroll.Shell;

namespace Duskroll.Gallery.Shell;

/// <summary>The transition from the first battle to the garage.</summary>
internal sealed class WayHomePage : GalleryPage
{
    public override string Name => "scenes/way-home";

    public override float ShotAfter => 1.5f;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        StatusScreens.Make(scene);
        ConnectionRequiredWindow.Open(scene);
    }
}
