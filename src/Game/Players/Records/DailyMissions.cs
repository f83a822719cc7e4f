namespace Duskroll.Players.Records;

/// <summary>The daily missions of a player and how far they are.</summary>
public sealed class DailyMissions
{
    public double utcOffset;
    public TimeSpan serverTimeOffset;
    public DateTime lastUpdate;
    public Dictionary<string, DailyMission>? missions;

    /// <summary>When the server paid the mission that it was asked for; none when that was done before.</summary>
    public DateTime? paidAt;

    /// <summary>Those that a reward has led to, opened.</summary>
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
