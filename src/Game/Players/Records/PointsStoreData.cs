namespace Duskroll.Players.Records;

/// <summary>A player's points, missions and purchases in the points store.</summary>
public sealed class PointsStoreData
{
    public int storePoint;
    public DateTime lastUpdate;
    public Dictionary<string, int>? claimedLog;
    public Dictionary<string, DailyMissions.DailyMission>? dailyMissions;
}
