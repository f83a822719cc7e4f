using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// Letters to the player, some with a gift.
public static class MailRoutes
{
    [Route(MetagameHandler.GetUserEmails)]
    public static Email.UserEmails GetUserEmails(Player player) => new() { emails = player.Letters };

    /// Read is read: it never goes back.
    [Route(MetagameHandler.MarkEmailAsRead)]
    public static void MarkEmailAsRead(Player player, UniqueId emailId)
    {
        var letter = Require(player, emailId);
        if (letter.status == Email.EMAIL_UNREAD)
            letter.status = letter.annex == null ? Email.EMAIL_READ : Email.EMAIL_AVAILABLE_REWARD;
    }

    [Route(MetagameHandler.ReceiveEmailReward)]
    public static ClanWarRewards ReceiveEmailReward(Player player, UniqueId emailId)
    {
        var letter = Require(player, emailId);
        if (letter is not { status: Email.EMAIL_AVAILABLE_REWARD, annex: { } gift })
            throw new Refusal("There is no gift in this letter any more");
        letter.status = Email.EMAIL_RECEIVED_REWARD;
        player.Grant(gift);
        return new() { rewards = player.Opened };
    }

    private static Email.UserEmail Require(Player player, UniqueId id) =>
        player.Letters.Find(letter => letter.emailId == id) ?? throw new Refusal("He has no such letter");
}
