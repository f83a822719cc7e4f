using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Member = Duskroll.Players.PlayerClanData.PlayerClan.Member;

namespace Duskroll.Career.Windows;

/// <summary>The members of the player's legion by their contribution to its mission, highest first.</summary>
internal static class ClanContributions
{
    /// <summary>Includes the owner, whom the record lists separately. Members who can't contribute come last among equals.</summary>
    public static List<Member> Of(LocalProfile profile)
    {
        if (profile.PlayerClan?.Clan is not { } clan)
            return [];
        var owner = new Member
        {
            level = ClanData.OwnerLevel,
            publicId = clan.ownerPublicID,
            name = clan.ownerName,
            rankId = clan.ownerRankId,
            missionContribution = clan.ownerMissionContribution,
            clanIdContributingTo = clan.ownerClanIdContributingTo,
            lastClanMissionContributionDate = clan.ownerLastClanMissionContributionDate,
        };
        return [.. (clan.members ?? []).Append(owner).OrderByDescending(static member => member.missionContribution)
            .ThenByDescending(member => CanContribute(member, clan)).ThenByDescending(static member => member.level)];
    }

    public static bool CanContribute(Member member, PlayerClanData.PlayerClan clan) => ClanMissionData.IsContributor(
        clan.publicId, member.clanIdContributingTo, member.lastClanMissionContributionDate, App.ServerTime);
}
