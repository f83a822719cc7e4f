/*
 * Gives the rest of the game one place on App for legion and war requests. Nearly all of them pass
 * their arguments unchanged to the client from the private Server property, which first makes sure
 * that the client can describe legion refusals. The results are tasks to yield on in a routine, as
 * ClanRefresh does, reading Result only once Valid is true. FetchClanWar differs: it returns a
 * routine and stores the war in App instead of handing it back.
 */
using System.Collections;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Social.Legions;

/// <summary>Requests to the account server for legions and their wars.</summary>
public static class LegionRequests
{
    extension(App)
    {
        public static Task<CreatedClan?> CreateClan(ClanArguments arguments) => Server.CreateClan(arguments);

        public static Task<bool> UpdateClan(ClanArguments arguments) => Server.UpdateClan(arguments);

        // Gives the player's lists of approved, applied and invited legions; the details of a
        // single legion need GetClan with an id from them.
        public static Task<UserClan?> GetUserClans() => Server.GetUserClans();

        public static Task<Clan?> GetClan(UniqueId clanId) => Server.GetClan(clanId);

        public static Task<SearchedClans?> SearchClans(string term) => Server.SearchClan(term);

        public static Task<SuggestedClans?> GetSuggestedClans(int start, int amount) => Server.GetSuggestedClans(start, amount);

        public static Task<bool> ApplyForMembership(UniqueId clanId) => Server.ApplyForMembership(clanId);

        public static Task<bool> InviteForMembership(UniqueId clanId, UniqueId inviteeId) => Server.InviteForMembership(clanId, inviteeId);

        // One request for both answers, with approved choosing between them. The applicant's id is
        // needed because a legion can have several applications waiting.
        public static Task<bool> ApproveOrDenyMembershipApplication(UniqueId clanId, UniqueId applicantId, bool approved) =>
            Server.ApproveOrDenyMembershipApplication(clanId, applicantId, approved);

        // Takes no player id, unlike the answer to an application: the legion's id alone names the
        // invitation.
        public static Task<bool> ApproveOrDenyMembershipInvitation(UniqueId clanId, bool action) =>
            Server.ApproveOrDenyMembershipInvitation(clanId, action);

        // A single flag chooses the direction, so the call doesn't say which level results.
        public static Task<bool> PromoteOrDemoteMember(UniqueId clanId, UniqueId playerId, bool action) =>
            Server.PromoteOrDemoteMember(clanId, playerId, action);

        public static Task<bool> KickMember(UniqueId clanId, UniqueId playerId) => Server.KickMember(clanId, playerId);

        public static Task<bool> LeaveClan(UniqueId clanId) => Server.LeaveClan(clanId);

        // Returns an object and not a plain bool as most of the other changes do, so callers have
        // to expect null.
        public static Task<SetClanWarParticipation?> SetClanWarParticipation(UniqueId clanId, bool response) =>
            Server.SetClanWarParticipation(clanId, response);

        // Only asks and stores nothing. FetchClanWar wraps it and sets App.ClanWar together with
        // ClanWarFetchedFor, so that the stored war can be matched to the legion it was loaded
        // for, even when there is no war.
        public static Task<UserProfile.ClanWar?> GetCurrentClanWar(UniqueId clanId) => Server.GetCurrentClanWar(clanId);

        /// <summary>Loads the current war of a legion. Push messages update its common battle, too.</summary>
        public static IEnumerator FetchClanWar(UniqueId clanId) =>
            Server.AskNewest(
                "syncbattle.update", () => App.GetCurrentClanWar(clanId),
                answer => (App.ClanWarFetchedFor, App.ClanWar) = (clanId, answer.Outcome));

        [Unused]
        public static Task<bool> SetSyncBattleParticipation(bool ready) => Server.SetSyncBattleParticipation(ready);

        // Names neither legion nor battle, and neither does leaving; only the yes or no of the
        // answer comes back.
        public static Task<bool> JoinSyncBattleLobby() => Server.JoinSyncBattleLobby();

        public static Task<bool> LeaveSyncBattleLobby() => Server.LeaveSyncBattleLobby();

        public static Task<ClanWarContributions?> GetClanWarContributions(UniqueId clanId) => Server.GetClanWarContributions(clanId);

        public static Task<ClanWarRewardsSummary?> GetClanWarRewards() => Server.GetClanWarRewards();

        public static Task<ClanWarRewards?> ClaimClanWarRewards() => Server.ClaimClanWarRewards();

        public static Task<ClanWarResults?> GetLastClanWarsResults(UniqueId clanId) => Server.GetLastClanWarsResults(clanId);
    }

    /// <summary>
    /// The way to the client for the requests above. Going through it, instead of asking App for
    /// the client directly, ensures that the description of refusals is set before a request is
    /// sent.
    /// </summary>
    private static MetagameHandlerClient Server
    {
        get
        {
            var server = App.GetMetagameHandlerClient();
            // Assigned only while it is null, so repeated access costs nothing more and a
            // description set elsewhere is kept.
            server.DescribeClanRefusal ??= LegionRefusals.Describe;
            return server;
        }
    }
}
