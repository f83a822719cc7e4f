using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Asks now and then, while the player is at home, whether somebody has written; and wherever he is in the menus when his profile
/// has come anew: with it comes what he hadn't collected in time.</summary>
public sealed class MailAtHome : HomeController
{
    private bool _isExpecting;
    private int _revision;

    protected override void OnEnabled() => App.ServerSyncDone += Expect;

    protected override void OnDisabled() => App.ServerSyncDone -= Expect;

    protected override void OnFrame()
    {
        if (App.IsMetagameConnected && App.UserProfile != null && (_isExpecting || App.ScreenManager is { Count: 1 })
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
        App.Mailbox.Expect();
    }
}
