using Duskroll.Gallery.Windows;
using Duskroll.Home;
using Duskroll.Shell;

namespace Duskroll.Gallery.Home;

/// What a player sees who comes back.
internal sealed class HomePage : GalleryPage
{
    public override string Name => "screens/home";

    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        Veteran.SignIn();
        MilitaryOrderPage.Prepare();
        GarageHome.Open(scene);
    }
}

/// The same for somebody who has just come.
internal sealed class NewcomersHomePage : GalleryPage
{
    public override string Name => "screens/home-newcomer";

    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        GarageHome.Open(scene);
    }
}
