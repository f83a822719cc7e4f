/*
 * Puts the way into the mailbox on the home screen's left edge, with the waiting letters as its
 * count.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Mail.Windows;

[HomePart(HomeEdge.Left, 30)]
public sealed class MailButton() : HomeButton("mail", Texts.Mail)
{
    protected override void Open(ScreenManager menus) => MailPopUp.Open();

    protected override void Refresh(LocalProfile profile) => Alert.Count = App.Mailbox.Waiting;
}
