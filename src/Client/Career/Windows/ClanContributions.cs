using Duskroll.Players;
using Duskroll.Social.Legions;
using Member = Duskroll.Players.PlayerClanData.PlayerClan.Member;

namespace Duskroll.Career.Windows;

/// <summary>Who of the player's clan did how much for its mission, the most first.</summary>
internal static class ClanContributions
{
    private const int OwnerLevel = 5;
    private const int DaysOfContribution = 6;

    /// <summary>The owner is held apart from the others in the clan's record. Who can't contribute now comes after those with as much who
    /// can.</summary>
    public static List<Member> Of(LocalProfile profile)
    {
        if (profile.PlayerClan?.Clan is not { } clan)
            return [];
        var owner = new Member
        {
            level = OwnerLevel,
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

    /// <summary>Who changed his clan fights on for the former one for a week.</summary>
    public static bool CanContribute(Member member, PlayerClanData.PlayerClan clan) =>
        member.clanIdContributingTo == clan.publicId || member.clanIdContributingTo == UniqueId.Empty
        || (App.ServerTime.Date - member.lastClanMissionContributionDate.Date).Days > DaysOfContribution;
}
