/*
 * Names the server routes for clans, their ranking and their members. Each value is
 * "metagame.clanHandler." and the constant's name with a small first letter. Being constants, the
 * values are copied into the assemblies that use them, so these have to be rebuilt when a value
 * changes.
 */
namespace Duskroll.Server.Routes;

/// <summary>Routes for clans.</summary>
public static class ClanHandler
{
    public const string CreateClan = "metagame.clanHandler.createClan";
    public const string UpdateClan = "metagame.clanHandler.updateClan";
    public const string GetUserClans = "metagame.clanHandler.getUserClans";
    public const string GetClan = "metagame.clanHandler.getClan";
    public const string SetClanWarParticipation = "metagame.clanHandler.setClanWarParticipation";
    public const string SearchClans = "metagame.clanHandler.searchClans";
    public const string GetSuggestedClans = "metagame.clanHandler.getSuggestedClans";
    public const string GetTopClansByTrophies = "metagame.clanHandler.getTopClansByTrophies";
    public const string GetClanPositionInClansRanking = "metagame.clanHandler.getClanPositionInClansRanking";
    public const string ListClansSummaries = "metagame.clanHandler.listClansSummaries";
    public const string ApplyForMembership = "metagame.clanHandler.applyForMembership";
    public const string InviteForMembership = "metagame.clanHandler.inviteForMembership";
    /// <summary>
    /// Approval and denial share this one route, so the name alone doesn't tell the decision.
    /// Applications and invitations have a route each and must not be mixed up.
    /// </summary>
    public const string ApproveOrDenyMembershipApplication = "metagame.clanHandler.approveOrDenyMembershipApplication";
    public const string ApproveOrDenyMembershipInvitation = "metagame.clanHandler.approveOrDenyMembershipInvitation";
    /// <summary>
    /// One route for both directions, like the two above.
    /// </summary>
    public const string PromoteOrDemoteMember = "metagame.clanHandler.promoteOrDemoteMember";
    public const string KickMember = "metagame.clanHandler.kickMember";
    public const string LeaveClan = "metagame.clanHandler.leaveClan";
}
