using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// What is to be done today.
public static class MissionRoutes
{
    [Route(MetagameHandler.GetMissions)]
    public static Missions GetMissions(Player player, double tz = 0)
    {
        player.UseTimeZone(tz);
        return new() { dailyMissions = player.Missions, clanMission = new() };
    }

    [Route(MetagameHandler.ClaimDailyMissionReward)]
    public static DailyMissions ClaimDailyMissionReward(Player player, UniqueId dmId) => player.ClaimMission(dmId);
}
