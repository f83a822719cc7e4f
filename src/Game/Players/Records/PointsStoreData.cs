namespace Duskroll.Players.Records;

/// A player's points, missions and purchases in the points store.
public sealed class PointsStoreData
{
    public int storePoint;
    public DateTime lastUpdate;
    public Dictionary<string, int>? claimedLog;
    public Dictionary<string, DailyMissions.DailyMission>? dailyMissions;
}
