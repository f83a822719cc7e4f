/*
 * Offers the player's mail as members of App. Lists are read from the host's Mailbox, and requests
 * go to the account server through the metagame client. Loading mail and receiving a letter's
 * reward also update the mailbox once the server has answered.
 */
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Social.Mail;

public static class MailAccess
{
    extension(App)
    {
        public static Mailbox Mailbox => Host.Current.Get<Mailbox>();

        /// <summary>Messages without a gift code.</summary>
        public static IReadOnlyList<Email.UserEmail> UserEmails => App.Mailbox.UserEmails;

        public static IReadOnlyList<Email.UserEmail> UserCDKeys => App.Mailbox.UserCDKeys;

        /// <summary>Loads the player's mail into the mailbox.</summary>
        public static Task<Email.UserEmails?> GetUserEmails() =>
            Server.GetUserEmails().Then(static letters => App.Mailbox.Fill(letters?.emails ?? []));

        // Also tells the server whether the letter has an annex; the status of the cached letter
        // isn't changed here.
        public static void MarkUserEmailAsRead(Email.UserEmail letter) => Server.MarkUserEmailAsRead(letter.emailId, letter.annex != null);

        public static Task<ClanWarRewards?> ReceiveEmailReward(UniqueId emailId) =>
            Server.ReceiveEmailReward(emailId).Then(_ => App.Mailbox.MarkReceived(emailId));

        public static Task<ClanWarRewards?> ClaimInviteRewards() => Server.ClaimInviteRewards();
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
