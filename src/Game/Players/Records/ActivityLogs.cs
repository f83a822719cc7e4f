namespace Duskroll.Players.Records;

/// <summary>Started activities by type, each with whether the player's payer type took part when it was first seen.</summary>
public sealed class ActivityLogs
{
    public Dictionary<string, List<ActivityLogData>>? activityLogs;
    public DailyHardPackState? dailyHardPackState;

    public sealed class ActivityLogData
    {
        public string? startAt;
        public bool enableByPayer;
    }

    public sealed class DailyHardPackState
    {
        public UniqueId packId;
        public DateTime refreshDate;
        public int purchasedCount;
    }
}
