namespace Duskroll.Players.Records;

/// <summary>The check-in calendar in its first form.</summary>
public sealed class CheckInEvent
{
    public DateTime startDate, lastCollectedDate, endDate;
    public bool enabled;
    public int rewardsCollected;
    public List<CheckInReward>? rewards;
    public CheckInReward? reward;
}
