namespace Duskroll.Players.Records;

/// <summary>The Christmas calendar.</summary>
public sealed class XmasEvent
{
    public DateTime startDate;
    public bool enabled;
    public int dayIndex;
    public List<string>? collectedRewards;
    public List<XmasEventReward>? rewards, bigRewards;
    public XmasEventReward? reward;

    /// <summary>Day of the reward when it isn't today's.</summary>
    public int? rewardDay;

    public int GiftDay => rewardDay ?? dayIndex;
}
