namespace Duskroll.Players.Records;

/// The Christmas calendar.
public sealed class XmasEvent
{
    public DateTime startDate;
    public bool enabled;
    public int dayIndex;
    public List<string>? collectedRewards;
    public List<XmasEventReward>? rewards, bigRewards;
    public XmasEventReward? reward;
}
