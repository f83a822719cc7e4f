/*
 * Loads the player's mail, marks it as read and claims the rewards of a mail or of invitations.
 * The requests take the profile's lock, so they run one after another; a refusal gives null and
 * doesn't reload the profile.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Mail and invitations.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<Email.UserEmails?> GetUserEmails() =>
        Ask<Email.UserEmails>(MetagameHandler.GetUserEmails, Hold.Profile, () => CreateUserIdMessage());

    public NetworkCoroutineTask<JsonObject?> MarkUserEmailAsRead(UniqueId emailId, bool hasAnnex) =>
        Ask<JsonObject>(MetagameHandler.MarkEmailAsRead, Hold.Profile, ("emailId", emailId), ("hasAnnex", hasAnnex));

    /// <summary>
    /// Hold.Profile alone isn't counted as a change, so GetLatestUserProfile doesn't wait for this
    /// claim.
    /// </summary>
    public NetworkCoroutineTask<ClanWarRewards?> ReceiveEmailReward(UniqueId emailId) =>
        Ask<ClanWarRewards>(MetagameHandler.ReceiveEmailReward, Hold.Profile, ("emailId", emailId));

    public NetworkCoroutineTask<ClanWarRewards?> ClaimInviteRewards() =>
        Ask<ClanWarRewards>(MetagameHandler.ClaimInviteRewards, Hold.Profile);
}
