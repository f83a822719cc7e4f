namespace Duskroll.Players.Records;

/// <summary>The player's daily missions and their progress.</summary>
public sealed class DailyMissions
{
    public double utcOffset;
    public TimeSpan serverTimeOffset;
    public DateTime lastUpdate;
    public Dictionary<string, DailyMission>? missions;

    /// <summary>When the server paid the requested mission; null when it had been paid before.</summary>
    public DateTime? paidAt;

    /// <summary>Opened crates of ranks or levels that the reward has led to.</summary>
    public List<ChestRewards>? crates;

    public sealed class DailyMission
    {
        public int progress;
        public UniqueId missionId;
        public int targetValue;
        public bool rewardCollected, isEvent;

        public override string ToString() => $"[DailyMission] {missionId} {progress} {targetValue} {rewardCollected}";
    }
}
