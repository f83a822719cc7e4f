namespace Duskroll.Career;

/// <summary>The VIP levels, lowest first. Remote configuration may change thresholds later, but not the order.</summary>
public sealed class VipLevelDataCollection(IEnumerable<VipLevelData> levels) : List<VipLevelData>(levels.Order())
{
    public VipLevelData? GetByVipPoints(int points) => this.LastReached(points, level => level.VipPointsNeeded);

    public VipLevelData? GetNext(VipLevelData level) => this.Neighbour(level, 1);

    public VipLevelData? GetPrev(VipLevelData level) => this.Neighbour(level, -1);
}
