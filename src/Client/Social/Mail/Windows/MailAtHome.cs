using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Polls for new letters while the home screen is open. Also fetches them after each synchronisation, since the server sends
/// expired rewards as letters.</summary>
public sealed class MailAtHome : HomeController
{
    private bool _isExpecting;
    private int _revision;

    protected override void OnEnabled() => App.ServerSyncDone += Expect;

    protected override void OnDisabled() => App.ServerSyncDone -= Expect;

    protected override void OnFrame()
    {
        if (App.IsMetagameConnected && !App.IsSettling && App.UserProfile != null && (_isExpecting || App.ScreenManager is { Count: 1 })
            && App.Mailbox.IsDue(Clock.SinceStart))
        {
            _isExpecting = false;
            App.GetUserEmails();
        }
        if (_revision == App.Mailbox.Revision)
            return;
        _revision = App.Mailbox.Revision;
        foreach (var title in App.Mailbox.TakeLeftovers())
            App.GameEvents?.LeftoversCame(title);
    }

    private void Expect()
    {
        _isExpecting = true;
        App.Mailbox.AllowRefresh();
    }
}
