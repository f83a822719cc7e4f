/*
 * Carries the details nested in a clan's Player, with flag, rank and league given as ids.
 */
namespace Duskroll.Players.Records.Clans;

/// <summary>A member's rank, flag and scores.</summary>
public sealed class PlayerMetadata
{
    public UniqueId countryFlagId, rankId;
    public int totalScore, leagueScore;
    public UniqueId leagueId;
    public string? subLeague;
    public UniqueId clanIdContributingTo;
    public DateTime lastClanMissionContributionDate;
}
