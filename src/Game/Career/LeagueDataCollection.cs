/*
 * Sorts the leagues by Level when built, since GetNext simply takes the following entry, or null
 * after the last.
 */
namespace Duskroll.Career;

/// <summary>The leagues, lowest first.</summary>
public sealed class LeagueDataCollection(IEnumerable<LeagueData> leagues) : UniquelyIdentifiedList<LeagueData>(leagues.Order().ToList())
{
    [Unused]
    public LeagueData? GetByScore(int rewardWin) => this.LastReached(rewardWin, league => league.RewardWin);

    public LeagueData? GetNext(LeagueData league) => this.Neighbour(league, 1);
}
