/*
 * Shows the captcha window against a local HTTP host. The host draws a new picture for each
 * request, seeded from the tick count, and the window gets its address from CaptchaUrl. Every
 * answer is refused after one second, which makes the window retry.
 */
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Http;
using Duskroll.Players.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

public sealed class CaptchaPage : WindowPage
{
    public override string Name => "windows/captcha";

    public override Type Window => typeof(CaptchaWindow);

    protected override void Open(ScreenManager manager)
    {
        // An HttpHost that is already in place is reused instead of putting in a second one.
        if (!manager.Host.Has<HttpHost>())
            manager.Host.Put(new HttpHost(TimeProvider.System));
        var http = manager.Host.Get<HttpHost>();
        http.Map(
            "captcha",
            async (context, _) => await context.Response.Body.WriteAsync(new CaptchaPicture(new((ulong)Environment.TickCount64)).Png));
        // Declared apart from its initializer because the VerifyAction lambda refers to the
        // variable.
        CaptchaWindow window = null!;
        window = new CaptchaWindow
        {
            CaptchaUrl = () => http.Address + "captcha",
            VerifyAction = _ => new CoroutineTask(manager, Refuse()).OnFinished(_ => window.Retry()),
            DestroyOnDismiss = true,
        };
        manager.AppendWindow(window);
        // The picture arrives over the network, in real time.
        manager.After(0.02f, () => manager.Host.WaitForWork(TimeSpan.FromSeconds(1)));

        static System.Collections.IEnumerator Refuse()
        {
            yield return Wait.Seconds(1);
        }
    }
}
