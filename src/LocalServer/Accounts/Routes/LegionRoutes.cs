/*
 * Answers requests about legions: founding and editing them, joining and leaving, searching,
 * suggestions and the ranking. Changes are handed to server.Legions, which receives the acting
 * player along with the ids. The reading methods fetch legions from there and turn them into the
 * client's records through Describe, Summarise and Place. Several of them call CatchUp first, so
 * that the lists and places they read already include what it brings up to date.
 */
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;
using Member = Duskroll.Players.Records.Clans.Player;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Legions: membership, search and ranking.</summary>
public static partial class LegionRoutes
{
    /// <summary>
    /// Caps what one request can fetch from search and suggestions. The ranking and the summaries
    /// allow twice as much, 100 entries.
    /// </summary>
    private const int MaxAtOnce = 50;

    [Route(ClanHandler.CreateClan)]
    public static CreatedClan CreateClan(Player player, AccountServer server, string name, int clanType, Metadata metadata) =>
        new() { clanId = server.Legions.Found(player, name, clanType, metadata).Id };

    /// <summary>
    /// Missing metadata is replaced by an empty object, so Edit gets an instance in any case.
    /// </summary>
    [Route(ClanHandler.UpdateClan)]
    public static void UpdateClan(Player player, AccountServer server, UniqueId clanId, ClanChange clan) =>
        server.Legions.Edit(player, clanId, clan.clanType, clan.metadata ?? new());

    /// <summary>The client keeps its own list when one is missing here.</summary>
    [Route(ClanHandler.GetUserClans)]
    public static UserClan GetUserClans(Player player, AccountServer server)
    {
        // Both calls come before the lists are read, so that legions, applications and invitations
        // altered by them show up in this same answer.
        server.Legions.CatchUp();
        server.Legions.OfferLegion(player);
        // The ranked legions are searched twice below, once for his applications and once for his
        // invitations. All three lists of the answer are filled, with an empty one where nothing
        // is found, because of the rule in the summary.
        var (id, all) = (player.User.publicId, server.Legions.Ranked());
        return new()
        {
            clans = new()
            {
                approved = player.Legion is { } own ? [Summarise(own)] : [],
                pendingApplications = [.. all.Where(legion => legion.Applications.Exists(wish => wish.PublicId == id)).Select(Summarise)],
                pendingInvites = [.. all.Where(legion => legion.Invitations.Exists(wish => wish.PublicId == id)).Select(Summarise)],
            },
        };
    }

    /// <summary>The owner isn't part of the roster: the client adds him. Only members see who else waits for an answer.</summary>
    [Route(ClanHandler.GetClan)]
    public static Clan GetClan(Player player, AccountServer server, UniqueId clanId)
    {
        // Has to run before Find, so that the legion is looked up in its present state and one
        // that is gone by now is refused.
        server.Legions.CatchUp();
        var legion = server.Legions.Find(clanId) ?? throw LegionBook.Refuse(HandlerErrorCode.ClanGone, "There is no such legion");
        var date = server.Legions.Date;
        // Decides in ListOf whether he sees all entries or just his own.
        var isMember = legion.Find(player.User.publicId) != null;
        var about = Describe(legion);
        // Replaces the general description with the one meant for this player. The legion keeps
        // its own text, since Describe has built a new object.
        about.description = server.Legions.DescribeTo(player, legion);
        return new()
        {
            name = legion.Name,
            metadata = about,
            clanType = legion.Type,
            membershipCount = legion.Members.Count,
            owner = MemberOf(legion.Owner),
            heirId = server.Legions.HeirOf(legion)?.PublicId,
            roster =
            [
                .. legion.Members.Where(static member => member.Level < ClanData.OwnerLevel)
                    .Select(static member => (member.Level, member.PublicId))
                        .Select(member => new Membership { level = member.Level, user = MemberOf(member.PublicId) }),
            ],
            memberships = new()
            {
                pendingApplications = ListOf(legion.Applications), pendingInvites = ListOf(legion.Invitations),
                denied = ListOf(legion.Denied, areCooldowns: true), banned = ListOf(legion.Banned, areCooldowns: true),
            },
            clanWar = new()
            {
                participating = legion.TakesPart, isBattleDay = date.isWarBattleDay, isDefinitionDay = date.isWarDefinitionDay,
            },
        };

        // A member gets all entries, anyone else at most his own. With areCooldowns, Time is read
        // as the end of the cooldown: one that ended a minute ago is left out, one that ends in an
        // hour is listed with that time in until. Applications and invitations leave until null.
        List<Membership> ListOf(IEnumerable<Legion.Wish> wishes, bool areCooldowns = false) =>
            [.. wishes.Where(wish => (isMember || wish.PublicId == player.User.publicId) && (!areCooldowns || wish.Time > server.Now))
                .Select(wish => new Membership { user = MemberOf(wish.PublicId), until = areCooldowns ? wish.Time : null })];

        // An id without a known user still gives an entry, with the public id and nothing else, so
        // the lists don't lose anybody. The league score is kept as text in the profile; text that
        // is no whole number, or null, becomes 0.
        Member MemberOf(UniqueId id) => server.FindUser(id) is not { } user ? new() { publicId = id } : new()
        {
            publicId = id,
            name = user.name,
            metadata = new()
            {
                countryFlagId = user.countryFlagId,
                rankId = user.rankId,
                totalScore = user.totalScore,
                leagueScore = int.TryParse(user.leagueScore, out var score) ? score : 0,
                leagueId = user.leagueId,
                subLeague = user.subLeague,
                clanIdContributingTo = user.clanIdContributingTo,
                lastClanMissionContributionDate = user.lastClanMissionContributionDate,
            },
        };
    }

    /// <summary>
    /// Answers with what TakePart returns, which need not be what was asked for, so the client
    /// should go by the answer.
    /// </summary>
    [Route(ClanHandler.SetClanWarParticipation)]
    public static SetClanWarParticipation SetClanWarParticipation(Player player, AccountServer server, UniqueId clanId, bool participate) =>
        new() { participating = server.Legions.TakePart(player, clanId, participate) };

    [Route(ClanHandler.SearchClans)]
    public static SearchedClans SearchClans(Player player, AccountServer server, string term)
    {
        // Trimming comes before the length check, so spaces don't help a short term over the
        // minimum: " a " counts as one character. Too short a term gives an empty list, not a
        // refusal.
        term = term.Trim();
        return new()
        {
            clans = term.Length < ClanData.MinTermLength ? [] : [.. server.Legions.Ranked()
                .Where(legion => legion.Name.Contains(term, StringComparison.OrdinalIgnoreCase)).Take(MaxAtOnce)
                .Select(static legion => new SearchedClans.SearchedClan
                {
                    clanId = legion.Id, name = legion.Name, membershipCount = legion.Members.Count, metadata = Describe(legion),
                })],
        };
    }

    /// <summary>Legions that the player can join: open ones first, then those with the highest minimum rank.</summary>
    [Route(ClanHandler.GetSuggestedClans)]
    public static SuggestedClans GetSuggestedClans(Player player, AccountServer server, int from, int size)
    {
        var (rules, ranks) = (player.Data.Clans, player.Data.Ranks);
        // Leaves out his own legion, full ones, those that take no applications, those that ask
        // for a higher rank than his, and those where a cooldown still holds him off. Without a
        // legion, the id compared with is null, so the first condition excludes none. Ranks are
        // compared by their position in the data, not by their ids.
        var open = server.Legions.Ranked().Where(legion => legion.Id != player.Legion?.Id && legion.Members.Count < rules.MaxMembers
            && rules.GetType(legion.Type).allowApplication && ranks.IndexOf(legion.MinimumRank) <= ranks.IndexOf(player.Rank.UniqueId)
            && server.Legions.FindCooldownEnd(legion, player.User.publicId) == null);
        // True sorts before false in descending order, which puts legions with autoJoin first. The
        // sort is stable, so legions equal in both keys keep the order of Ranked. A negative start
        // counts as 0, and the size is held between 0 and 50.
        return new()
        {
            clans = [.. open.OrderByDescending(legion => rules.GetType(legion.Type).autoJoin)
                .ThenByDescending(legion => ranks.IndexOf(legion.MinimumRank))
                .Skip(Math.Max(0, from)).Take(Math.Clamp(size, 0, MaxAtOnce))
                .Select(static legion => new SuggestedClans.SuggestedClan
                {
                    publicId = legion.Id, name = legion.Name, membershipCount = legion.Members.Count, metadata = Describe(legion),
                })],
        };
    }

    [Route(ClanHandler.GetTopClansByTrophies)]
    public static Rankings.LegionInfos GetTopClansByTrophies(Player player, AccountServer server, int page, int pageSize)
    {
        // Runs before the ranking is read, so that the places are those after the update.
        server.Legions.CatchUp();
        var size = Math.Clamp(pageSize, 0, 2 * MaxAtOnce);
        // Place gets the index in the whole ranking, because Select stands before Skip; the other
        // way round, each page would start at rank 1. Pages count from 0: page 2 with a size of 20
        // skips 40 legions and starts at rank 41.
        return new() { clans = [.. server.Legions.Ranked().Select(Place).Skip(Math.Max(0, page) * size).Take(size)], success = true };
    }

    /// <summary>
    /// Place expects the number of legions ahead and adds 1, so 1 is taken off first. A place of 7
    /// is passed as 6 and shown as 7.
    /// </summary>
    [Route(ClanHandler.GetClanPositionInClansRanking)]
    public static Rankings.LegionInfoInRank GetClanPositionInClansRanking(Player player, AccountServer server, UniqueId clanId) =>
        server.Legions.Find(clanId) is { } legion
            ? Place(legion, server.Legions.PlaceOf(legion) - 1)
            : throw LegionBook.Refuse(HandlerErrorCode.ClanGone, "There is no such legion");

    /// <summary>
    /// Repeated ids are dropped before the limit of 100 is applied, but unknown ones after it, so
    /// they use up part of it. The answer may therefore be shorter than the request, and the client
    /// has to match entries by publicID.
    /// </summary>
    [Route(ClanHandler.ListClansSummaries)]
    public static Rankings.LegionsExtraInfos ListClansSummaries(Player player, AccountServer server, List<UniqueId> clanIds) => new()
    {
        clans = [.. clanIds.Distinct().Take(2 * MaxAtOnce).Select(server.Legions.Find).OfType<Legion>()
            .Select(legion => new Rankings.UserLegionInfo
            {
                publicID = legion.Id,
                name = legion.Name,
                metadata = Describe(legion),
                membershipCount = legion.Members.Count,
                allowApplication = player.Data.Clans.GetType(legion.Type).allowApplication,
                autoJoin = player.Data.Clans.GetType(legion.Type).autoJoin,
            })],
        success = true,
    };

    [Route(ClanHandler.ApplyForMembership)]
    public static void ApplyForMembership(Player player, AccountServer server, UniqueId clanId) => server.Legions.Apply(player, clanId);

    [Route(ClanHandler.InviteForMembership)]
    public static void InviteForMembership(Player player, AccountServer server, UniqueId clanId, UniqueId inviteeId) =>
        server.Legions.Invite(player, clanId, inviteeId);

    /// <summary>
    /// Choose turns the word into true for "approve" and false for "deny". It runs before
    /// AnswerApplication, so another word is refused with nothing changed.
    /// </summary>
    [Route(ClanHandler.ApproveOrDenyMembershipApplication)]
    public static void ApproveOrDenyApplication(
        Player player, AccountServer server, UniqueId clanId, UniqueId applicantId, string action) =>
        server.Legions.AnswerApplication(player, clanId, applicantId, Choose(action, "approve", "deny"));

    [Route(ClanHandler.ApproveOrDenyMembershipInvitation)]
    public static void ApproveOrDenyInvitation(Player player, AccountServer server, UniqueId clanId, string action) =>
        server.Legions.AnswerInvitation(player, clanId, Choose(action, "approve", "deny"));

    [Route(ClanHandler.PromoteOrDemoteMember)]
    public static void PromoteOrDemoteMember(Player player, AccountServer server, UniqueId clanId, UniqueId playerId, string action) =>
        server.Legions.Promote(player, clanId, playerId, Choose(action, "promote", "demote"));

    [Route(ClanHandler.KickMember)]
    public static void KickMember(Player player, AccountServer server, UniqueId clanId, UniqueId playerId) =>
        server.Legions.RemoveMember(player, clanId, playerId);

    [Route(ClanHandler.LeaveClan)]
    public static void LeaveClan(Player player, AccountServer server, UniqueId clanId) => server.Legions.Leave(player, clanId);

    /// <summary>
    /// Gives true for the first word and false for the second, and refuses anything else. The
    /// comparison is exact, so "Approve" doesn't pass for "approve".
    /// </summary>
    private static bool Choose(string action, string yes, string no) =>
        action == yes || (action == no ? false : throw new Refusal($"Nobody can {action}"));

    /// <summary>
    /// The parameter before is the number of legions ahead, so the first one has 0 and rank 1. A
    /// legion without a former place gets -1. The last result is the sign of the medals in the
    /// first entry of Wars: 12 gives 1, -5 gives -1, and 0 or no war gives 0. The newest war
    /// therefore has to stand first in that list.
    /// </summary>
    private static Rankings.LegionInfoInRank Place(Legion legion, int before) => new()
    {
        clanId = legion.Id,
        name = legion.Name,
        metadata = Describe(legion),
        score = legion.Medals,
        rank = before + 1,
        currentRank = before + 1,
        previousRank = legion.FormerPlace ?? -1,
        lastWarResult = legion.Wars is [{ clanDeltaMedals: var won }, ..] ? Math.Sign(won) : 0,
    };

    private static UserClanInfo Summarise(Legion legion) =>
        new() { clanId = legion.Id, name = legion.Name, metadata = Describe(legion), membershipCount = legion.Members.Count };

    /// <summary>
    /// Builds a new object at each call, which lets GetClan change the description for one player.
    /// </summary>
    private static Metadata Describe(Legion legion) => new()
    {
        icon = new() { background = legion.Colours, pattern = legion.Sign },
        minimumRank = legion.MinimumRank,
        score = legion.Medals,
        description = legion.Description,
    };

    /// <summary>The properties of a legion that can be edited.</summary>
    public sealed class ClanChange
    {
#pragma warning disable IDE1006 // the names that stand in the message
        public int clanType;
        /// <summary>
        /// Null when the message leaves it out; UpdateClan then puts an empty object in its place.
        /// </summary>
        public Metadata? metadata;
#pragma warning restore IDE1006
    }
}
