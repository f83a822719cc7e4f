/*
 * Holds the calendar's period, its rewards and the number of them already collected.
 */
namespace Duskroll.Players.Records;

/// <summary>The former check-in calendar.</summary>
public sealed class CheckInEvent
{
    public DateTime startDate, lastCollectedDate, endDate;
    public bool enabled;
    public int rewardsCollected;
    public List<CheckInReward>? rewards;
    public CheckInReward? reward;
}
