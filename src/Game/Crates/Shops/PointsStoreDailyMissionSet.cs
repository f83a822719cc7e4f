using Duskroll.Career;
using Duskroll.Events;

namespace Duskroll.Crates.Shops;

/// <summary>The points store's missions of one day.</summary>
public sealed class PointsStoreDailyMissionSet(DateTime givenDate, IEnumerable<MissionData.Item> missions)
    : HashSet<MissionData.Item>(missions)
{
    public DateTime GivenDate { get; } = givenDate;

    /// <summary>True when both sets have the same progress. Bars continue from where those of the other set were.</summary>
    public bool HasSameAs(PointsStoreDailyMissionSet other)
    {
        if (other.GivenDate != GivenDate)
            return false;
        var theirs = other.ToDictionary(static item => item.Data.UniqueId);
        foreach (var item in this)
        {
            if (theirs.TryGetValue(item.Data.UniqueId, out var same))
                item.LastProgress = MathF.Max(item.LastProgress, same.LastProgress);
        }
        return Count == other.Count
            && this.All(
                item => theirs.GetValueOrDefault(item.Data.UniqueId) is { } same && same.Progress == item.Progress
                    && same.RewardCollected == item.RewardCollected);
    }
}
