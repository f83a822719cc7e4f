/*
 * Signs in and then shows either a rewarded film from the house ads or the consent window.
 */
using Duskroll.Engine.Platform;
using Duskroll.Home;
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
        // The film is shown as soon as loading reports it; a null film would throw here. Nothing
        // happens when it ends.
        new HouseAds(scene.Host).Load(IAds.AdKind.Rewarded, "", null, static (film, _) => film!.Show(static (_, _) => { }));
    }
}

internal sealed class ConsentPage : GalleryPage
{
    public override string Name => "home/consent";

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        // Set before the window is added, so the window meets a consent that must be asked for.
        scene.Host.Get<PlatformServices>().Consent = new KeptConsent(mustAsk: true);
        scene.Add(new GDPRWindow());
    }
}
