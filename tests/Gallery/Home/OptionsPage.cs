/*
 * Opens the options window once the environment, the cdkeyEnabled flag and a haptics service are
 * in place, all of which are set before OpenOptions is called.
 */
using Duskroll.Engine.Platform;
using Duskroll.Events;
using Duskroll.Gallery.Windows;
using Duskroll.Home;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Gallery.Home;

/// <summary>On a device that can vibrate, with all options that a server can enable.</summary>
internal sealed class OptionsPage : WindowPage
{
    public override string Name => "screens/options";

    public override float ShotAfter => 2.5f;

    public override Type Window => typeof(OptionsWindow);

    protected override void Open(ScreenManager manager)
    {
        App.UseEnvironment(new AppEnvironment());
        App.ActivityData.cdkeyEnabled = true;
        manager.OpenOptions();
    }

    public override void Make(Scene scene)
    {
        // Has to precede the base call, which leads to Open. Play may stay empty, since the page
        // needs the service only to be present.
        scene.Host.Get<PlatformServices>().Haptics = new NoHaptics();
        base.Make(scene);
    }

    private sealed class NoHaptics : IHaptics
    {
        public void Play(IHaptics.Pulse pulse)
        {
        }
    }
}
