using Duskroll.Engine.Platform;
using Duskroll.Services.Windows;
using Duskroll.Shell;

namespace Duskroll.Gallery.Home;

internal sealed class VideoPage : GalleryPage
{
    public override string Name => "home/video";

    public override float ShotAfter => 6;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        new HouseAds(scene.Host).Show(IAds.AdKind.Rewarded, static _ => { });
    }
}
