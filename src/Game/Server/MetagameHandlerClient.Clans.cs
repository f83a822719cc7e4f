using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// Clans and their members. What ends as a plain bool may be left alone: the clan is fetched again after it.
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<CreatedClan?> CreateClan(ClanArguments arguments) =>
        Ask<CreatedClan>(ClanHandler.CreateClan, Hold.Nothing, [.. Describe(arguments)]);

    public NetworkCoroutineTask<bool> UpdateClan(ClanArguments arguments) =>
        Tell(ClanHandler.UpdateClan, Hold.Nothing, ("clanId", arguments.clanId), ("clan", Describe(arguments).ToDictionary(e => e.Key, e => e.Value)));

    /// The clans that the player belongs to, applied to and is invited by.
    public NetworkCoroutineTask<UserClan?> GetUserClans() => Ask<UserClan>(ClanHandler.GetUserClans, Hold.Nothing);

    public NetworkCoroutineTask<Clan?> GetClan(UniqueId clanId) => AskAbout<Clan>(ClanHandler.GetClan, ("clanId", clanId));

    public NetworkCoroutineTask<SetClanWarParticipation?> SetClanWarParticipation(UniqueId clanId, bool participate) =>
        Ask<SetClanWarParticipation>(ClanHandler.SetClanWarParticipation, Hold.Nothing, ("clanId", clanId), ("participate", participate));

    public NetworkCoroutineTask<SearchedClans?> SearchClan(string term) => AskAbout<SearchedClans>(ClanHandler.SearchClans, ("term", term));

    public NetworkCoroutineTask<SuggestedClans?> GetSuggestedClans(int start, int amount) =>
        Ask<SuggestedClans>(ClanHandler.GetSuggestedClans, Hold.Nothing, ("from", start), ("size", amount));

    public NetworkCoroutineTask<Rankings.LegionInfos?> GetTopLegions(int numberOfClans) =>
        AskAbout<Rankings.LegionInfos>(ClanHandler.GetTopClansByTrophies, ("pageSize", numberOfClans), ("page", 0));

    public NetworkCoroutineTask<Rankings.LegionInfoInRank?> GetPlayerLegionInBestLegions(string clanId) =>
        AskAbout<Rankings.LegionInfoInRank>(ClanHandler.GetClanPositionInClansRanking, ("clanId", clanId));

    public NetworkCoroutineTask<Rankings.LegionsExtraInfos?> GetLegionsInfosRanking(IReadOnlyList<string> clanIds) =>
        AskAbout<Rankings.LegionsExtraInfos>(ClanHandler.ListClansSummaries, ("clanIds", clanIds));

    public NetworkCoroutineTask<bool> ApplyForMembership(UniqueId clanId) => Tell(ClanHandler.ApplyForMembership, Hold.Nothing, ("clanId", clanId));

    public NetworkCoroutineTask<bool> InviteForMembership(UniqueId clanId, UniqueId inviteeId) =>
        Tell(ClanHandler.InviteForMembership, Hold.Nothing, ("clanId", clanId), ("inviteeId", inviteeId));

    public NetworkCoroutineTask<bool> ApproveOrDenyMembershipApplication(UniqueId clanId, UniqueId applicantId, bool approved) =>
        Tell(
            ClanHandler.ApproveOrDenyMembershipApplication,
            Hold.Nothing,
            ("clanId", clanId),
            ("applicantId", applicantId),
            ("action", approved ? "approve" : "deny"));

    public NetworkCoroutineTask<bool> ApproveOrDenyMembershipInvitation(UniqueId clanId, bool action) =>
        Tell(ClanHandler.ApproveOrDenyMembershipInvitation, Hold.Nothing, ("clanId", clanId), ("action", action ? "approve" : "deny"));

    public NetworkCoroutineTask<bool> PromoteOrDemoteMember(UniqueId clanId, UniqueId playerId, bool action) =>
        Tell(ClanHandler.PromoteOrDemoteMember, Hold.Nothing, ("clanId", clanId), ("playerId", playerId), ("action", action ? "promote" : "demote"));

    public NetworkCoroutineTask<bool> KickMember(UniqueId clanId, UniqueId playerId) =>
        Tell(ClanHandler.KickMember, Hold.Nothing, ("clanId", clanId), ("playerId", playerId));

    public NetworkCoroutineTask<bool> LeaveClan(UniqueId clanId) => Tell(ClanHandler.LeaveClan, Hold.Nothing, ("clanId", clanId));

    private static IEnumerable<(string Key, object? Value)> Describe(ClanArguments clan) =>
    [
        ("name", clan.name),
        ("clanType", clan.clanType),
        ("metadata", new Dictionary<string, object?>
        {
            ["icon"] = new Icon { pattern = clan.pattern, background = clan.background },
            ["minimumRank"] = clan.minimumRank,
            ["description"] = clan.description,
        }),
    ];

    /// A question that anybody could ask: it doesn't say who does.
    private NetworkCoroutineTask<TReply?> AskAbout<TReply>(string route, params (string Key, object? Value)[] body) where TReply : class =>
        Ask<TReply>(route, Hold.Nothing, () => CreateMessage(body));
}
