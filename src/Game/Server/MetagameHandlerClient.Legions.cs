/*
 * Sends requests about clans, membership, clan wars and the lobby for synchronised battles.
 * Lookups go through Ask or AskAbout and yield a record. Most changes go through TellOrThrow,
 * which yields true or ends in Refuse; CreateClan and SetClanWarParticipation call Ask with Refuse
 * themselves because they need the reply's content. Refuse words its exception with
 * DescribeClanRefusal, so that delegate has to be set before the first refusal for the message to
 * say anything.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Clans and their wars. A refused change of a clan throws a <see cref="RefusedException"/> with the reason.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>
    /// Sent as the limit with offset 0, so GetLastClanWarsResults asks for the first ten wars.
    /// </summary>
    private const int ShownWars = 10;

    /// <summary>
    /// The fields of Describe are spread into the top level of the body, next to what
    /// CreateUserIdMessage adds. UpdateClan nests the same fields under "clan" instead, so a new
    /// field in Describe reaches both requests in different places.
    /// </summary>
    public NetworkCoroutineTask<CreatedClan?> CreateClan(ClanArguments arguments) =>
        Ask<CreatedClan?>(
            ClanHandler.CreateClan, Hold.Nothing,
            () => CreateUserIdMessage([.. Describe(arguments)]),
            Json.Read<CreatedClan>, Refuse<CreatedClan?>);

    /// <summary>
    /// The pairs become a dictionary because they are sent as one nested value. Keys in Describe
    /// must therefore stay unique, or ToDictionary throws.
    /// </summary>
    public NetworkCoroutineTask<bool> UpdateClan(ClanArguments arguments) =>
        TellOrThrow(
            ClanHandler.UpdateClan, ("clanId", arguments.clanId),
            ("clan", Describe(arguments).ToDictionary(e => e.Key, e => e.Value)));

    /// <summary>The clans that the player is in, has applied to and is invited to.</summary>
    public NetworkCoroutineTask<UserClan?> GetUserClans() => Ask<UserClan>(ClanHandler.GetUserClans, Hold.Nothing);

    public NetworkCoroutineTask<Clan?> GetClan(UniqueId clanId) => AskAbout<Clan>(ClanHandler.GetClan, ("clanId", clanId));

    /// <summary>
    /// Not sent through TellOrThrow, which would drop the reply and leave only true.
    /// </summary>
    public NetworkCoroutineTask<SetClanWarParticipation?> SetClanWarParticipation(UniqueId clanId, bool participate) =>
        Ask<SetClanWarParticipation?>(
            ClanHandler.SetClanWarParticipation, Hold.Nothing,
            () => CreateUserIdMessage(("clanId", clanId), ("participate", participate)),
            Json.Read<SetClanWarParticipation>, Refuse<SetClanWarParticipation?>);

    public NetworkCoroutineTask<SearchedClans?> SearchClan(string term) => AskAbout<SearchedClans>(ClanHandler.SearchClans, ("term", term));

    public NetworkCoroutineTask<SuggestedClans?> GetSuggestedClans(int start, int amount) =>
        Ask<SuggestedClans>(ClanHandler.GetSuggestedClans, Hold.Nothing, ("from", start), ("size", amount));

    /// <summary>
    /// Asks for page 0 only, with the wanted number as the page size: 50 clans is one page of 50,
    /// not several pages.
    /// </summary>
    public NetworkCoroutineTask<Rankings.LegionInfos?> GetTopLegions(int numberOfClans) =>
        AskAbout<Rankings.LegionInfos>(ClanHandler.GetTopClansByTrophies, ("pageSize", numberOfClans), ("page", 0));

    public NetworkCoroutineTask<Rankings.LegionInfoInRank?> GetPlayerLegionInBestLegions(string clanId) =>
        AskAbout<Rankings.LegionInfoInRank>(ClanHandler.GetClanPositionInClansRanking, ("clanId", clanId));

    [Unused]
    public NetworkCoroutineTask<Rankings.LegionsExtraInfos?> GetLegionsInfosRanking(IReadOnlyList<string> clanIds) =>
        AskAbout<Rankings.LegionsExtraInfos>(ClanHandler.ListClansSummaries, ("clanIds", clanIds));

    public NetworkCoroutineTask<bool> ApplyForMembership(UniqueId clanId) =>
        TellOrThrow(ClanHandler.ApplyForMembership, ("clanId", clanId));

    public NetworkCoroutineTask<bool> InviteForMembership(UniqueId clanId, UniqueId inviteeId) =>
        TellOrThrow(ClanHandler.InviteForMembership, ("clanId", clanId), ("inviteeId", inviteeId));

    /// <summary>
    /// The server is sent a word instead of the bool: true becomes "approve" and false "deny". The
    /// invitation call uses the same two words, while PromoteOrDemoteMember uses "promote" and
    /// "demote".
    /// </summary>
    public NetworkCoroutineTask<bool> ApproveOrDenyMembershipApplication(UniqueId clanId, UniqueId applicantId, bool approved) =>
        TellOrThrow(
            ClanHandler.ApproveOrDenyMembershipApplication,
            ("clanId", clanId),
            ("applicantId", applicantId),
            ("action", approved ? "approve" : "deny"));

    public NetworkCoroutineTask<bool> ApproveOrDenyMembershipInvitation(UniqueId clanId, bool action) =>
        TellOrThrow(ClanHandler.ApproveOrDenyMembershipInvitation, ("clanId", clanId), ("action", action ? "approve" : "deny"));

    public NetworkCoroutineTask<bool> PromoteOrDemoteMember(UniqueId clanId, UniqueId playerId, bool action) =>
        TellOrThrow(
            ClanHandler.PromoteOrDemoteMember,
            ("clanId", clanId), ("playerId", playerId), ("action", action ? "promote" : "demote"));

    public NetworkCoroutineTask<bool> KickMember(UniqueId clanId, UniqueId playerId) =>
        TellOrThrow(ClanHandler.KickMember, ("clanId", clanId), ("playerId", playerId));

    public NetworkCoroutineTask<bool> LeaveClan(UniqueId clanId) => TellOrThrow(ClanHandler.LeaveClan, ("clanId", clanId));

    /// <summary>Returns null when the clan is in no war.</summary>
    public NetworkCoroutineTask<UserProfile.ClanWar?> GetCurrentClanWar(UniqueId clanId) =>
        Ask(
            UserHandler.GetCurrentClanWar, Hold.Nothing,
            () => CreateMessage(("clanId", clanId)),
            static reply => Member<UserProfile.ClanWar?>(reply, "clanWar"));

    public NetworkCoroutineTask<ClanWarContributions?> GetClanWarContributions(UniqueId clanId) =>
        AskAbout<ClanWarContributions>(UserHandler.GetClanWarContributions, ("clanId", clanId));

    public NetworkCoroutineTask<ClanWarResults?> GetLastClanWarsResults(UniqueId clanId) =>
        AskAbout<ClanWarResults>(UserHandler.GetLastClanWarBattles, ("offset", 0), ("limit", ShownWars), ("clanId", clanId));

    public NetworkCoroutineTask<ClanWarRewardsSummary?> GetClanWarRewards() =>
        Ask<ClanWarRewardsSummary>(UserHandler.GetClanWarReward, Hold.Nothing);

    public NetworkCoroutineTask<ClanWarRewards?> ClaimClanWarRewards() => Ask<ClanWarRewards>(UserHandler.ClaimClanWarReward, Hold.Nothing);

    [Unused]
    public NetworkCoroutineTask<bool> SetSyncBattleParticipation(bool ready) =>
        Tell(BattleHandler.SetSyncBattleParticipation, Hold.Nothing, ("ready", ready));

    /// <summary>
    /// ChosenRegion is passed as a whole key and value pair. A refusal to join throws, so the
    /// caller can show the reason; leaving uses Tell and doesn't go through Refuse.
    /// </summary>
    public NetworkCoroutineTask<bool> JoinSyncBattleLobby() => TellOrThrow(BattleHandler.JoinSyncBattleLobby, ChosenRegion);

    public NetworkCoroutineTask<bool> LeaveSyncBattleLobby() => Tell(BattleHandler.LeaveSyncBattleLobby, Hold.Nothing);

    /// <summary>
    /// The one place that sets the shape of a clan in requests. Name and type stand at the top,
    /// while icon, minimum rank and description are grouped under "metadata".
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
    /// The content of an accepted reply is ignored, so the result is true or an exception and
    /// callers need no branch for false.
    /// </summary>
    private NetworkCoroutineTask<bool> TellOrThrow(string route, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Nothing, () => CreateUserIdMessage(body), static _ => true, Refuse<bool>);

    /// <summary>Translates the server's error into the message of a <see cref="RefusedException"/>.</summary>
    public Func<Error?, string>? DescribeClanRefusal { get; set; }

    /// <summary>
    /// Never returns. T exists only so that the method fits as the refusal handler of an Ask with
    /// any result type. The message is empty when no delegate is set or when it returns null;
    /// without a delegate, the error isn't deserialized either.
    /// </summary>
    private T Refuse<T>(JsonObject reply) => throw new RefusedException(DescribeClanRefusal?.Invoke(DeserializeError(reply)) ?? "");
}
