namespace Duskroll.Players.Records;

/// <summary>The player's daily missions and his clan's mission.</summary>
public sealed class Missions
{
    public DailyMissions? dailyMissions;
    public ClanMissions? clanMission;
}
