namespace Duskroll.Players.Records;

/// The daily missions and the clan mission of a player.
public sealed class Missions
{
    public DailyMissions? dailyMissions;
    public ClanMissions? clanMission;
}
