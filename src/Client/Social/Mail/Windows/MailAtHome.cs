using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Asks now and then, while the player is at home, whether somebody has written.</summary>
public sealed class MailAtHome : HomeController
{
    protected override void OnFrame()
    {
        if (App.IsMetagameConnected && App.UserProfile != null && App.ScreenManager is { Count: 1 } && App.Mailbox.IsDue(Clock.SinceStart))
            App.GetUserEmails();
    }
}
