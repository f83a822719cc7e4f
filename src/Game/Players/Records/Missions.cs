namespace Duskroll.Players.Records;

/// <summary>The daily missions and the clan mission of a player.</summary>
public sealed class Missions
{
    public DailyMissions? dailyMissions;
    public ClanMissions? clanMission;
}
