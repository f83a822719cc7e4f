/*
 * Sends the questions and commands about clans. Commands that only succeed or fail go through
 * Wish, questions without a sender through AskAbout. Wish, CreateClan and SetClanWarParticipation
 * hand refusals to Refuse, which throws a RefusedException with the text that DescribeClanRefusal
 * supplies. Callers of these therefore have to handle an exception, not a false or null result.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Clans and their members. A refusal tells why.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>
    /// Describe's entries become top-level members of the message here, whereas UpdateClan nests
    /// them under "clan". A key added in Describe reaches both requests.
    /// </summary>
    public NetworkCoroutineTask<CreatedClan?> CreateClan(ClanArguments arguments) =>
        Ask<CreatedClan?>(
            ClanHandler.CreateClan, Hold.Nothing,
            () => CreateUserIdMessage([.. Describe(arguments)]),
            Json.Read<CreatedClan>, Refuse<CreatedClan?>);

    /// <summary>
    /// The dictionary is built at the call, so later changes to the arguments' fields don't reach
    /// the message. ToDictionary throws on duplicate keys, so the keys in Describe have to stay
    /// distinct.
    /// </summary>
    public NetworkCoroutineTask<bool> UpdateClan(ClanArguments arguments) =>
        Wish(ClanHandler.UpdateClan, ("clanId", arguments.clanId), ("clan", Describe(arguments).ToDictionary(e => e.Key, e => e.Value)));

    /// <summary>The clans that the player belongs to, applied to and is invited by.</summary>
    public NetworkCoroutineTask<UserClan?> GetUserClans() => Ask<UserClan>(ClanHandler.GetUserClans, Hold.Nothing);

    public NetworkCoroutineTask<Clan?> GetClan(UniqueId clanId) => AskAbout<Clan>(ClanHandler.GetClan, ("clanId", clanId));

    public NetworkCoroutineTask<SetClanWarParticipation?> SetClanWarParticipation(UniqueId clanId, bool participate) =>
        Ask<SetClanWarParticipation?>(
            ClanHandler.SetClanWarParticipation, Hold.Nothing,
            () => CreateUserIdMessage(("clanId", clanId), ("participate", participate)),
            Json.Read<SetClanWarParticipation>, Refuse<SetClanWarParticipation?>);

    public NetworkCoroutineTask<SearchedClans?> SearchClan(string term) => AskAbout<SearchedClans>(ClanHandler.SearchClans, ("term", term));

    public NetworkCoroutineTask<SuggestedClans?> GetSuggestedClans(int start, int amount) =>
        Ask<SuggestedClans>(ClanHandler.GetSuggestedClans, Hold.Nothing, ("from", start), ("size", amount));

    /// <summary>
    /// Asks for page 0 only, so numberOfClans is the page size: 50 requests one page of 50 legions.
    /// </summary>
    public NetworkCoroutineTask<Rankings.LegionInfos?> GetTopLegions(int numberOfClans) =>
        AskAbout<Rankings.LegionInfos>(ClanHandler.GetTopClansByTrophies, ("pageSize", numberOfClans), ("page", 0));

    public NetworkCoroutineTask<Rankings.LegionInfoInRank?> GetPlayerLegionInBestLegions(string clanId) =>
        AskAbout<Rankings.LegionInfoInRank>(ClanHandler.GetClanPositionInClansRanking, ("clanId", clanId));

    [Unused]
    public NetworkCoroutineTask<Rankings.LegionsExtraInfos?> GetLegionsInfosRanking(IReadOnlyList<string> clanIds) =>
        AskAbout<Rankings.LegionsExtraInfos>(ClanHandler.ListClansSummaries, ("clanIds", clanIds));

    public NetworkCoroutineTask<bool> ApplyForMembership(UniqueId clanId) => Wish(ClanHandler.ApplyForMembership, ("clanId", clanId));

    public NetworkCoroutineTask<bool> InviteForMembership(UniqueId clanId, UniqueId inviteeId) =>
        Wish(ClanHandler.InviteForMembership, ("clanId", clanId), ("inviteeId", inviteeId));

    /// <summary>
    /// Answers a player who applied to the clan. The server gets a word instead of the bool: true
    /// becomes "approve", false "deny".
    /// </summary>
    public NetworkCoroutineTask<bool> ApproveOrDenyMembershipApplication(UniqueId clanId, UniqueId applicantId, bool approved) =>
        Wish(
            ClanHandler.ApproveOrDenyMembershipApplication,
            ("clanId", clanId),
            ("applicantId", applicantId),
            ("action", approved ? "approve" : "deny"));

    /// <summary>
    /// The player's own answer to a clan's invitation, hence no id of another player in the body.
    /// </summary>
    public NetworkCoroutineTask<bool> ApproveOrDenyMembershipInvitation(UniqueId clanId, bool action) =>
        Wish(ClanHandler.ApproveOrDenyMembershipInvitation, ("clanId", clanId), ("action", action ? "approve" : "deny"));

    public NetworkCoroutineTask<bool> PromoteOrDemoteMember(UniqueId clanId, UniqueId playerId, bool action) =>
        Wish(ClanHandler.PromoteOrDemoteMember, ("clanId", clanId), ("playerId", playerId), ("action", action ? "promote" : "demote"));

    public NetworkCoroutineTask<bool> KickMember(UniqueId clanId, UniqueId playerId) =>
        Wish(ClanHandler.KickMember, ("clanId", clanId), ("playerId", playerId));

    /// <summary>
    /// Names only the clan, since CreateUserIdMessage in Wish identifies the player who leaves;
    /// KickMember has to name the member.
    /// </summary>
    public NetworkCoroutineTask<bool> LeaveClan(UniqueId clanId) => Wish(ClanHandler.LeaveClan, ("clanId", clanId));

    /// <summary>
    /// The icon, minimum rank and description belong inside "metadata", beside the name and type
    /// and not among them.
    /// </summary>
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

    /// <summary>
    /// The result is true whatever an accepting reply contains, and never false for a refusal,
    /// because Refuse throws instead of returning.
    /// </summary>
    private NetworkCoroutineTask<bool> Wish(string route, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Nothing, () => CreateUserIdMessage(body), static _ => true, Refuse<bool>);

    /// <summary>The legions tell in words of their own why one of them said no.</summary>
    public Func<Error?, string>? DescribeClanRefusal { get; set; }

    /// <summary>
    /// Never returns; T only lets it serve as the refusal handler for any result type. The delegate
    /// is looked up at the refusal, so it may be set after the request was made. Without a delegate
    /// the exception's text is empty.
    /// </summary>
    private T Refuse<T>(JsonObject reply) => throw new RefusedException(DescribeClanRefusal?.Invoke(DeserializeError(reply)) ?? "");

    /// <summary>A question that anybody could ask: it doesn't say who does.</summary>
    private NetworkCoroutineTask<TReply?> AskAbout<TReply>(string route, params (string Key, object? Value)[] body) where TReply : class =>
        Ask<TReply>(route, Hold.Nothing, () => CreateMessage(body));
}
