using Duskroll.Career;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The player's mailbox.</summary>
public static class MailRoutes
{
    [Route(MetagameHandler.GetUserEmails)]
    public static Email.UserEmails GetUserEmails(Player player)
    {
        Mailer.SendDue(player);
        return new() { emails = player.Letters.FindAll(letter => IsOfUse(letter, player)) };
    }

    /// <summary>Only changes unread letters.</summary>
    [Route(MetagameHandler.MarkEmailAsRead)]
    public static void MarkEmailAsRead(Player player, UniqueId emailId)
    {
        var letter = Require(player, emailId);
        if (letter.status == Email.EMAIL_UNREAD)
            letter.status = letter.annex == null ? Email.EMAIL_READ : Email.EMAIL_AVAILABLE_REWARD;
    }

    /// <summary>A tank that the player owns by now is replaced by its price.</summary>
    [Route(MetagameHandler.ReceiveEmailReward)]
    public static ClanWarRewards ReceiveEmailReward(Player player, UniqueId emailId)
    {
        var letter = Require(player, emailId);
        if (letter is not { status: Email.EMAIL_AVAILABLE_REWARD, annex: { } gift } || !IsOfUse(letter, player))
            throw new Refusal("There is no gift in this letter any more");
        letter.status = Email.EMAIL_RECEIVED_REWARD;
        player.Grant(gift.ForWhoHas(player.Owns, player.Data.Tanks));
        return new() { rewards = player.Opened };
    }

    /// <summary>Reward for telling friends of the game, once a day.</summary>
    [Route(MetagameHandler.ClaimInviteRewards)]
    public static ClanWarRewards ClaimInviteRewards(Player player)
    {
        if (player.User.claimInviteRewardsTime > player.Now || player.Activities.inviteReward is not { } gift)
            throw new Refusal("He has had it today");
        player.User.claimInviteRewardsTime = player.Now.Date.AddDays(1);
        player.Grant(gift);
        return new() { rewards = player.Opened };
    }

    /// <summary>False when the letter's gift consists only of coins of a past season, which have expired.</summary>
    private static bool IsOfUse(Email.UserEmail letter, Player player) =>
        letter.annex is not { } gift || player.SeasonShop.HasUseFor(gift, letter.startTime);

    private static Email.UserEmail Require(Player player, UniqueId id) =>
        player.Letters.Find(letter => letter.emailId == id) ?? throw new Refusal("He has no such letter");
}
