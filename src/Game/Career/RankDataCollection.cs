/*
 * Sorts the ranks once, on construction, so a ScoreNeeded changed later must keep its place for
 * the lookups to work.
 */
namespace Duskroll.Career;

/// <summary>The ranks, lowest first.</summary>
public sealed class RankDataCollection(IEnumerable<RankData> ranks) : UniquelyIdentifiedList<RankData>(ranks.Order().ToList())
{
    public RankData? GetByScore(int score) => this.LastReached(score, rank => rank.ScoreNeeded);

    public RankData? GetNext(RankData rank) => this.Neighbour(rank, 1);

    public RankData? GetPrev(RankData rank) => this.Neighbour(rank, -1);
}
