/*
 * Shows the mailbox with several letters, with one overfull letter and with none, and the
 * invitation window. MailboxPage.Open fills App.Mailbox from Letters, opens the window and then
 * clicks a row; the derived mailbox pages replace only the name and Letters. Make builds a letter
 * from localized texts, so the pages follow the chosen language.
 */
using Duskroll.Core.Languages;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Gallery.Widgets;
using Duskroll.Gallery.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Mail;
using Duskroll.Social.Mail.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Social;

/// <summary>Mails of all kinds; the second one is open.</summary>
internal class MailboxPage : WindowPage
{
    public override string Name => "screens/mail";

    public override float ShotAfter => 2;

    public override Type Window => typeof(MailPopUp);

    /// <summary>
    /// Builds new letters with new ids on every read, so Open reads it once. They run from newest
    /// to oldest, 0 to 22 days ago.
    /// </summary>
    protected virtual Email.UserEmail[] Letters =>
    [
        Make("waited", 0, 1, new()
        {
            chests = [App.Chests.First(static chest => chest.Name == "War Silver Crate").UniqueId], hardCurrency = 10,
            powerUpCards =
            {
                [App.UserProfileData.PowerUpCards[0].UniqueId] = new() { id = App.UserProfileData.PowerUpCards[0].UniqueId, amount = 2 },
            },
        }),
        Make("old-harbour", 0, 0),
        Make("code", 1, 0),
        Make("restored", 3, 3, new() { hardCurrency = 5 }),
        Make("welcome", 22, 3, new() { hardCurrency = 10 }),
    ];

    protected override void Open(ScreenManager manager)
    {
        // The switch and the letters are set before the window opens, so it is built with both in
        // place.
        App.ActivityData.cdkeyEnabled = true;
        App.Mailbox.Fill(Letters);
        MailPopUp.Open();
        // Waits half a second for the rows to exist, then opens the first one with a reward to
        // collect, wherever it stands. With an empty mailbox nothing is found and nothing is
        // clicked.
        manager.After(0.5f, () => manager.Object.GetAllBelow<EmailItem>().Find(static row => row.IsAvailableReward)?.Click());
    }

    /// <summary>
    /// The name selects two texts, letters.{name} and letters.{name}-body. Each body is given the
    /// same two arguments, whether or not its text uses them.
    /// </summary>
    protected static Email.UserEmail Make(string name, int daysAgo, int status, Email.Annex? gift = null) => new()
    {
        emailId = UniqueId.Generate(), title = new LocalizationKey($"letters.{name}").GetLocalized(),
        startTime = App.ServerTime.AddDays(-daysAgo), status = status, annex = gift,
        body = new LocalizationKey($"letters.{name}-body").GetLocalized("42", "18:05"),
    };
}

/// <summary>A letter with more things than there is room for.</summary>
internal sealed class FullLetterPage : MailboxPage
{
    public override string Name => "screens/mail-full";

    protected override Email.UserEmail[] Letters => [Make("waited", 0, 1, BundlesPage.MakeBundle())];
}

internal sealed class EmptyMailboxPage : MailboxPage
{
    public override string Name => "screens/mail-empty";

    protected override Email.UserEmail[] Letters => [];
}

internal sealed class InvitePage : WindowPage<InviteNewPopUp>
{
    /// <summary>
    /// The reward reaches the window through App.ActivityData, which is why the window parameter
    /// isn't used.
    /// </summary>
    protected override void Fill(InviteNewPopUp window) => App.ActivityData.inviteReward = new() { energy = 2, techTreePoints = 5 };
}
