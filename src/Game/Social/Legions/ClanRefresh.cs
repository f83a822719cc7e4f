/*
 * Brings the profile's legion data up to date with the server. Start launches Run as a routine, or
 * only notes the wish if one is under way. Run waits for a loaded profile, asks for the player's
 * lists, then for the details of his own legion, which Apply copies into a new PlayerClan. At the
 * end it sets the profile's ClanId and reports whether the legion has changed. ListOf, MemberOf
 * and NamesOf convert the server's records and supply defaults for missing parts.
 */
using System.Collections;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Social.Legions;

/// <summary>Loads the player's legion data: first the lists, then his own legion. Runs one at a time, so that an older answer can't replace
/// a newer one; calls during a run cause another.</summary>
internal sealed class ClanRefresh
{
    private bool _isRunning;
    /// <summary>
    /// Says that Start was called during the current run. It is a flag and not a count, so five
    /// calls during one run cause a single further run.
    /// </summary>
    private bool _isAskedAgain;

    public void Start()
    {
        // Outside a run this resets the flag; during a run it sets it.
        _isAskedAgain = _isRunning;
        if (_isRunning)
            return;
        _isRunning = true;
        App.Instance.StartRoutine(Run(), _ =>
        {
            // Must come before the call of Start, which would otherwise take the finished run for
            // a running one and only set the flag again.
            _isRunning = false;
            if (_isAskedAgain && !Host.Current.IsQuitting)
                Start();
        });
    }

    private static IEnumerator Run()
    {
        // Start may be called before the player is known; the run then waits here, and further
        // calls only set the flag.
        yield return Wait.Until(static () => App.UserProfile is { } player && player.Id != UniqueId.Empty);
        var profile = App.UserProfile!;
        var dealings = profile.PlayerClan ??= new PlayerClanData();
        // Remembered before the requests, because Apply replaces the legion and the comparison at
        // the end needs the former id.
        var former = dealings.Clan?.publicId ?? UniqueId.Empty;

        var lists = App.GetUserClans();
        yield return lists;
        // Without an answer the current state is kept.
        if (!lists.Valid || lists.Result!.clans is not { } clans)
            yield break;
        // A list missing from the answer keeps the known one, while an empty list replaces it: no
        // invites in the answer clears PendingInvites.
        dealings.Approved = ListOf(clans.approved) ?? dealings.Approved;
        dealings.PendingApplications = ListOf(clans.pendingApplications) ?? dealings.PendingApplications;
        dealings.PendingInvites = ListOf(clans.pendingInvites) ?? dealings.PendingInvites;

        // The last approved entry counts as the player's own legion: with A and B approved, B is
        // loaded. A missing or empty list means that he has none.
        if (clans.approved is not [.., { clanId: var own }])
        {
            dealings.Clan = null;
        }
        else
        {
            yield return App.GetMetagameHandlerClient().AskNewest("clanwar.setParticipation", () => App.GetClan(own), answer =>
            {
                // An invalid answer leaves dealings.Clan as it was, so ClanId is then set from the
                // legion known before.
                if (answer.Valid)
                    Apply(answer.Result!, own, dealings);
            });
        }
        // The id follows from the legion that is now stored, with Empty for none. If the player
        // was in A and has left, ClanId becomes Empty and ClanFinishedUpdate gets true; after a
        // mere refresh of A it gets false. When the lists couldn't be loaded, the run has ended
        // earlier and neither line is reached.
        profile.ClanId = dealings.Clan?.publicId ?? UniqueId.Empty;
        profile.ClanFinishedUpdate(profile.ClanId != former);
    }

    /// <summary>
    /// Builds a whole new object instead of changing the old one, so nothing of the former legion
    /// remains in it. The id is the one that was asked for, since it isn't read from the answer.
    /// </summary>
    private static void Apply(Clan clan, UniqueId id, PlayerClanData dealings)
    {
        var (metadata, owner) = (clan.metadata, clan.owner);
        // Missing metadata gives empty or default values, but missing member lists stay null, so
        // readers must tell null from empty.
        var own = dealings.Clan = new PlayerClanData.PlayerClan
        {
            publicId = id,
            name = clan.name,
            description = metadata?.description ?? "",
            pattern = metadata?.icon?.pattern ?? default,
            background = metadata?.icon?.background ?? default,
            minimumRank = metadata?.minimumRank ?? default,
            score = metadata?.score ?? 0,
            clanType = clan.clanType,
            membershipCount = clan.membershipCount,
            ownerPublicID = owner?.publicId ?? default,
            ownerName = owner?.name,
            members = clan.roster?.ConvertAll(MemberOf),
            heirId = clan.heirId,
            pendingApplications = NamesOf(clan.memberships?.pendingApplications),
            pendingInvites = NamesOf(clan.memberships?.pendingInvites),
            banned = NamesOf(clan.memberships?.banned),
            denied = NamesOf(clan.memberships?.denied),
        };
        // The owner's id and name are set above even without metadata; only these further details
        // depend on it.
        if (owner?.metadata is { } about)
        {
            (own.ownerCountryFlagId, own.ownerRankId, own.ownerTotalScore) = (about.countryFlagId, about.rankId, about.totalScore);
            (own.ownerLeagueScore, own.ownerLeagueId, own.ownerSubLeague) = (about.leagueScore, about.leagueId, about.subLeague);
            (own.ownerClanIdContributingTo, own.ownerLastClanMissionContributionDate) =
                (about.clanIdContributingTo, about.lastClanMissionContributionDate);
        }
        if (clan.clanWar is not { } war)
            return;
        // Participation is kept in App and not in the legion, so an answer without war data leaves
        // its last value standing, while the two day flags belong to the new object.
        App.ClanWarParticipation = war.participating;
        (own.isClanWarDefinitionDay, own.isClanWarBattleDay) = (war.isDefinitionDay, war.isBattleDay);
    }

    /// <summary>Removes duplicates. Null when the answer lacks the list.</summary>
    private static List<PlayerClanData.PlayerClans>? ListOf(List<UserClanInfo>? clans) =>
        clans?.DistinctBy(clan => clan.clanId).Select(clan => new PlayerClanData.PlayerClans
        {
            publicId = clan.clanId,
            name = clan.name,
            minimumRank = clan.metadata?.minimumRank ?? default,
            score = clan.metadata?.score ?? 0,
            pattern = clan.metadata?.icon?.pattern ?? default,
            background = clan.metadata?.icon?.background ?? default,
            membershipCount = clan.membershipCount,
        }).ToList();

    /// <summary>
    /// A membership without user data still gives a member, with a default id and no name, so the
    /// result is as long as the server's roster.
    /// </summary>
    private static PlayerClanData.PlayerClan.Member MemberOf(Membership membership)
    {
        var member = new PlayerClanData.PlayerClan.Member
        {
            level = membership.level, publicId = membership.user?.publicId ?? default, name = membership.user?.name,
        };
        if (membership.user?.metadata is { } about)
        {
            (member.countryFlagId, member.rankId, member.totalScore) = (about.countryFlagId, about.rankId, about.totalScore);
            (member.leagueScore, member.leagueId, member.subLeague) = (about.leagueScore, about.leagueId, about.subLeague);
            (member.clanIdContributingTo, member.lastClanMissionContributionDate) =
                (about.clanIdContributingTo, about.lastClanMissionContributionDate);
        }
        return member;
    }

    /// <summary>
    /// Keeps only id and name, which is all that the lists of applicants, invited, banned and
    /// denied players carry here. A null list stays null.
    /// </summary>
    private static List<PlayerClanData.PlayerClan.MembershipsMember>? NamesOf(List<Membership>? players) =>
        players?.ConvertAll(
            player => new PlayerClanData.PlayerClan.MembershipsMember
            {
                publicId = player.user?.publicId ?? default, name = player.user?.name,
            });
}
