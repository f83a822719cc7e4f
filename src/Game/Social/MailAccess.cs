/*
 * Makes the host's Mailbox available as App.Mailbox.
 */
namespace Duskroll.Social;

public static class MailAccess
{
    extension(App)
    {
        public static Mailbox Mailbox => Host.Current.Get<Mailbox>();
    }
}
