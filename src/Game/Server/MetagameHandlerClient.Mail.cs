using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Mail, and reports of abusive messages.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<Email.UserEmails?> GetUserEmails() =>
        Ask<Email.UserEmails>(MetagameHandler.GetUserEmails, Hold.Profile, () => CreateUserIdMessage());

    public NetworkCoroutineTask<JsonObject?> MarkUserEmailAsRead(UniqueId emailId, bool hasAnnex) =>
        Ask<JsonObject>(MetagameHandler.MarkEmailAsRead, Hold.Profile, ("emailId", emailId), ("hasAnnex", hasAnnex));

    public NetworkCoroutineTask<ClanWarRewards?> ReceiveEmailReward(UniqueId emailId) =>
        Ask<ClanWarRewards>(MetagameHandler.ReceiveEmailReward, Hold.Profile, ("emailId", emailId));

    public NetworkCoroutineTask<bool> ReportAbuse(UniqueId offenderPublicId, AbuseReason? reason, JsonObject? metadata)
    {
        List<(string, object?)> body = [("offenderPublicId", offenderPublicId)];
        if (reason != null)
            body.Add(("reason", JsonNamingPolicy.CamelCase.ConvertName(reason.Value.ToString())));
        if (metadata != null)
            body.Add(("metadata", metadata));
        return Tell(MetagameHandler.ReportAbuse, Hold.Nothing, [.. body]);
    }
}
